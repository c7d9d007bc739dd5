#pragma once
#include <cstdint>

// What is asked of the server: the siege.
void TownFirstDefFormaiton();
void SendWarfareRewardReq(int victory, float perHp, int dieChar, int runAway, int star);
void LoadMyMatchData();
void SerchMatching();
void MatchingTimeInit();
void MatchStart(int spendCarat);
void MatchRankingView(int tab, int page);
void MatchRankingUserInfo(std::int64_t user);
void SendMatchingRecord();
void SendWarfareAttackWeaponEnchant(int unit);
void SendWarfradeDefenceWeaponEnchant(int unit);
void SendWarfareAttackUnitRankUp(int unit, int recipe);
void SendWarfareDefUnitRankUp(int unit, int recipe);
void SendSiegeKeyReset();
