#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::SendGetAchievementResult(std::int64_t achievement) {
    Ask(C2G_ACHIEVEMENT_REWARD_REQ{.Achievement_PK = achievement});
}
