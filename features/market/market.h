#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "player/item.h"

// The ways from the game's windows to the outside item market. They wait on the object "Main", so what they are given
// may run after the caller's window has gone.
namespace Market {
// Goes on for a player who has an account at the market, and offers its web login to one who has none. When the market
// can't be reached, nothing happens.
void withAccount(std::function<void()> goOn);

// Asks whether to open the market's login page for a one-time code, and tells what the player chose.
void offerLogin(const std::string& code, std::function<void(bool opened)> chosen = {});

void openItems();                 // the market's window
void offerDeposit(ItemPtr item);  // of the inventory's picked item
void handInPoints();              // the achievements' VP button

// Goes on once the market has heard of an achievement's reward; at once for a player not known to have an account.
void reportAchievement(std::int64_t code, std::function<void()> goOn);
}
