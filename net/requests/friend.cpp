#include "features/social/friend_manager.h"
#include "net/server_manager.h"

void ServerManager::FriendRequest(std::int64_t user) {
    friends().askedPK = user;
    Ask(C2G_FRIEND_REQUEST_REQ{.OtherUserPK = user});
}

void ServerManager::FriendAccet(std::int64_t user) {
    friends().acceptedPK = user;
    Ask(C2G_FRIEND_ACCEPT_REQ{.OtherUserPK = user});
}

void ServerManager::FriendDelete(std::int64_t user) { Ask(C2G_FRIEND_DELETE_REQ{.OtherUserPK = user}); }
void ServerManager::FriendCancelSend(std::int64_t user) { Ask(C2G_FRIEND_REQUEST_CANCLE_REQ{.OtherUserPK = user}); }
void ServerManager::FriendSerch(const std::string& name) { Ask(C2G_FRIEND_SEARCH_REQ{.Search_Nickname = name}); }
void ServerManager::FriendGetRecommend() { Ask(C2G_FRIEND_SEARCH_RECOMMEND_REQ{.Check = 1}); }
void ServerManager::FriendInfoData(std::int64_t user) { Ask(C2G_FRIEND_SEARCH_DETAIL_REQ{.Search_User_PK = user}); }

void ServerManager::FriendHonorSend(std::int64_t user) { Ask(C2G_FRIEND_HONOR_REQ{.OtherUserPK = user}); }
void ServerManager::FriendHonorSend2(std::int64_t user) { Ask(C2G_FRIEND_HONOR_TYPE2_REQ{.OtherUserPK = user}); }
void ServerManager::FriendHonorSend_ALL(std::int64_t user) { Send(C2G_FRIEND_HONOR_TYPE2_REQ{.OtherUserPK = user}); }

void ServerManager::SendFriendReferCodeInsert(const std::string& code) {
    Ask(C2G_FRIEND_REFER_CODE_INSERT_REQ{.refer_code = code, .check = 1});
}
void ServerManager::SendFriendReferReward(int step) { Ask(C2G_FRIEND_REFER_REWARD_REQ{.index = step, .check = 1}); }
