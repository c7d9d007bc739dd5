#include "features/siege/match_data.h"
#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void ServerManager::TownFirstDefFormaiton() { sayNotBuiltYet("the first defence of the town"); }

void ServerManager::SendWarfareRewardReq(int victory, float /*perHp*/, int /*dieChar*/, int runAway, int /*star*/) {
    Ask(C2G_SIEGE_ENDBATTLE_REQ{.OtherUserPK = CMatchData::GetInst().DefensePlayerPK,
                                .BattleReward = static_cast<std::int8_t>(victory ? 0 : 1),
                                .RunAway = static_cast<std::int8_t>(runAway),
                                .Check = 1});
}

void ServerManager::LoadMyMatchData() { sayNotBuiltYet("the siege"); }
void ServerManager::SerchMatching() { sayNotBuiltYet("the siege"); }
void ServerManager::MatchingTimeInit() { sayNotBuiltYet("the siege"); }
void ServerManager::MatchStart(int) { sayNotBuiltYet("the siege"); }
void ServerManager::MatchRankingView(int, int) { sayNotBuiltYet("the siege"); }
void ServerManager::MatchRankingUserInfo(std::int64_t) { sayNotBuiltYet("the siege"); }
void ServerManager::SendMatchingRecord() { sayNotBuiltYet("the siege"); }
void ServerManager::SendWarfareAttackWeaponEnchant(int) { sayNotBuiltYet("the siege"); }
void ServerManager::SendWarfradeDefenceWeaponEnchant(int) { sayNotBuiltYet("the siege"); }
void ServerManager::SendWarfareAttackUnitRankUp(int, int) { sayNotBuiltYet("the siege"); }
void ServerManager::SendWarfareDefUnitRankUp(int, int) { sayNotBuiltYet("the siege"); }
void ServerManager::SendSiegeKeyReset() { sayNotBuiltYet("the siege"); }
