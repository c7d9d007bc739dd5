#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "player/item.h"

// Functions for windows that use the outside item market. The calls run on the object "Main", so callbacks may run
// after the caller's window is gone.
namespace Market {
// Calls `then` if the player has an account at the market, otherwise offers the market's login page. Does nothing if
// the market can't be reached.
void withAccount(std::function<void()> then);

// Asks whether to open the market's login page with a one-time code. `onChoice` receives the player's decision.
void offerLogin(const std::string& code, std::function<void(bool opened)> onChoice = {});

void openItems();                 // opens the window with the player's items at the market
void offerDeposit(ItemPtr item);  // offers to deposit the item that was picked in the inventory
void handInPoints();              // sends the player's VP, which achievements earn, to the market

// Reports an achievement's reward to the market, and calls `then` if that succeeds. If the player isn't known to have
// an account there, nothing is reported, and `then` is called at once.
void reportAchievement(std::int64_t code, std::function<void()> then);
}
