#include "app/scene_loading_manager.h"
#include "app/sound_manager.h"
#include "data/string_manager.h"
#include "data/text_marks.h"
#include "engine/touch.h"
#include "player/item.h"
#include "ui/cards.h"
#include "ui/navi_popup_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using enum Common::ePopupOpenType;
using enum Common::ePopupBtnType;

namespace {
// Lists what was received, one line each: "300 gold".
std::string listOf(const CAllResultData& result) {
    std::string list;
    const auto add = [&](int value, int unit, const std::string& prefix = "") {
        if (value > 0) list += GetString(1379) + prefix + withUnit(value, GetString(unit));
    };
    add(result.MemGoldvalue, 1380);
    add(result.MemCashvalue, 1381);
    add(result.MemHonorvalue, 1382);
    add(result.MemKeyvalue, 1384, GetString(1383));
    add(result.MemGallonvalue, 2172);
    add(result.MemAurelvalue, 4855);
    add(result.MemTrophyvalue, 4856);
    add(result.MemArenaPointvalue, 4857);
    if (result.MemWeekTicket > 0) list += filled(GetString(1080), "<v>", result.MemWeekTicket);
    for (auto& [item, count] : result.MemItemCnt) add(count, 1247, item + " ");
    if (list.ends_with('\n')) list.pop_back();
    return list;
}

// The buttons of a popup, and what they do.
struct Buttons {
    enum Second { none, cancel, jump } second = none;  // the button beside OK
    OnClick ok, other, x;                              // handlers of OK, the button beside it, and the X
    std::string okText = {}, cancelText = {};          // empty for the standard texts
    int jumpText = 1016;
    bool showX = true;
};

Buttons buttonsOf(const CPopupData& popup) {
    const OnClick close = [] { CPopupManager::GetInst().ClosePopup(); };
    const auto cancel = popup.MemCancledelegate ? popup.MemCancledelegate : close;
    const auto type = popup.MemOpenType;
    const auto kind = popup.MemBtnType;
    const bool inventory = kind == Type_OKGoInvenSoldier || kind == Type_OKGoInvenItem;
    const OnClick jump = [kind] {
        using enum Common::eNaviPosType;
        navi().NaviState(kind == Type_OKGoInvenItem ? eInventory_Window_EquipTap : eInventory_Window, 0);
    };
    const auto ok = popup.MemOkdelegate ? popup.MemOkdelegate : close;
    const auto second = kind == Type_Ok ? Buttons::none : inventory ? Buttons::jump : Buttons::cancel;
    Buttons buttons{second, ok, inventory ? jump : cancel, close, popup.MemOktext, popup.MemCancletext};

    switch (type) {
        case OpenImg:
        case OpenImgCost: return buttons;
        case OpenUpgradeError: return {Buttons::none, close, {}, close};
        case OpenRandomLevelup: return {Buttons::cancel, ok, close, close};
        case OpenAllReciveResult: return {Buttons::none, ok, {}, close};
        case OpenItemGet:
            if (!popup.MemItemData) return {Buttons::cancel, close, close, close};
            return {second, ok, inventory ? jump : close, close};
        case OpenColorBtn: return {Buttons::cancel, ok, cancel, close, popup.MemOktext, popup.MemCancletext};
        case OpenText:
        case OpenQuest:
        case OpenQuestFlare: break;
    }
    buttons.showX = kind != Type_Ok && !(type == OpenText && popup.MemCloseX);
    if (kind == Type_OKGoMail) {
        buttons.second = Buttons::jump;
        buttons.jumpText = 383;
    }
    if (kind == Type_TopBottom) buttons.other = popup.MemCancledelegate;
    if (inventory && type == OpenText) buttons.x = cancel;
    if (inventory && type == OpenQuestFlare) buttons.other = cancel;
    if (type != OpenText && buttons.second == Buttons::cancel) buttons.second = Buttons::none;
    return buttons;
}

// Shows the popup manager's current message.
class CPopup : public INGUIWin {
    Ref<Motion> cover = at("Cover");
    Running fadingOut;
    Ref<Object> board = at("PopupBg");
    Ref<Object> titlePlate = at("PopupBg/Title");
    Ref<Label> MemTitle = at("PopupBg/Title/Title_text");
    Ref<Object> MemOkBtn = at("PopupBg/OkBtn");
    Ref<Object> MemCancleBtn = at("PopupBg/CancelBtn");
    Ref<Object> MemGoInvenBtn = at("PopupBg/GoInvenBtn");
    Ref<Object> MemTopCancleBtn = at("PopupBg/Button_X");
    Ref<Object> MemQuestFlare = at("QuestFlare");

