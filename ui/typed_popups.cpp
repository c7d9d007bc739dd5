#include "ui/typed_popups.h"

#include "data/string_manager.h"

using namespace Common;

static const WindowClass<BaseTypePopup> twoButtons{"BaseTypePopup"};
static const WindowClass<BaseTypePopup2> oneButton{"BaseTypePopup2"}, another{"BaseTypePopup3"};

void TypedPopup::Init() {
    for (auto& button : {MemOkBtn, MemCancelBtn, MemXBtn}) closeOn(button);
}

void TypedPopup::setPanel(int type, const std::string& title, const std::string& info) {
    for (int i = 0; i < Type.size(); ++i) Type[i]->show(i == type);
    TitleTxt->text(title);
    InfoTxt[type]->text(info);
}

void TypedPopup::setSkill(int type, int icon, const std::string& level, bool book, int bookType) {
    auto& skill = skills[type - 1];
    skill.Icon->cell(icon);
    skill.LevelTxt->text(level);
    skill.SkillBook->show(book);
    if (book) skill.SkillBook->sellectIconNum(bookType - 1);
}

void TypedPopup::setButton(const Ref<Object>& button, const std::string& text, const OnClick& f) {
    Ref<Label>(button->find<Label>())->text(text);
    bind(button, f);
}

void TypedPopup::bind(const Ref<Object>& button, const OnClick& f) { f ? button->onClick(f) : closeOn(button); }

// Two buttons

void BaseTypePopup::Open(const Value& data) {
    if (const auto* text = data.as<SkillPopupType0>()) SetType0(*text);
}

void BaseTypePopup::setButtons(const auto& data) {
    setButton(MemCancelBtn, data.LeftBtTxt, data.LeftButton);
    setButton(MemOkBtn, data.RightBtTxt, data.RightButton);
    bind(MemXBtn, data.LeftButton);
}

void BaseTypePopup::SetType0(const SkillPopupType0& data) {
    setPanel(0, data.TitleTxt, data.InfoTxt);
    setButtons(data);
}

void BaseTypePopup::SetType1(const SkillPopupType1& data) {
    setPanel(1, data.TitleTxt, data.InfoTxt);
    setSkill(1, data.IconNumber, data.LevelText, data.SkillBook, data.SkillBookType);
    setButtons(data);
}

void BaseTypePopup::SetType2(const SkillPopupType2& data) {
    setPanel(2, data.TitleTxt, data.InfoTxt);
    setSkill(2, data.IconNumber, data.LevelText, data.SkillBook, data.SkillBookType);
    MoneyIcon->sellectIconNum(data.MoneyIconNumber);
    MoneyTxt->text(grouped(data.MoneyTxt));
    setButtons(data);
}

// One button

void BaseTypePopup2::Init() {
    TypedPopup::Init();
    MemCancelBtn->show(false);
    MemOkBtn->place(0, MemOkBtn->place().y);
}

void BaseTypePopup2::Open(const Value& data) {
    if (const auto* text = data.as<SkillPopupType0Bt1>()) SetType0(*text);
}

void BaseTypePopup2::SetType0(const SkillPopupType0Bt1& data) {
    setPanel(0, data.TitleTxt, data.InfoTxt);
    setButton(MemOkBtn, data.OKButtonBtTxt, data.OKButton);
    bind(MemXBtn, data.OKButton);
}

void BaseTypePopup2::SetType1(const SkillPopupType1Bt1& data) {
    setPanel(1, data.TitleTxt, data.InfoTxt);
    setSkill(1, data.IconNumber, data.LevelText, data.SkillBook, data.SkillBookType);
    setButton(MemOkBtn, data.OKButtonBtTxt, data.OKButton);
}
