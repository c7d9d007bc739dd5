#pragma once
#include <cstdint>

#include "data/screens.h"

// What "CGUISoldierUpgrade" is opened with.
struct CSoldierUpgradeOpenType {
    std::int64_t pk = 0;  // the soldier; 0: none is chosen yet
    Common::eSoldierUpgradeState type{};
};
