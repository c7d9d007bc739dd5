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
// Lists what was received, one line each: "- 300 gold".
std::string listOf(const CAllResultData& got) {
    std::string all;
    const auto add = [&](int value, int unit, const std::string& before = "") {
        if (value > 0) all += GetString(1379) + before + withUnit(value, GetString(unit));
    };
    add(got.MemGoldvalue, 1380);
    add(got.MemCashvalue, 1381);
    add(got.MemHonorvalue, 1382);
    add(got.MemKeyvalue, 1384, GetString(1383));
    add(got.MemGallonvalue, 2172);
    add(got.MemAurelvalue, 4855);
    add(got.MemTrophyvalue, 4856);
    add(got.MemArenaPointvalue, 4857);
    if (got.MemWeekTicket > 0) all += filled(GetString(1080), "<v>", got.MemWeekTicket);
    for (auto& [item, count] : got.MemItemCnt) add(count, 1247, item + " ");
    if (all.ends_with('\n')) all.pop_back();
    return all;
}

// The buttons of a popup, and what they do.
struct Buttons {
    enum Second { none, cancels, leads } second = none;  // the button beside OK
    OnClick ok, other, x;
    std::string okText = {}, cancelText = {};  // empty for the standard texts
    int leadsText = 1016;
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
    const auto second = kind == Type_Ok ? Buttons::none : inventory ? Buttons::leads : Buttons::cancels;
    Buttons buttons{second, ok, inventory ? jump : cancel, close, popup.MemOktext, popup.MemCancletext};

    switch (type) {
        case OpenImg:
        case OpenImgCost: return buttons;
        case OpenUpgradeError: return {Buttons::none, close, {}, close};
        case OpenRandomLevelup: return {Buttons::cancels, ok, close, close};
        case OpenAllReciveResult: return {Buttons::none, ok, {}, close};
        case OpenItemGet:
            if (!popup.MemItemData) return {Buttons::cancels, close, close, close};
            return {second, ok, inventory ? jump : close, close};
        case OpenColorBtn: return {Buttons::cancels, ok, cancel, close, popup.MemOktext, popup.MemCancletext};
        case OpenText:
        case OpenQuest:
        case OpenQuestFlare: break;
    }
    buttons.showX = kind != Type_Ok && !(type == OpenText && popup.MemCloseX);
    if (kind == Type_OKGoMail) {
        buttons.second = Buttons::leads;
        buttons.leadsText = 383;
    }
    if (kind == Type_TopBottom) buttons.other = popup.MemCancledelegate;
    if (inventory && type == OpenText) buttons.x = cancel;
    if (inventory && type == OpenQuestFlare) buttons.other = cancel;
    if (type != OpenText && buttons.second == Buttons::cancels) buttons.second = Buttons::none;
    return buttons;
}

