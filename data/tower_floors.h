#pragma once
#include "data/tables.h"

// Whether a stage is a floor of the destiny tower. The stages of guild hunts have the same type, but other ids.
inline bool isTowerFloor(const DungeonBase& stage) {
    constexpr int tower = 7;
    return stage.Type == Common::eMapType::Tower && stage.DungeonID / 1000000 == tower;
}

inline std::vector<const DungeonBase*> towerFloors() {
    std::vector<const DungeonBase*> floors;
    for (auto& stage : tables().MemDungeonBaseData)
        if (isTowerFloor(stage)) floors.push_back(&stage);
    return floors;
}
