#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "engine/singleton.h"

// An enemy in a wave.
struct FormationData {
    std::uint32_t MonsterID = 0;
    std::int32_t Lv = 0;
    std::uint32_t Money = 0;
    std::int32_t MapPos = 0;  // index among all enemies of the stage
    std::int32_t Boss = 0;    // 1 for a boss, 2 for one who returns, without an introduction
};

// The enemies of all stages, by wave and place.
class CFormationData : public CSingleton<CFormationData> {
public:
    using Wave = std::array<std::optional<FormationData>, 12>;
    std::map<std::uint32_t, std::vector<Wave>> MemFormation;

    // Reads the table "ServerDungeon". Rows whose wave or place doesn't exist are logged and skipped.
    void SetFormation();
};
