#include "features/social/requests.h"

#include "features/lobby/running_lesson.h"
#include "features/social/friend_manager.h"
#include "features/social/mail_box_win.h"
#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/window_manager.h"

// Chat messages are sent without a wait overlay.
void SendChatChannel(int channel) { server().Send(C2G_CHAT_CHANNEL_SETTING_REQ{.Channel = channel}); }
void SendChat(const std::string& message) { server().Send(C2G_CHAT_MESSAGE_REQ{.ChatMsg = message, .SendType = 0}); }
void SendGuildChatting(const std::string& message) {
    server().Send(C2G_GUILDCHAT_MESSAGE_REQ{.ChatMsg = message, .SendType = 1});
}

void SendRequestGuildChat(std::int64_t sequence) {
    server().Ask(C2G_REQUEST_GUILDMESSAGE_REQ{.ChatSeq = sequence, .Check = 1});
}

void FriendRequest(std::int64_t user) {
    friends().requestedPK = user;
    server().Ask(C2G_FRIEND_REQUEST_REQ{.OtherUserPK = user});
}

void FriendAccet(std::int64_t user) {
    friends().acceptedPK = user;
    server().Ask(C2G_FRIEND_ACCEPT_REQ{.OtherUserPK = user});
}

void FriendDelete(std::int64_t user) { server().Ask(C2G_FRIEND_DELETE_REQ{.OtherUserPK = user}); }
void FriendCancelSend(std::int64_t user) { server().Ask(C2G_FRIEND_REQUEST_CANCLE_REQ{.OtherUserPK = user}); }
void FriendSerch(const std::string& name) { server().Ask(C2G_FRIEND_SEARCH_REQ{.Search_Nickname = name}); }
void FriendGetRecommend() { server().Ask(C2G_FRIEND_SEARCH_RECOMMEND_REQ{.Check = 1}); }
void FriendInfoData(std::int64_t user) { server().Ask(C2G_FRIEND_SEARCH_DETAIL_REQ{.Search_User_PK = user}); }

void FriendHonorSend(std::int64_t user) { server().Ask(C2G_FRIEND_HONOR_REQ{.OtherUserPK = user}); }
void FriendHonorSend2(std::int64_t user) { server().Ask(C2G_FRIEND_HONOR_TYPE2_REQ{.OtherUserPK = user}); }
void FriendHonorSend_ALL(std::int64_t user) { server().Send(C2G_FRIEND_HONOR_TYPE2_REQ{.OtherUserPK = user}); }

void SendFriendReferCodeInsert(const std::string& code) {
    server().Ask(C2G_FRIEND_REFER_CODE_INSERT_REQ{.refer_code = code, .check = 1});
}
void SendFriendReferReward(int step) { server().Ask(C2G_FRIEND_REFER_REWARD_REQ{.index = step, .check = 1}); }

// Does nothing during a lesson. There is no wait overlay.
void SendMailBoxLoad() {
    if (!runningLesson.inLesson()) server().Send(C2G_MAILBOX_LOAD_REQ{.Check = 1});
}

void SendReciveMail(std::int64_t pk) {
    if (CMailManager::GetInst().CheckMailPk(pk)) server().Ask(C2G_MAILBOX_REWARDGET_REQ{.Mailbox_pk = pk});
}

void SendSoldierBoardData(int code, int searchType) {
    server().Ask(C2G_REQUEST_SOLDIER_VISITORBOOK_REQ{
        .Code = code, .SearchType = static_cast<std::uint8_t>(searchType), .Check = 1});
}
void SendSoldierBoardWriteComment(int code, const std::string& text) {
    server().Ask(C2G_WRITE_SOLDIER_VISITORBOOK_REQ{.Code = code, .Message = text});
}
void SendSoldierBoardLike(int code, const std::string& nickname) {
    server().Ask(C2G_LIKE_SOLDIER_VISITORBOOK_REQ{.Code = code, .Nickname = nickname});
}
void SendSoldierBoardReport(int code, const std::string& nickname) {
    server().Ask(C2G_REPORT_SOLDIER_VISITORBOOK_REQ{.Code = code, .Nickname = nickname});
}
void SendSoldierBoardDelete(int code) { server().Ask(C2G_DELETE_SOLDIER_VISITORBOOK_REQ{.Code = code, .Check = 1}); }
void SendMarkSoldierVisitorbook(int code, int points) {
    server().Ask(C2G_MARK_SOLDIER_VISITORBOOK_REQ{.Code = code, .Point = points, .Check = 1});
}

void SendReview() { server().Ask(C2G_REVIEW_REQ{.Review = 1}); }

void GoMailBox() {
    windows().ALLCloseWindow();
    CNGUIMailBoxWin::open(CNGUIMailBoxWin::eMoney);
}
