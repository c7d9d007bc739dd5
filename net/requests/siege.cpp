#include "features/siege/match_data.h"
#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void ServerManager::TownFirstDefFormaiton() { sayNotBuiltYet("the first defence of the town"); }

void ServerManager::LoadMyMatchData() { Ask(C2G_SIEGE_MYDATA_REQ{.Check = 1}); }

void ServerManager::SendWarfareRewardReq(int victory, float /*perHp*/, int /*dieChar*/, int runAway, int /*star*/) {
    Ask(C2G_SIEGE_ENDBATTLE_REQ{.OtherUserPK = CMatchData::GetInst().DefensePlayerPK,
                                .BattleReward = static_cast<std::int8_t>(victory ? 0 : 1),
                                .RunAway = static_cast<std::int8_t>(runAway),
                                .Check = 1});
}
