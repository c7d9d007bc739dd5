#pragma once
#include "battle/battle_reward.h"

// A kind of reward for a battle, and how the result screen shows it. `of` finds it by the number that the server sends.
struct RewardKind {
    enum Type { nothing, soldier, item, material, gold, currency, tickets } type = nothing;
    int title = 0, unit = 0;  // text ids
    int icon = -1;            // -1: the reward's table row has one
    int Common::sBattleReward::*amount = nullptr;

    static constexpr RewardKind of(int serverType) {
        using Gains = Common::sBattleReward;
        switch (serverType) {
            case 1:
            case 11: return {soldier};
            case 2:
            case 13: return {item, 803, 804};
            case 3: return {material, 805, 1419, -1, &Gains::MemRewardGold};
            case 4: return {gold, 1022, 1023, 177, &Gains::MemRewardGold};
            case 12: return {gold, 806, 833, 177, &Gains::MemRewardGold};
            case 5: return {currency, 811, 812, 178, &Gains::MemRewardHonor};
            case 6: return {currency, 809, 810, 176, &Gains::MemRewardCash};
            case 14: return {tickets, 1081, 1082, 81, &Gains::MemDG_Ticket};
            default: return {};
        }
    }
};
