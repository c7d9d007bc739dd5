#pragma once
#include <cstdint>
#include <vector>

#include "data/siege_rules.h"

// Requests to the server about the siege.
void LoadMyMatchData();  // the player's standing; the response opens the siege's lobby
void MatchRankingView(int tab, int page);
void MatchRankingUserInfo(std::int64_t user);
void SendMatchingRecord();
void MatchStart(int spendCarat);
void SendWarfareRewardReq(bool victory, int runAway);
void SendSiegeKeyReset();

// The player's engines and their places, as requests need them.
struct PlacedEngines {
    std::vector<std::int8_t> numbers{}, places{};
};
PlacedEngines placedEngines(SiegeRules::Side side);

// Raises an engine by a level or by a rank. Nothing is sent if the number is 0.
void enchantEngine(SiegeRules::Side side, int number);
void promoteEngine(SiegeRules::Side side, int number, int recipe);

// The town's sieges. These functions send nothing.
void setTownDefence();         // the siege's team becomes the town's defence, too
void TownFirstDefFormaiton();  // the same, then opens the town's sieges
void openTownSieges();
void SerchMatching();
void MatchingTimeInit();
