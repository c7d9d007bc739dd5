#include "features/raid/loading.h"

#include "battle/test_battles.h"
#include "data/raid.h"
#include "data/tables.h"
#include "features/raid/raid_data_manager.h"

static std::int32_t beastCode() {
    const auto& test = CTESTIntroRaid::GetInst();
    if (test.MemTest) return static_cast<std::int32_t>(test.MemDefFormation[0]);
    const auto* room = raids().GetRaidBossRoomData(raids().RoomPK);
    return room ? room->BossCode : 0;
}

void CFrameLoad_Raid::step() {
    if (MemLoadState == 0) {
        SetLoadAssetName();
        MemLoadState = 1;
    } else if (MemLoadState == 1) {
        if (!loadNext()) MemLoadState = 3;
    } else if (MemLoadState == 3) {
        placeLair();
        goTo(Common::eSceneID::Frame_Raid);
        MemLoadState = 4;
    }
    SelectProgressBar(static_cast<float>(MemLoadState) * 0.25f);
}

void CFrameLoad_Raid::placeLair() {
    const auto* row = tables().MemRaidChanceLimitData.find(Raid::kindOf(beastCode()));
    auto* map = row ? placeMap(std::string(row->MapName)) : nullptr;
    if (!map) return;
    applyMapLight(*map);
    if (auto* sun = map->child("4/Sun")) sun->place(-50, sun->place().y);  // elsewhere, the beast would half cover it
}

void CFrameLoad_Raid::SetLoadAssetName() {
    if (const auto& test = CTESTIntroRaid::GetInst(); test.MemTest)
        for (auto code : test.MemAtkFormation) add(code);
    else
        addFormation(Common::eFormationSlot::RaidDun);
    add(beastCode());
}
