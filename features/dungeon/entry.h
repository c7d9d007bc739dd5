#pragma once
#include <cstdint>
#include <string>

#include "net/server_manager.h"

// Checks before a battle is entered. When one fails, it has already told the player why.
namespace Entry {
bool checkRewardSpace();                      // for one more item and one more soldier
bool checkKeys(std::uint32_t stage);          // the player has enough keys, or entry is free
bool ChackDungeonEnter(std::uint32_t stage);  // checkRewardSpace, then checkKeys

bool isFree(std::uint32_t stage);          // entry costs no keys at the moment
std::string keyCost(std::uint32_t stage);  // "-3", or the text for free entry

// Only one entry may be requested at a time. Called when the response has arrived or is lost: allows the next request.
inline void allowNextEntry() { server().MemDunEnterSendable = true; }

// Handles a refused entry.
inline constexpr auto refused = [](const auto& ack) {
    allowNextEntry();
    server().ErrorPopup(ack.Result);
};
}