    Ref<Grid> rewards = at("PopupBg/Rewards");
    Ref<Object> MemType0 = at("PopupBg/Type_0");  // a text
    Ref<Object> MemType1 = at("PopupBg/Type_1");  // a text with a picture
    Ref<Object> MemType2 = at("PopupBg/Type_2");  // a text with a price
    Ref<Object> MemType3 = at("PopupBg/Type_3");  // a fixed text
    Ref<Object> MemType4 = at("PopupBg/Type_4");  // a fixed question
    Ref<Object> MemType5 = at("PopupBg/Type_5");  // a long list
    Ref<Object> MemType6 = at("PopupBg/Type_6");  // an item
    Ref<Object> MemType8 = at("PopupBg/Type_8");  // two buttons of different colours
    Ref<Picture> MemTexture_Type1 = at("PopupBg/Type_1/Skill_icon");
    Ref<Label> MemLevel_Type1 = at("PopupBg/Type_1/Skill_icon/LevelTxt");
    Ref<ScrollView> MemAllResultScroll = at("PopupBg/Type_5/Scroll");
    Ref<Label> MemAllResultText = at("PopupBg/Type_5/Scroll/text");
    Ref<Picture> MemItemTexture_Type6 = at("PopupBg/Type_6/Item_icon");
    Ref<Label> MemItemLevel_Type6 = at("PopupBg/Type_6/LevelTxt");
    Ref<Label> MemBobyOneText_Type6 = at("PopupBg/Type_6/Name_text");
    Ref<Object> MemType8_OkBtn = at("PopupBg/Type_8/OkBtn");
    Ref<Object> MemType8_CaneclBtn = at("PopupBg/Type_8/CancelBtn");

    void Init() override {
        cover->onEnd([this] { MemWin->show(MemOpen); });
    }

    void Open() override {
        const auto* popup = CPopupManager::GetInst().show();
        if (!popup) return windows().ClouseWindow(MemClassName);
        Touch::replaced(*MemWin);
        MemTitle->text(popup->MemOpenType == OpenAllReciveResult ? GetString(1010) : popup->MemTitle);
        setPanel(*popup);
        setButtons(*popup);
        const bool isResult = popup->MemOpenType == OpenAllReciveResult;
        layOut(*popup,
               setRewards(isResult ? Reward::all(popup->MemResultData.value_or(CAllResultData{})) : popup->rewards));
        const bool flare = popup->MemOpenType == OpenQuestFlare || popup->MemOpenType == OpenAllReciveResult;
        MemQuestFlare->show(flare);
        if (flare) FModManager::GetInst().PlaySoundUI(6012);
    }

    Object* shownPanel = nullptr;

    void setPanel(const CPopupData& popup) {
        const std::pair<Ref<Object>&, std::vector<Common::ePopupOpenType>> panels[] = {
            {MemType0, {OpenText, OpenQuest, OpenQuestFlare, OpenColorBtn}},
            {MemType1, {OpenImg}},
            {MemType2, {OpenImgCost}},
            {MemType3, {OpenUpgradeError}},
            {MemType4, {OpenRandomLevelup}},
            {MemType5, {OpenAllReciveResult}},
            {MemType6, {OpenItemGet}},
            {MemType8, {OpenColorBtn}},
        };
        const auto text = popup.MemOpenType == OpenRandomLevelup ? GetString(311) : popup.MemBody;
        for (auto& [panel, types] : panels) {
            panel->show(std::find(types.begin(), types.end(), popup.MemOpenType) != types.end());
            if (!panel->shown()) continue;
            if (Ref<Label> body = Ref(panel->child("Boby_text"))) body->text(text);
            if (&panel != &MemType8) shownPanel = &*panel;
        }
        if (popup.MemOpenType == OpenImg) {
            MemTexture_Type1->cell(popup.MemImgnum);
            MemLevel_Type1->text("Lv.", popup.MemLevel);
        }
        if (popup.MemOpenType == OpenAllReciveResult) {
            MemAllResultText->size(MemAllResultText->size().x, 0);  // otherwise it never shrinks
            MemAllResultText->text(listOf(popup.MemResultData.value_or(CAllResultData{})));
        }
        if (popup.MemOpenType == OpenItemGet) setItem(popup.MemItemData.get());
    }

    // Returns the height of the cards. Rewards that don't fit are still listed in the text.
    float setRewards(const std::vector<Reward>& received) {
        constexpr int perLine = 6, maxCards = 2 * perLine;
        for (auto& card : rewards->object().children()) card->destroy();
        int shown = 0;
        for (auto& reward : received) {
            if (!reward || shown == maxCards) continue;
            ItemCard card(&rewards->object().rowTemplate()->copy(rewards->object()));
            card.set(reward);
            // A picture without stars moves down into their place, so that the amount doesn't cover it.
            if (!reward.grade) card.icon->object().place(0, -6);
            ++shown;
        }
        rewards->arrange();
        const float scale = shown > 4 ? 1 : 1.35f;
        rewards->object().scale(scale);
        return static_cast<float>((shown + perLine - 1) / perLine) * rewards->cell.y * scale;
    }

