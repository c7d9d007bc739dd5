#pragma once
#include <map>
#include <string>

#include "engine/object.h"
#include "engine/singleton.h"

namespace Common {
// What the lobby opens by itself when the player comes back to it.
enum class eReturnLobby {
    None,
    NextStage,
    GoLobby,
    StageSelect,
    NowStage,
    NowStageWeek,
    GoLobbyLose,
    StageSelectLose,
    NowStageLose,
    DestinyTower,
    GoWarfare,
    GoArena,
    GoWeek,
    GoSoldierGrow,
    GoItemInven,
    GoFriend,
    GoQuest,
    GoSoldierInven,
    GoShop,
    GoFormation,
    GoItemUpgrade,
    GoItemRankUp,
    GoItemMix,
    AutoWeek,
    AutoBattle,
    HellNowStage,
    HellStageSelect,
    QuestNavi,
    EventDun,
    GoGuild,
    GoRaid
};
}

// The dungeon that the player is in, or is about to enter.
class DungeonDataMgr : public CSingleton<DungeonDataMgr> {
public:
    Common::eReturnLobby SelectLobbyReturn = Common::eReturnLobby::None;
    std::uint32_t SelectDungeon = 0;
    int FormationSlot = 0;
    std::map<std::string, Object*> MemPartMapAsset;  // templates of the stage maps
};
