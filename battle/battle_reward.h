#pragma once
#include <string>
#include <vector>

#include "protocol/records.h"

namespace Common {
// What a run brings. The server fixes it on entering; the battle adds the rest for the result screen.
struct sBattleReward {
    bool MemDataon = false;                   // the battle has added its part
    int MemStartLevel = 0, MemLastLevel = 0;  // the player's, before and after
    float MemStartExp = 0, MemLastExp = 0;    // how much of that level is done, 0 to 1
    int MemGainExp = 0;
    int MemGainGold = 0;  // that the monsters drop

    // The fixed reward
    int MemRewardType = 0;
    std::uint32_t MemRewardCode = 0;  // of a soldier or an item
    int MemRewardGold = 0;            // of gold or of a material
    int MemRewardCash = 0, MemRewardHonor = 0;

    std::string MemDungeonName, MemDungeonTime;
    int MemStar = 0;
    int MemAurelPiece = 0, MemDG_Ticket = 0;
    int MemDropMonsterPos = 0;  // of the monster that carries the fixed reward
    std::vector<DROP_GOLD_INFO> MemDropInfo;

    int GetDrapMoney(int wave, int pos) const {
        for (auto& drop : MemDropInfo)
            if (drop.wave == wave && drop.MonsterPos == pos) return drop.Gold;
        return 0;
    }
};
}
