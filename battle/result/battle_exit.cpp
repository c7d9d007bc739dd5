#include "battle/result/battle_exit.h"

#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/news.h"
#include "data/tables.h"
#include "ui/frame_load.h"

using Common::eMapType;
using Common::eReturnLobby;

void BattleExit::go() const {
    if (town != Common::eReturnTown::None) {
        navi().MemReturnTwon = town;
        frames().ChangeSceneClass<CFrameLoad_Town>(Common::eSceneID::Frame_Load);
    } else {
        navi().SelectLobbyReturn = target;
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load);
    }
    battle().setSpeed(1);
    if (fetchesNews) News::battleLeft.announce();
}

eReturnLobby BattleExit::towerOrGuild() {
    switch (dungeonRun().DungeonGuildRaid) {
        case DUNGEON_TYPE::none: return eReturnLobby::DestinyTower;
        case DUNGEON_TYPE::guild: return eReturnLobby::GoGuild;
        default: return eReturnLobby::GoRaid;
    }
}

eMapType BattleExit::dungeonKind() {
    const auto* row = tables().GetDungeonBaseData(dungeonRun().SelectDungeon);
    return row ? row->Type : eMapType::Normal;
}

bool BattleExit::fromEvent() {
    const auto kind = battle().MemBattleType;
    return kind == eMapType::Event || (kind <= eMapType::Hell && dungeonKind() == eMapType::Event);
}
