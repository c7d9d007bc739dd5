#include "features/siege/requests.h"

#include "features/siege/match_data.h"
#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void TownFirstDefFormaiton() { sayNotBuiltYet("the first defence of the town"); }

void SendWarfareRewardReq(int victory, float /*perHp*/, int /*dieChar*/, int runAway, int /*star*/) {
    server().Ask(C2G_SIEGE_ENDBATTLE_REQ{.OtherUserPK = CMatchData::GetInst().DefensePlayerPK,
                                         .BattleReward = static_cast<std::int8_t>(victory ? 0 : 1),
                                         .RunAway = static_cast<std::int8_t>(runAway),
                                         .Check = 1});
}

void LoadMyMatchData() { sayNotBuiltYet("the siege"); }
void SerchMatching() { sayNotBuiltYet("the siege"); }
void MatchingTimeInit() { sayNotBuiltYet("the siege"); }
void MatchStart(int) { sayNotBuiltYet("the siege"); }
void MatchRankingView(int, int) { sayNotBuiltYet("the siege"); }
void MatchRankingUserInfo(std::int64_t) { sayNotBuiltYet("the siege"); }
void SendMatchingRecord() { sayNotBuiltYet("the siege"); }
void SendWarfareAttackWeaponEnchant(int) { sayNotBuiltYet("the siege"); }
void SendWarfradeDefenceWeaponEnchant(int) { sayNotBuiltYet("the siege"); }
void SendWarfareAttackUnitRankUp(int, int) { sayNotBuiltYet("the siege"); }
void SendWarfareDefUnitRankUp(int, int) { sayNotBuiltYet("the siege"); }
void SendSiegeKeyReset() { sayNotBuiltYet("the siege"); }
