#pragma once
#include "ui/images_icon.h"
#include "ui/popup_records.h"
#include "ui/window.h"

// Not used by the game.

// Small popups that are opened with a record of their content. Their buttons call the record's handlers, which have to
// close the popup by its name; a button without a handler closes it. Open() ignores the records that contain a skill:
// pass these to SetType1 or SetType2.
class TypedPopup : public INGUIWin {
protected:
    struct Skill : Piece {
        Ref<Picture> Icon = at("Skill_icon");
        Ref<Label> LevelTxt = at("Skill_icon/LevelTxt");
        Ref<UIImagesIcon> SkillBook = at("Skill_icon/Book");
    };
    Pieces<Ref<Object>, 3> Type = at("PopupBg/Type_{}");
    Pieces<Ref<Label>, 3> InfoTxt = at("PopupBg/Type_{}/Boby_text");
    Pieces<Skill, 2> skills{at("PopupBg/Type_{}"), 1};
    Ref<Label> TitleTxt = at("PopupBg/Title/Title_text");
    Ref<Object> MemOkBtn = at("PopupBg/OkBtn");
    Ref<Object> MemCancelBtn = at("PopupBg/CancelBtn");
    Ref<Object> MemXBtn = at("PopupBg/Button_X");

    void Init() override;
    void setPanel(int type, const std::string& title, const std::string& info);
    void setSkill(int type, int icon, const std::string& level, bool book, int bookType);
    void setButton(const Ref<Object>& button, const std::string& text, const OnClick& f);
    void bind(const Ref<Object>& button, const OnClick& f);
};

// A popup with a left and a right button. The X does the same as the left button.
class BaseTypePopup : public TypedPopup {
public:
    void SetType0(const Common::SkillPopupType0& data);
    void SetType1(const Common::SkillPopupType1& data);
    void SetType2(const Common::SkillPopupType2& data);

private:
    Ref<UIImagesIcon> MoneyIcon = at("PopupBg/Type_2/Money_icon");
    Ref<Label> MoneyTxt = at("PopupBg/Type_2/Money_text");

    void Open(const Value& data) override;
    void setButtons(const auto& data);
};

// A popup with one button. "BaseTypePopup3" is a second window of this class.
class BaseTypePopup2 : public TypedPopup {
public:
    void SetType0(const Common::SkillPopupType0Bt1& data);
    void SetType1(const Common::SkillPopupType1Bt1& data);

private:
    void Init() override;
    void Open(const Value& data) override;
};
