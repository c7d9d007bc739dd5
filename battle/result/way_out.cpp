#include "battle/result/way_out.h"

#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/news.h"
#include "data/tables.h"
#include "ui/frame_load.h"

using Common::eMapType;
using Common::eReturnLobby;

void WayOut::take() const {
    if (town != Common::eReturnTown::None) {
        navi().MemReturnTwon = town;
        frames().ChangeSceneClass<CFrameLoad_Town>(Common::eSceneID::Frame_Load);
    } else {
        navi().SelectLobbyReturn = target;
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load);
    }
    battle().setSpeed(1);
    if (asksForNews) News::battleLeft.tell();
}

eReturnLobby WayOut::towerOrGuild() {
    switch (dungeonRun().DungeonGuildRaid) {
        case DUNGEON_TYPE::none: return eReturnLobby::DestinyTower;
        case DUNGEON_TYPE::guild: return eReturnLobby::GoGuild;
        default: return eReturnLobby::GoRaid;
    }
}

eMapType WayOut::dungeonKind() {
    const auto* row = tables().GetDungeonBaseData(dungeonRun().SelectDungeon);
    return row ? row->Type : eMapType::Normal;
}

bool WayOut::fromEvent() {
    const auto kind = battle().MemBattleType;
    return kind == eMapType::Event || (kind <= eMapType::Hell && dungeonKind() == eMapType::Event);
}
