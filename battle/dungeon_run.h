#pragma once
#include <optional>

#include "battle/battle_reward.h"
#include "engine/singleton.h"
#include "player/formation.h"
#include "player/friend_data.h"

// The kind of a battle whose dungeon the web service stores: a raid, by its difficulty, or a guild's dungeon. `none`:
// any other battle.
enum class DUNGEON_TYPE { easy, normal, hard, guild, none };

// The battle that is being prepared or fought, or that has just ended.
struct DungeonRun : CSingleton<DungeonRun> {
    std::uint32_t SelectDungeon = 1101001;  // id of a stage, a tower floor, or a weekly, event, raid or guild dungeon
    DUNGEON_TYPE DungeonGuildRaid = DUNGEON_TYPE::none;
    Common::eFormationSlot FormationSlot = Common::eFormationSlot::Dungeon;
    std::optional<CFriendData> SelectFriend;  // the friend whose soldier joins the battle
    Common::sBattleReward MemRewardData;
};
inline DungeonRun& dungeonRun() { return DungeonRun::GetInst(); }
