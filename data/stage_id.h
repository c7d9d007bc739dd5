#pragma once
#include <cstdint>

// What the number of a stage says. 1203004 is world 1, difficulty Normal, part map 3, stage 4.
namespace StageId {
constexpr int world(std::uint32_t id) { return static_cast<int>(id / 1000000); }               // 5: an event stage
constexpr int difficulty(std::uint32_t id) { return static_cast<int>(id / 100000 % 10) - 1; }  // 0 easy to 3 very hard
constexpr int partMap(std::uint32_t id) { return static_cast<int>(id / 1000 % 10); }           // from 1
constexpr int number(std::uint32_t id) { return static_cast<int>(id % 1000); }                 // 11: the hell stage
constexpr std::uint32_t partMapKey(std::uint32_t id) { return id / 1000; }                     // in "PartMapData"

constexpr std::uint32_t firstHell = 1102011;  // open without a win that leads there

constexpr std::uint32_t of(int world, int difficulty = 0, int partMap = 1, int number = 1) {
    return static_cast<std::uint32_t>(world * 1000000 + (difficulty + 1) * 100000 + partMap * 1000 + number);
}
}
