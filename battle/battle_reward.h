#pragma once
#include <string>
#include <vector>

#include "protocol/records.h"

namespace Common {
// The rewards of one battle. The server sends them when the player enters; after a win, the battle adds the values that
// only the result screen shows.
struct sBattleReward {
    bool MemDataon = false;                   // the battle has added its values
    int MemStartLevel = 0, MemLastLevel = 0;  // player level before and after the battle
    float MemStartExp = 0, MemLastExp = 0;    // progress within that level, 0 to 1
    int MemGainExp = 0;
    int MemGainGold = 0;  // total gold dropped by the monsters

    // The stage's fixed reward
    int MemRewardType = 0;
    std::uint32_t MemRewardCode = 0;  // code of the rewarded soldier or item
    int MemRewardGold = 0;            // amount of gold, or of the rewarded material
    int MemRewardCash = 0, MemRewardHonor = 0;

    std::string MemDungeonName, MemDungeonTime;
    int MemStar = 0;
    int MemAurelPiece = 0, MemDG_Ticket = 0;  // numbers of event coins and of tickets
    int MemDropMonsterPos = 0;                // place of the monster that drops the fixed reward
    std::vector<DROP_GOLD_INFO> MemDropInfo;

    int GetDrapMoney(int wave, int pos) const {
        for (auto& drop : MemDropInfo)
            if (drop.wave == wave && drop.MonsterPos == pos) return drop.Gold;
        return 0;
    }
};
}
