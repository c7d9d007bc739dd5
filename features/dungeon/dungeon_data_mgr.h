#pragma once
#include <map>
#include <string>

#include "engine/log.h"
#include "engine/object.h"
#include "engine/singleton.h"
#include "features/social/friend_data.h"
#include "features/soldier/upgrade_open_type.h"
#include "player/player_data.h"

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

// What a run has brought.
struct sBattleReward {
    int MemRewardType = 0, MemRewardCode = 0;
    int MemRewardGold = 0, MemRewardHonor = 0, MemRewardCash = 0;
    int MemLastLevel = 0;  // the player's, after it
    float MemLastExp = 0;
};
}

// The dungeon that the player is in, or is about to enter.
class DungeonDataMgr : public CSingleton<DungeonDataMgr> {
public:
    Common::eReturnLobby SelectLobbyReturn = Common::eReturnLobby::None;
    std::uint32_t SelectDungeon = 0;
    std::uint32_t LastDungeon = 1101001;   // the newest stage that is cleared
    std::uint32_t LastDungeon2 = 2101001;  // and that of the second world
    std::uint32_t MemNextStageNum = 1101001;
    std::uint32_t HellDungeonMapID() const;  // the last hell stage that the player has got to; 0: none
    Common::eSoldierUpgradeState SoldierState = Common::eSoldierUpgradeState::None;  // the tab that training opens on
    int FormationSlot = 0;
    std::optional<CFriendData> SelectFriend;         // whose soldier comes along
    std::map<std::string, Object*> MemPartMapAsset;  // templates of the stage maps

    // The way to a quest's stage, which waits for the lobby
    bool ReserveQuestNavi = false, ReserveQuestNaviBoss = false;
    std::uint32_t ReserveQuestNaviId = 0;

    // How hard a stage is: 0 easy to 3 very hard.
    static int GetDungoenLevel(std::uint32_t id) { return id ? static_cast<int>(id / 100000 % 10) - 1 : 0; }
    int DifficultType = 0;        // that the story's map shows
    void DifficultTypeSetting();  // becomes that of the selected stage

    int HellDungeonInitMoney = 0, HellDungeonInitCount = 0;  // of trying the hell dungeons again today
    Common::sBattleReward MemRewardData;
    void SetRewardSoldierCode(std::uint32_t code, int type, int value, int level, float exp);

    // A cleared stage, as the game counts it: the first two are known under their later numbers.
    static Common::SClearDungoen DungeonClearListParsing(const SClearDungoenData& told);
    void ClearDungeonSetting() { notBuiltYet("the way through the story"); }
};
