#include "ui/navi_popup_manager.h"

#include "app/asset_bundle.h"
#include "data/tables.h"
#include "engine/log.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

template class CSingleton<CGUINaviPopupMgr>;

using namespace Common;

void CGUINaviPopupMgr::PopupOpen(eNaviPopUpType type) {
    using enum eNaviPopUpType;
    using enum eNaviPosType;
    static constexpr struct {
        eNaviPopUpType type;
        int title, body;
        eNaviPosType to;
    } shortages[] = {
        {Glod, 908, 909, eShop_Window_GoldTap},      {Cash, 906, 907, eShop_Window_CaratTap},
        {Key, 910, 911, eShop_Window_KeyTap},        {itemfull, 854, 912, eInventory_Window_EquipTap},
        {WeekTicket, 854, 741, eShop_Window_KeyTap},
    };
    for (auto& shortage : shortages) {
        if (shortage.type != type) continue;
        const auto go = [to = shortage.to] {
            windows().ALLCloseWindow();
            GetInst().NaviState(to);
        };
        CPopupManager::GetInst().OpenPopup(
            {.MemTitle = GetString(shortage.title), .MemBody = GetString(shortage.body), .MemOkdelegate = go});
    }
}

void CGUINaviPopupMgr::NaviPopupOpen(eNaviWinType type) {
    const auto* row = tables().MemNaviWinData.find(type);
    if (!row) return Log::error("naviwindata has no row {}", static_cast<int>(type));
    auto& data = MemNaviData.emplace();
    data.MemOPenType = type;
    data.MemTitle = row->Title.localized();
    data.MemTextuerNumber = row->BottonIcon;
    std::ranges::copy(row->BottonTitle.localized(), data.MemWinName.begin());
    std::ranges::copy(row->BottonText.localized(), data.MemWinInfo.begin());
    windows().OpenWindow("CGUINaviPopupWin");
}

bool CGUINaviPopupMgr::NaviStateLobby() {
    NaviState(SaveType, SaveDungeonNum);
    SaveType = eNaviPosType::eNone;
    SaveDungeonNum = 0;
    return true;
}

// Hints

void CGUINaviPopupMgr::SetQuestNaviOn(Object& parent, float height) { showHint(0, parent, height); }

void CGUINaviPopupMgr::SetQuestNaviOn(const std::vector<Object*>& parents) {
    for (std::size_t i = 0; i < std::min(parents.size(), m_NaviTouch.size()); ++i)
        if (parents[i]) showHint(i, *parents[i], 0);
}

// A hint is destroyed along with the screen that it is on, and created again when it is next needed.
void CGUINaviPopupMgr::showHint(std::size_t slot, Object& parent, float height) {
    auto& hint = m_NaviTouch[slot];
    if (hint)
        hint->moveTo(parent);
    else if (auto* effect = CLoadAssetBundle::GetInstance().LoadEffect("sfx-ui@clickplease02"))
        hint = &effect->copy(parent);
    hint->place({0, height, -2010});
    hint->turn(0);
    hint->scale(1);
    hint->show();
}

void CGUINaviPopupMgr::QuestNaviOff() {
    for (auto& hint : m_NaviTouch) hint->show(false);
}

void CGUINaviPopupMgr::QuestNaviClear() {
    m_QuestNaviOn = m_MatchNaviFail = false;
    m_QuestNaviType = eQuestNaviType::NONE;
    m_TownObject = eTownObjID::None;
    m_DunID = 0;
    m_WarfareID = -1;
    m_WeaponType = eWarfareWeaponType::NONE;
    QuestNaviOff();
}
