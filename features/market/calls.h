#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "player/item.h"

// One of the player's items at the market.
struct ItemBazzoSlotInfo {
    std::uint32_t itemCode = 0;
    std::string gameItemID;  // the market's id for it
    int level = 0, grade = 0;
    int optCode1 = 0, optCode2 = 0, optStat1 = 0, optStat2 = 0, optValue1 = 0, optValue2 = 0;
    int exp = 0;
    bool purchased = false;  // false: deposited
};

// The calls to the item market's web service. Failed calls aren't repeated. A response that lacks a field, or names an
// item that the game doesn't know, counts as a failure.
namespace Market {
using Done = std::function<void(bool ok)>;
using Entries = std::vector<ItemBazzoSlotInfo>;

// Asks whether the player has an account at the market. If not, `code` is a one-time code for the login page; it is
// empty if the call has failed.
void BazzoCheckLogin(std::function<void(bool hasAccount, const std::string& code)> then);
std::string loginPage(const std::string& code);

void BazzoDepositSend(const CItem& item, Done then);
void BazzoRewardVP(std::int64_t achievement, Done then);

// WEB_SENDING is set while one of these two calls is pending. A picked-up item is added to the inventory.
void BazzoOutboxListSend(std::function<void(std::optional<Entries>)> then);
void BazzoPickupSend(const std::string& gameItemID, Done then);
}
