#pragma once
#include <cstdint>

// The code of a raid boss is its kind times 1,000,000, plus its level.
namespace Raid {
constexpr std::int32_t kindOf(std::int32_t code) { return code / 1000000; }
constexpr std::int32_t levelOf(std::int32_t code) { return code % 100; }
constexpr std::int32_t codeOf(std::int32_t kind, std::int32_t level) { return kind * 1000000 + level; }
}