// Shows the popup manager's current message.
class CPopup : public INGUIWin {
    Ref<Motion> dark = at("Cover");
    Running lightening;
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
    Ref<Object> MemType3 = at("PopupBg/Type_3");
    Ref<Object> MemType4 = at("PopupBg/Type_4");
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
        dark->onEnd([this] { MemWin->show(MemOpen); });
    }

    void Open() override {
        const auto* popup = CPopupManager::GetInst().show();
        if (!popup) return windows().ClouseWindow(MemClassName);
        Touch::replaced(*MemWin);
        MemTitle->text(popup->MemOpenType == OpenAllReciveResult ? GetString(1010) : popup->MemTitle);
        setPanel(*popup);
        setButtons(*popup);
        const bool all = popup->MemOpenType == OpenAllReciveResult;
        layOut(*popup, setRewards(all ? Reward::all(popup->MemResultData.value_or(CAllResultData{})) : popup->rewards));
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
    float setRewards(const std::vector<Reward>& got) {
        constexpr int perLine = 6, most = 2 * perLine;
        for (auto& card : rewards->object().children()) card->destroy();
        int shown = 0;
        for (auto& reward : got) {
            if (!reward || shown == most) continue;
            ItemCard(&rewards->object().pattern()->copy(rewards->object())).set(reward);
            ++shown;
        }
        rewards->arrange();
        const float scale = shown > 4 ? 1 : 1.35f;
        rewards->object().scale(scale);
        return static_cast<float>((shown + perLine - 1) / perLine) * rewards->cell.y * scale;
    }

    // The board is as high as its content. Its title and buttons stay at its edges.
    void layOut(const CPopupData& popup, float cards) {
        constexpr float middle = 30, edges = 126, margin = 34, lowest = 240, gap = 14, fullText = 224;
        auto& panel = *shownPanel;
        const Ref<Label> words = panel.children().size() == 1 ? Ref(panel.children().front().get()) : Ref<Object>();
        const bool list = popup.MemOpenType == OpenAllReciveResult;
        const float text = list    ? std::min(MemAllResultText->printed().y, cards > 0 ? 160.f : 270.f)
                           : words ? std::min(words->printed().y, fullText)
                                   : fullText;
        const float all = cards + (cards > 0 && text > 0 ? gap : 0) + text;
        rewards->object().place(0, middle + (all - cards) / 2);
        panel.place(0, (text - all) / 2);
        if (list) setList(text);

        const float height = std::max(lowest, all + 2 * margin + edges);
        const vec3 grown{0, (height - board->size().y) / 2, 0};
        board->size(board->size().x, height);
        for (auto* upper : {&titlePlate, &MemTopCancleBtn}) (*upper)->place((*upper)->place() + grown);
        MemQuestFlare->place(0, std::min(titlePlate->place().y + 88, 312.f));  // at most as high as the screen
        for (auto* lower : {&MemOkBtn, &MemCancleBtn, &MemGoInvenBtn, &MemType8})
            (*lower)->place((*lower)->place() - grown);
    }

    // A short list is centred, a long one can be scrolled and starts at the top.
    void setList(float height) {
        const float whole = std::ceil(MemAllResultText->printed().y);
        MemAllResultText->size(MemAllResultText->size().x, whole);  // otherwise it would count as out of view
        MemAllResultScroll->size(MemAllResultScroll->size().x, height);
        MemAllResultScroll->toStart();
        MemAllResultScroll->extent(whole);
        MemAllResultText->object().place(0, std::min(0.f, (height - whole) / 2));
    }

    void setItem(const CItem* item) {
        const auto* kind = item ? item->BaseItem : nullptr;
        MemItemTexture_Type6->show(kind);
        MemBobyOneText_Type6->show(kind);
        MemItemLevel_Type6->show(kind && kind->IsEquip() && item->Level);
        if (!kind) return;
        MemItemTexture_Type6->cell(kind->IconNumber);
        MemItemLevel_Type6->text("+", int(item->Level));
        MemBobyOneText_Type6->text(kind->Grade == 7 ? "[4FB5E9]" : "[FFCE81]", kind->Name.now());
    }

    void setButtons(const CPopupData& popup) {
        const auto buttons = buttonsOf(popup);
        const bool coloured = popup.MemOpenType == OpenColorBtn;
        MemOkBtn->show(!coloured);
        MemOkBtn->place(buttons.second == Buttons::none ? 0 : -95, MemOkBtn->place().y);
        MemCancleBtn->show(!coloured && buttons.second == Buttons::cancels);
        MemGoInvenBtn->show(buttons.second == Buttons::leads);
        MemTopCancleBtn->show(buttons.showX);

        button(coloured ? MemType8_OkBtn : MemOkBtn, 836, buttons.okText, buttons.ok);
        button(coloured ? MemType8_CaneclBtn : MemCancleBtn, 842, buttons.cancelText, buttons.other);
        button(MemGoInvenBtn, buttons.leadsText, "", buttons.other);
        MemTopCancleBtn->onClick(popup.MemClosedelegate ? popup.MemClosedelegate : buttons.x);
    }

    static void button(const Ref<Object>& button, int otherwise, const std::string& text, const OnClick& f) {
        button->onClick(f);
        if (auto* label = button->find<Label>()) {
            label->say(otherwise);
            if (!text.empty()) label->text(text);
        }
    }

    // The background darkens at once, stays dark until the response has arrived, and then fades out. So the screen
    // doesn't light up for a moment between two popups.
    void Appear(bool on) override {
        lightening.stop();
        if (on) MemWin->show();
        board->show(on);
        MemQuestFlare->show(false);
        dark->touchable(on);
        if (on)
            dark->rewind();
        else
            lightening = MemWin->start(lighten(dark));
    }
    static Routine lighten(Ref<Motion> dark) {
        co_await nextFrame();  // by then, the request that the player has confirmed is sent
        co_await until{[] { return !CSceneLoadingManager::GetInst().IsLoadingOpen(); }};
        co_await nextFrame();  // by then, a popup with the result is open
        dark->forward();
    }

    void Close() override { CPopupManager::GetInst().closed(); }
    void Destroy() override { CPopupManager::GetInst().sceneLeft(); }
};
const WindowClass<CPopup> known{"CPopup"};

// The town's list of windows has a second popup, which shows nothing.
class CPopup_System : public INGUIWin {};
const WindowClass<CPopup_System> second{"CPopup_System"};
}
