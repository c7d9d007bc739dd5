#pragma once
#include <cstdint>

#include "battle/rules/kinds.h"

struct CSoldierDataBase;
struct CFriendData;

// Who is to fight.
struct Recruit {
    std::uint32_t code = 0;
    std::int64_t key = 0;
    Common::eTeamType team = Common::Ally;
    int place = 0;
    int enchant = 0, level = 0;
    int wave = 3;             // only those of one wave can raise each other; the player's side has this one
    float hp = 0, share = 1;  // what it starts with: so many hit points, or else this part of them

    static Recruit own(const CSoldierDataBase& soldier, int place);
    static Recruit lent(const CFriendData& lender, int place);
};