    // The board is as high as its content. Its title and buttons stay at its edges.
    void layOut(const CPopupData& popup, float cardsHeight) {
        constexpr float middle = 30;  // y of the content's middle
        constexpr float titleAndButtons = 126, margin = 34, minHeight = 240, gap = 14, maxTextHeight = 224;
        auto& panel = *shownPanel;
        const Ref<Label> label = panel.children().size() == 1 ? Ref(panel.children().front().get()) : Ref<Object>();
        const bool list = popup.MemOpenType == OpenAllReciveResult;
        const float textHeight = list    ? std::min(MemAllResultText->textSize().y, cardsHeight > 0 ? 160.f : 270.f)
                                 : label ? std::min(label->textSize().y, maxTextHeight)
                                         : maxTextHeight;
        const float contentHeight = cardsHeight + (cardsHeight > 0 && textHeight > 0 ? gap : 0) + textHeight;
        rewards->object().place(0, middle + (contentHeight - cardsHeight) / 2);
        panel.place(0, (textHeight - contentHeight) / 2);
        if (list) setList(textHeight);

        const float height = std::max(minHeight, contentHeight + 2 * margin + titleAndButtons);
        const vec3 growth{0, (height - board->size().y) / 2, 0};
        board->size(board->size().x, height);
        for (auto* upper : {&titlePlate, &MemTopCancleBtn}) (*upper)->place((*upper)->place() + growth);
        MemQuestFlare->place(0, std::min(titlePlate->place().y + 88, 312.f));  // at most as high as the screen
        for (auto* lower : {&MemOkBtn, &MemCancleBtn, &MemGoInvenBtn, &MemType8})
            (*lower)->place((*lower)->place() - growth);
    }

    // A short list is centred, a long one can be scrolled and starts at the top.
    void setList(float height) {
        const float fullHeight = std::ceil(MemAllResultText->textSize().y);
        MemAllResultText->size(MemAllResultText->size().x, fullHeight);  // otherwise it would count as out of view
        MemAllResultScroll->size(MemAllResultScroll->size().x, height);
        MemAllResultScroll->toStart();
        MemAllResultScroll->extent(fullHeight);
        MemAllResultText->object().place(0, std::min(0.f, (height - fullHeight) / 2));
    }

    void setItem(const CItem* item) {
        const auto* kind = item ? item->BaseItem : nullptr;
        MemItemTexture_Type6->show(kind);
        MemBobyOneText_Type6->show(kind);
        MemItemLevel_Type6->show(kind && kind->IsEquip() && item->Level);
        if (!kind) return;
        MemItemTexture_Type6->cell(kind->IconNumber);
        MemItemLevel_Type6->text("+", int(item->Level));
        MemBobyOneText_Type6->text(kind->Grade == 7 ? "[4FB5E9]" : "[FFCE81]", kind->Name.localized());
    }

    void setButtons(const CPopupData& popup) {
        const auto buttons = buttonsOf(popup);
        const bool coloured = popup.MemOpenType == OpenColorBtn;
        MemOkBtn->show(!coloured);
        MemOkBtn->place(buttons.second == Buttons::none ? 0 : -95, MemOkBtn->place().y);
        MemCancleBtn->show(!coloured && buttons.second == Buttons::cancel);
        MemGoInvenBtn->show(buttons.second == Buttons::jump);
        MemTopCancleBtn->show(buttons.showX);

        button(coloured ? MemType8_OkBtn : MemOkBtn, 836, buttons.okText, buttons.ok);
        button(coloured ? MemType8_CaneclBtn : MemCancleBtn, 842, buttons.cancelText, buttons.other);
        button(MemGoInvenBtn, buttons.jumpText, "", buttons.other);
        MemTopCancleBtn->onClick(popup.MemClosedelegate ? popup.MemClosedelegate : buttons.x);
    }

    static void button(const Ref<Object>& button, int defaultText, const std::string& text, const OnClick& f) {
        button->onClick(f);
        if (auto* label = button->find<Label>()) {
            label->showText(defaultText);
            if (!text.empty()) label->text(text);
        }
    }

    // The background darkens at once, stays dark until the response has arrived, and then fades out. So the screen
    // doesn't light up for a moment between two popups.
    void Appear(bool on) override {
        fadingOut.stop();
        if (on) MemWin->show();
        board->show(on);
        MemQuestFlare->show(false);
        cover->touchable(on);
        if (on)
            cover->rewind();
        else
            fadingOut = MemWin->start(fadeOut(cover));
    }
    static Routine fadeOut(Ref<Motion> cover) {
        co_await nextFrame();  // by then, the request that the player has confirmed is sent
        co_await until{[] { return !CSceneLoadingManager::GetInst().IsLoadingOpen(); }};
        co_await nextFrame();  // by then, a popup with the result is open
        cover->forward();
    }

    void Close() override { CPopupManager::GetInst().closed(); }
    void Destroy() override { CPopupManager::GetInst().sceneLeft(); }
};
const WindowClass<CPopup> known{"CPopup"};

// Not used by the game: the town creates a second popup window, which shows nothing.
class CPopup_System : public INGUIWin {};
const WindowClass<CPopup_System> second{"CPopup_System"};
}
