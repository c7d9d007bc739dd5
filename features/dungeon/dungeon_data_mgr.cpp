#include "features/dungeon/dungeon_data_mgr.h"

#include "data/tables.h"

void DungeonDataMgr::SetRewardSoldierCode(std::uint32_t code, int type, int value, int level, float exp) {
    MemRewardData.MemRewardType = type;
    MemRewardData.MemRewardCode = static_cast<int>(code);
    MemRewardData.MemLastLevel = level;
    MemRewardData.MemLastExp = exp;
    if (type == 3 || type == 4) MemRewardData.MemRewardGold = value;
    if (type == 5) MemRewardData.MemRewardHonor = value;
    if (type == 6) MemRewardData.MemRewardCash = value;
}

Common::SClearDungoen DungeonDataMgr::DungeonClearListParsing(const SClearDungoenData& told) {
    return {.User_PK = told.user_pk,
            .Dungeon_pk = told.dungeon_pk,
            .MapID = told.mapid < 1100004 ? told.mapid + 1000 : told.mapid,
            .Star = told.star,
            .Clearcount = told.clearcount,
            .ClearTimetick = told.cleartimetick,
            .Cleartime = told.cleartime};
}

void DungeonDataMgr::DifficultTypeSetting() {
    const int level = GetDungoenLevel(SelectDungeon);
    if (level >= 0 && level <= 2 && SelectDungeon % 100000 != 0) DifficultType = level;
}

std::uint32_t DungeonDataMgr::HellDungeonMapID() const {
    std::uint32_t last = 0;
    for (auto& row : COtherXMLParser::GetInst().MemServerDungeonData)
        if (row.MemHell == 1 && row.MemMapId <= MemNextStageNum) last = std::max(last, row.MemMapId);
    return last;
}
