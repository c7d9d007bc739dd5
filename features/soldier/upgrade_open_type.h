#pragma once
#include <cstdint>

#include "data/screens.h"

// "CGUISoldierUpgrade" is opened with this.
struct CSoldierUpgradeOpenType {
    std::int64_t pk = 0;  // the soldier to choose; 0: none
    Common::eSoldierUpgradeState type{};
};
