#pragma once
#include <cstdint>
#include <vector>

#include "data/siege_rules.h"

// What is asked of the server: the siege.
void LoadMyMatchData();  // the player's standing; the answer opens the siege's lobby
void MatchRankingView(int tab, int page);
void MatchRankingUserInfo(std::int64_t user);
void SendMatchingRecord();
void MatchStart(int spendCarat);
void SendWarfareRewardReq(bool victory, int runAway);
void SendSiegeKeyReset();

// The player's engines on their places, as requests name them.
struct PlacedEngines {
    std::vector<std::int8_t> numbers{}, places{};
};
PlacedEngines placedEngines(SiegeRules::Side side);

// An engine grows by a level, or by a rank. 0 is none, and asks nothing.
void enchantEngine(SiegeRules::Side side, int number);
void promoteEngine(SiegeRules::Side side, int number, int recipe);

// For the town's sieges nothing is asked.
void holdTown();               // whoever besieges others holds the town too
void TownFirstDefFormaiton();  // the same, and on to the town's sieges
void openTownSieges();
void SerchMatching();
void MatchingTimeInit();
