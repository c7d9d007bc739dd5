#include "features/special/hell_dungoen.h"

#include "data/tables.h"
#include "engine/letters.h"
#include "engine/log.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/part_map.h"
#include "features/special/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/cards.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

static const WindowClass<CGUIHellDungoen> known{"CGUIHellDungoen"};

void CGUIHellDungoen::Init() {
    for (auto& row : tables().MemHellPartMapData) LoadDungeon(row.PartMapID, std::string(row.ResourceName));
    MemPartMapUI.ObjectInit();
    closeOn(at("TopBar/Btn_Close"));
    Ref<Label>(at("TopBar/NameTex/Text"))->showText(97253);  // hell dungeon
    at("MainWindow/Btn_Reset")->onClick([] { HellCountInitClick(); });
}

// Called for all sceneries at once, so that nothing has to be loaded later. A missing scenery is left out.
void CGUIHellDungoen::LoadDungeon(std::uint32_t partMap, const std::string& resource) {
    const auto* found = CLoadAssetbundle_PartMap::Load(resource);
    if (found) DungeonPartMap[partMap] = &found->copy(*sceneries);
}

void CGUIHellDungoen::Open() {
    BackGroundMapView();
    UpdateStageData();
}

void CGUIHellDungoen::BackGroundMapView() {
    for (auto& [map, scenery] : DungeonPartMap) scenery->show(map == SelectMapNumber());
    if (!DungeonPartMap.contains(SelectMapNumber()))
        Log::error("Not HellDungeon PartMapKey = {}: this hell map has no scenery", SelectMapNumber());
}

void CGUIHellDungoen::UpdateStageData() {
    MemPartMapUI.SelectStageData(StageNumber);
    resetPrice.set(Price::crystals, dungeons().HellDungeonInitMoney);
    showReady(*at("MainWindow/Btn_Reset"), DungeonDataMgr::AnyHellTryUsed(), "button_blue");
}

// A stage's popup is hidden and shown together with the map.
void CGUIHellDungoen::HideWindow(bool hide) {
    if (!hide) UpdateStageData();
    if (auto* popup = windows().find("CUIHellPartMapPopup"); popup && popup->MemOpen)
        windows().HideWindow(*popup, hide);
}

void CGUIHellDungoen::LanguageSetting() {
    if (const auto* row = tables().MemHellPartMapData.find(SelectMapNumber()))
        MemPartMapName->text(StageNumber, ". ", row->PartMapName.localized());
}

void CGUIHellDungoen::Destroy() {
    for (auto& row : tables().MemHellPartMapData) CLoadAssetbundle_PartMap::DestroyAsset(std::string(row.ResourceName));
}

// If no try has been used today, there is nothing to buy: tells the player so, and returns true.
static bool refuseUselessReset() {
    const bool useless = !DungeonDataMgr::AnyHellTryUsed();
    if (useless) notice(1578, 97249);
    return useless;
}

void CGUIHellDungoen::HellCountInitClick() {
    if (refuseUselessReset()) return;
    const int price = dungeons().HellDungeonInitMoney;
    if (player().Cash() < price) return navi().PopupOpen(Common::eNaviPopUpType::Cash);
    question(1578, GetString(1896) + grouped(price) + GetString(1704), 836, [] {
        if (!refuseUselessReset()) HellDungeonCountInit();  // a new day may have begun meanwhile
    });
}
