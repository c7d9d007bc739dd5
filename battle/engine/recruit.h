#pragma once
#include <cstdint>

#include "battle/rules/kinds.h"

struct CSoldierDataBase;
struct CFriendData;

// Describes a fighter to be created.
struct Recruit {
    std::uint32_t code = 0;
    std::int64_t key = 0;
    Common::eTeamType team = Common::Ally;
    int place = 0;
    int enchant = 0, level = 0;
    int wave = 3;             // fighters can only revive those of the same wave; the player's side has 3
    float hp = 0, share = 1;  // starts with this many hit points, or if 0, with this share of its maximum

    static Recruit ownSoldier(const CSoldierDataBase& soldier, int place);
    static Recruit friendSoldier(const CFriendData& lender, int place);
};
