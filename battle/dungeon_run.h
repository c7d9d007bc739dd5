#pragma once
#include <optional>

#include "battle/battle_reward.h"
#include "engine/singleton.h"
#include "player/formation.h"
#include "player/friend_data.h"

enum class DUNGEON_TYPE { easy, normal, hard, guild, none };

// The battle that is being prepared, fought or left.
struct DungeonRun : CSingleton<DungeonRun> {
    std::uint32_t SelectDungeon = 1101001;  // a stage, a tower's floor, a weekly, event, raid or guild dungeon
    DUNGEON_TYPE DungeonGuildRaid = DUNGEON_TYPE::none;  // when the web server keeps it: of a guild, or a raid's
    Common::eFormationSlot FormationSlot = Common::eFormationSlot::Dungeon;
    std::optional<CFriendData> SelectFriend;  // whose soldier comes along
    Common::sBattleReward MemRewardData;
};
inline DungeonRun& dungeonRun() { return DungeonRun::GetInst(); }
