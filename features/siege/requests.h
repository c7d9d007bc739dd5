#pragma once
#include <cstdint>
#include <vector>

#include "data/siege_rules.h"

// Requests to the server about the siege.
void LoadMyMatchData();                    // the player's standing; the response opens the siege's lobby
void MatchRankingView(int tab, int page);  // `tab` is the server's number for the ranking
void MatchRankingUserInfo(std::int64_t user);
void SendMatchingRecord();                             // the player's last sieges
void MatchStart(int spendCarat);                       // spendCarat 1: pays crystals instead of a key
void SendWarfareRewardReq(bool victory, int runAway);  // the siege's result; runAway 1: the connection was lost

// The player's engines and their places, as requests need them.
struct PlacedEngines {
    std::vector<std::int8_t> numbers{}, places{};
};
PlacedEngines placedEngines(SiegeRules::Side side);

// Raises an engine by a level or by a rank. Nothing is sent if the number is 0.
void enchantEngine(SiegeRules::Side side, int number);
void promoteEngine(SiegeRules::Side side, int number, int recipe);

// For "the town's sieges" (match_main.cpp). These functions send nothing.
void setTownDefence();         // the siege's team becomes the town's defence, too
void TownFirstDefFormaiton();  // the same, then opens the town's sieges
void openTownSieges();
void SerchMatching();     // only shows a notice: the opponent is chosen when the siege starts
void MatchingTimeInit();  // shows the same notice

// Not called by the game:
void SendSiegeKeyReset();  // buys the missing keys
