#include "features/raid/loading.h"

#include "cheat/test_battles.h"
#include "data/raid.h"
#include "data/tables.h"
#include "features/raid/raid_data_manager.h"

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
    const auto* room = raids().GetRaidBossRoomData(raids().RoomPK);
    const auto* row = room ? tables().MemRaidChanceLimitData.find(Raid::kindOf(room->BossCode)) : nullptr;
    if (auto* map = row ? placeMap(std::string(row->MapName)) : nullptr) takeFirstLight(*map);
}

void CFrameLoad_Raid::SetLoadAssetName() {
    if (const auto& test = CTESTIntroRaid::GetInst(); test.MemTest) {
        for (auto code : test.MemAtkFormation) add(code);
        for (auto code : test.MemDefFormation) add(code);
        return;
    }
    addFormation(Common::eFormationSlot::RaidDun);
    if (const auto* room = raids().GetRaidBossRoomData(raids().RoomPK)) add(room->BossCode);
}
