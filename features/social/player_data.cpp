// Updates friends, mail and chat from the player's data.
#include "app/news.h"
#include "engine/prefs.h"
#include "features/social/chat_manager.h"
#include "features/social/friend_manager.h"
#include "features/social/mail_manager.h"
#include "net/server_manager.h"
#include "ui/window_manager.h"

namespace {
void load(const C2G_USER_DATA_ACK& data) {
    chat().AllClearChat();
    CMailManager::GetInst().SetMailData(data.MailBoxDataList);
    friends().MyFriendListServerDataSetting(data.AcceptFriendList);
    friends().ReCommendFriendListServerDataSetting(data.RecommendFriendList);
    friends().RequestFriendListServerDataSetting(data.RequestFriendList);
    friends().MyFriendNavi = data.Friend_Count;
    friends().ReQuestFriendNavi = data.Friend_Request_Count;
    friends().FriendDeleteCount = data.DeleteCount;
    // 1000000: the player has reviewed the game
    if (data.UserData.review == 1) Prefs::set(server().GetAccountID() + "_Review", 1000000);
}

// Closes the friends' window, since its data is out of date.
void closeFriends(const C2G_USER_DATA_ACK&) {
    if (!windows().isOpen("CGUIFriendWindow")) return;
    windows().ClouseWindow("CGUIFriendWindow");
    windows().ClouseWindow("BaseTypePopup");
}

const Listener arrived{News::playerLoaded, load};
const Listener shown{News::playerLoaded, closeFriends, 1};
}
