#include "app/sound_manager.h"
#include "data/string_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using enum Common::ePopupOpenType;
using enum Common::ePopupBtnType;

namespace {
// What was got, a line each: "- 300 gold".
std::string listOf(const CAllResultData& got) {
    std::string all;
    const auto add = [&](int value, int unit, const std::string& before = "") {
        if (value > 0) all += GetString(1379) + before + std::to_string(value) + GetString(unit);
    };
    add(got.MemGoldvalue, 1380);
    add(got.MemCashvalue, 1381);
    add(got.MemHonorvalue, 1382);
    add(got.MemKeyvalue, 1384, GetString(1383));
    add(got.MemGallonvalue, 2172);
    add(got.MemAurelvalue, 4855);
    add(got.MemTrophyvalue, 4856);
    add(got.MemArenaPointvalue, 4857);
    if (got.MemWeekTicket > 0) {
        auto tickets = GetString(1080);
        if (const auto at = tickets.find("<v>"); at != tickets.npos)
            tickets.replace(at, 3, std::to_string(got.MemWeekTicket));
        all += tickets;
    }
    for (auto& [item, count] : got.MemItemCnt) add(count, 1247, item + " ");
    return all;
}

// Shows the popup manager's message, with the buttons that it asks for.
class CPopup : public INGUIWin {
    Ref<Label> MemTitle = at("PopupBg/Title/Title_text");
    Ref<Object> MemOkBtn = at("PopupBg/OkBtn");
    Ref<Object> MemCancleBtn = at("PopupBg/CancelBtn");
    Ref<Object> MemGoInvenBtn = at("PopupBg/GoInvenBtn");
    Ref<Object> MemTopCancleBtn = at("PopupBg/Button_X");
    Ref<Object> MemQuestFlare = at("QuestFlare");

    Ref<Object> MemType0 = at("PopupBg/Type_0");  // a text,
    Ref<Object> MemType1 = at("PopupBg/Type_1");  // with a picture
    Ref<Object> MemType2 = at("PopupBg/Type_2");  // what it costs
    Ref<Object> MemType3 = at("PopupBg/Type_3");
    Ref<Object> MemType4 = at("PopupBg/Type_4");
    Ref<Object> MemType5 = at("PopupBg/Type_5");  // a long list
    Ref<Object> MemType6 = at("PopupBg/Type_6");  // an item
    Ref<Object> MemType8 = at("PopupBg/Type_8");  // buttons of two colours
    Ref<Picture> MemTexture_Type1 = at("PopupBg/Type_1/Skill_icon");
    Ref<Label> MemLevel_Type1 = at("PopupBg/Type_1/Skill_icon/LevelTxt");
    Ref<Label> MemAllResultText = at("PopupBg/Type_5/Scroll/text");

    void Open() override {
        const auto* shown = CPopupManager::GetInst().show();
        if (!shown) return INGUIWinMgr::GetInst().ClouseWindow(MemClassName);
        const CPopupData popup = *shown;  // its handlers may open the next one
        MemTitle->text(popup.MemTitle);
        setPanel(popup);
        setButtons(popup);
        const bool flare = popup.MemOpenType == OpenQuestFlare || popup.MemOpenType == OpenAllReciveResult;
        MemQuestFlare->show(flare);
        if (flare) FModManager::GetInst().PlaySoundUI(6012);
    }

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
            if (auto* body = panel->child("Boby_text"); body && panel->shown()) body->get<Label>()->text(text);
        }
        if (popup.MemOpenType == OpenImg) {
            MemTexture_Type1->cell(popup.MemImgnum);
            MemLevel_Type1->text("Lv.", popup.MemLevel);
        }
        if (popup.MemOpenType == OpenAllReciveResult) {
            MemTitle->say(1010);
            MemAllResultText->text(listOf(popup.MemResultData.value_or(CAllResultData{})));
        }
    }

    void setButtons(const CPopupData& popup) {
        const OnClick close = [] { CPopupManager::GetInst().ClosePopup(); };
        const auto orClose = [&](const OnClick& f) { return f ? f : close; };
        const auto cancel = orClose(popup.MemCancledelegate);
        const auto type = popup.MemOpenType;
        const bool quest = type == OpenQuest || type == OpenQuestFlare, text = type == OpenText || quest;
        const bool soldiers = popup.MemBtnType == Type_OKGoInvenSoldier, items = popup.MemBtnType == Type_OKGoInvenItem;
        const bool mail = popup.MemBtnType == Type_OKGoMail && text;

        // The second button
        const bool coloured = type == OpenColorBtn;
        const bool leads = soldiers || items || mail;
        const bool cancels = !leads && !quest && !coloured && popup.MemBtnType != Type_Ok && type != OpenUpgradeError &&
                             type != OpenAllReciveResult;
        MemGoInvenBtn->show(leads);
        if (mail || (type == OpenQuestFlare && popup.MemCancledelegate))
            button(MemGoInvenBtn, mail ? 383 : 1016, "", cancel);
        else
            button(MemGoInvenBtn, 1016, "", [items] {
                using enum Common::eNaviPosType;
                CGUINaviPopupMgr::GetInst().NaviState(items ? eInventory_Window_EquipTap : eInventory_Window, 0);
            });
        MemCancleBtn->show(cancels);
        button(coloured ? at("PopupBg/Type_8/CancelBtn") : MemCancleBtn, 842, popup.MemCancletext,
               popup.MemBtnType == Type_TopBottom ? popup.MemCancledelegate : cancel);

        MemOkBtn->show(!coloured);
        MemOkBtn->place(leads || cancels ? -95 : 0, MemOkBtn->place().y);
        button(coloured ? at("PopupBg/Type_8/OkBtn") : MemOkBtn, 836, popup.MemOktext, orClose(popup.MemOkdelegate));

        MemTopCancleBtn->show(!text || (popup.MemBtnType != Type_Ok && !popup.MemCloseX));
        MemTopCancleBtn->onClick(popup.MemClosedelegate                  ? popup.MemClosedelegate
                                 : text && !quest && (soldiers || items) ? cancel
                                                                         : close);
    }

    void button(Ref<Object> button, int otherwise, const std::string& text, const OnClick& f) {
        button->onClick(f);
        if (auto* label = button->find<Label>()) {
            label->say(otherwise);
            if (!text.empty()) label->text(text);
        }
    }

    void Close() override { CPopupManager::GetInst().closed(); }
    void Destroy() override { CPopupManager::GetInst().sceneLeft(); }
};
const WindowClass<CPopup> known{"CPopup"};
}
