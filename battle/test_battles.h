#pragma once
#include <array>
#include <cstdint>

#include "engine/singleton.h"

// Line-ups for battles without a server: soldier codes by place, 0 for an empty place.

struct CTESTIntroRaid : CSingleton<CTESTIntroRaid> {
    bool MemTest = false;  // raids use these line-ups; only tests set this
    std::array<std::uint32_t, 9> MemAtkFormation{1073, 0, 0, 1123, 0, 1133, 0, 1093, 0};
    std::array<std::uint32_t, 1> MemDefFormation{1000001};
};

// A scripted siege, which only developers can start.
struct CTESTWarfare : CSingleton<CTESTWarfare> {
    std::array<std::uint32_t, 9> MemAtkFormation{0, 10010, 10010, 10012, 0, 10011, 0, 10013, 0};
    std::array<std::uint32_t, 8> MemAtkWeapon{3014, 3061, 3025, 3061};
    std::array<std::uint32_t, 10> MemDefFormation{};  // empty: the defenders are in MemDefFormation2
    std::array<std::uint32_t, 9> MemDefFormation2{0, 10003, 0, 10002, 10004, 0, 0, 0, 10001};
    std::array<std::uint32_t, 4> MemDefWeapon{4051, 4014, 4014, 4051};
};
