#pragma once
#include <cstdint>

// The parts of a stage id. 1203004 is world 1, difficulty Normal, part map 3, stage 4.
namespace StageId {
constexpr int world(std::uint32_t id) { return static_cast<int>(id / 1000000); }               // 5: event and crusade
constexpr int difficulty(std::uint32_t id) { return static_cast<int>(id / 100000 % 10) - 1; }  // 0 easy to 3 very hard
constexpr int partMap(std::uint32_t id) { return static_cast<int>(id / 1000 % 10); }           // counted from 1
constexpr int number(std::uint32_t id) { return static_cast<int>(id % 1000); }                 // 11 for the hell stage
constexpr std::uint32_t partMapKey(std::uint32_t id) { return id / 1000; }  // key in the table "PartMapData"

constexpr std::uint32_t firstHell = 1102011;  // open from the start, without another stage being won

constexpr std::uint32_t of(int world, int difficulty = 0, int partMap = 1, int number = 1) {
    return static_cast<std::uint32_t>(world * 1000000 + (difficulty + 1) * 100000 + partMap * 1000 + number);
}
}
