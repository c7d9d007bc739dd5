#pragma once
#include <cstdint>
#include <string>

#include "net/server_manager.h"

// What it takes to enter a battle. A check that fails has told the player why.
namespace Entry {
bool roomForReward();                         // for an item, and for a soldier
bool keysFor(std::uint32_t stage);            // or it is free now
bool ChackDungeonEnter(std::uint32_t stage);  // both, in this order

bool isFree(std::uint32_t stage);          // now
std::string keyCost(std::uint32_t stage);  // "-3", or that it is free now

// An entry is asked for once at a time. Refused or lost, it may be asked for again.
inline void mayEnterAgain() { server().MemDunEnterSendable = true; }
inline constexpr auto refused = [](const auto& ack) {
    mayEnterAgain();
    server().ErrorPopup(ack.Result);
};
}
