#pragma once
#include "data/tables.h"

// The floors of the destiny tower. Some hunts have the same stage type but don't belong to it.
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
