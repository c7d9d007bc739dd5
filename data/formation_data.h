#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "engine/singleton.h"

// An enemy at its place in a wave.
struct FormationData {
    std::uint32_t MonsterID = 0;
    std::int32_t Lv = 0;
    std::uint32_t Money = 0;
    std::int32_t MapPos = 0;  // counts the enemies of the stage, across its waves
    std::int32_t Boss = 0;    // 1: it is
};

// Where the enemies of every stage stand, wave by wave.
class CFormationData : public CSingleton<CFormationData> {
public:
    using Wave = std::array<std::optional<FormationData>, 12>;
    std::map<std::uint32_t, std::vector<Wave>> MemFormation;

    // From the table "ServerDungeon". A row outside its stage's waves or the twelve places is logged and left out.
    void SetFormation();
};
