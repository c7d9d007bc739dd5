#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::FriendRequest(std::int64_t) { sayNotBuiltYet("friends"); }
void ServerManager::FriendAccet(std::int64_t) { sayNotBuiltYet("friends"); }
void ServerManager::FriendDelete(std::int64_t) { sayNotBuiltYet("friends"); }
void ServerManager::FriendCancelSend(std::int64_t) { sayNotBuiltYet("friends"); }
void ServerManager::FriendSerch(const std::string&) { sayNotBuiltYet("friends"); }
void ServerManager::FriendGetRecommend() { sayNotBuiltYet("friends"); }
void ServerManager::FriendInfoData(std::int64_t) { sayNotBuiltYet("friends"); }
void ServerManager::FriendHonorSend(std::int64_t) { sayNotBuiltYet("friends"); }
void ServerManager::FriendHonorSend2(std::int64_t) { sayNotBuiltYet("friends"); }
void ServerManager::FriendHonorSend_ALL(std::int64_t) { sayNotBuiltYet("friends"); }
void ServerManager::SendFriendReferCodeInsert(const std::string&) { sayNotBuiltYet("friends"); }
void ServerManager::SendFriendReferReward(int) { sayNotBuiltYet("friends"); }
