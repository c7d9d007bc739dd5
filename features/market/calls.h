#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "player/item.h"

// One of the player's entries at the market.
struct ItemBazzoSlotInfo {
    std::uint32_t itemCode = 0;
    std::string gameItemID;  // the market's own
    int level = 0, grade = 0;
    int optCode1 = 0, optCode2 = 0, optStat1 = 0, optStat2 = 0, optValue1 = 0, optValue2 = 0;
    int exp = 0;
    bool purchased = false;  // else deposited
};

// What the game asks of the market. Nothing is tried again. An answer that lacks its fields, or names an item that the
// game doesn't know, is a failure.
namespace Market {
using Done = std::function<void(bool ok)>;
using Entries = std::vector<ItemBazzoSlotInfo>;

// A player without an account gets a one-time code for the login page; a failure has none.
void BazzoCheckLogin(std::function<void(bool known, const std::string& code)> then);
std::string loginPage(const std::string& code);

void BazzoDepositSend(const CItem& item, Done then);
void BazzoRewardVP(std::int64_t achievement, Done then);

// While one of these two is under way, WEB_SENDING is set. What is picked up goes into the inventory.
void BazzoOutboxListSend(std::function<void(std::optional<Entries>)> then);
void BazzoPickupSend(const std::string& gameItemID, Done then);
}
