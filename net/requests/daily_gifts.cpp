#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::SendAccessTimeReward(int index) {
    Ask(C2G_TR_ACCESSTIME_REWARD_REQ{.Process_Index = static_cast<std::uint8_t>(index)});
}
void ServerManager::SendTRKeyReward(int index) {
    Ask(C2G_TR_KEYREWARD_REWARD_REQ{.Process_Index = static_cast<std::int8_t>(index)});
}
void ServerManager::SendNewUserReward(int index) {
    Ask(C2G_NEWUSER_REWARD_REQ{.Reward_Num = static_cast<std::uint8_t>(index), .Check = 1});
}
void ServerManager::SendReturnUserReward(int index) {
    Ask(C2G_COMEBACKUSER_REWARD_REQ{.Reward_Num = static_cast<std::uint8_t>(index), .Check = 1});
}
