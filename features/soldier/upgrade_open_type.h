#pragma once
#include <cstdint>

namespace Common {
enum class eSoldierUpgradeState { None = -1, Reinforcement, Evolution, Combine, Transcendence };
}

// What "CGUISoldierUpgrade" is opened with.
struct CSoldierUpgradeOpenType {
    std::int64_t pk = 0;  // the soldier; 0: none is chosen yet
    Common::eSoldierUpgradeState type{};
};
