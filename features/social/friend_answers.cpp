#include "engine/number.h"
#include "features/item/inventory_mngr.h"
#include "features/social/friend_window.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/get_item_popup.h"
#include "ui/open_window.h"

using enum Common::eFriendType;

namespace {
CGUIFriendWindow* window() { return findOpenWindow<CGUIFriendWindow>("CGUIFriendWindow"); }

void removeFromList(Common::eFriendType list, std::int64_t user) {
    friends().RemoveFriend(list, user);
    if (window()) window()->refresh();
}
void tellIfRefused(int result) {
    if (result) server().ErrorPopup(static_cast<ERR_CODE>(result));
}

// A player who was asked is removed from the lists, even if the request was refused.
void requestAnswered(const C2G_FRIEND_REQUEST_ACK& ack) {
    tellIfRefused(ack.Result);
    friends().RemoveFriend(Recommend, friends().requestedPK);  // twice, since they may be both found and suggested
    friends().RemoveFriend(Recommend, friends().requestedPK);
    if (window()) window()->requestSent();
}
const Answer<C2G_FRIEND_REQUEST_ACK> request{requestAnswered, requestAnswered};

// Also sent without a request, when somebody accepts the player's own request, or when a friend's name, level or leader
// changes.
void accepted(const C2G_FRIEND_ACCEPT_ACK& ack) {
    tellIfRefused(ack.Result);
    const auto user = ack.Result ? friends().acceptedPK : ack.AcceptFriend.frienduser_pk;
    const bool isNew = !ack.Result && !friends().myFriend(user);
    if (!ack.Result) friends().MyFriendAdd(ack.AcceptFriend);
    removeFromList(Request, user);
    if (isNew && window()) {
        ++friends().MyFriendNavi;
        window()->NaviChack();
    }
}
const Answer<C2G_FRIEND_ACCEPT_ACK> acceptance{accepted, accepted};

const Answer<C2G_FRIEND_REQUEST_CANCLE_ACK> declined{[](auto& ack) { removeFromList(Request, ack.OtherUserPK); }};

const Answer<C2G_FRIEND_DELETE_ACK> friendDeleted{[](auto& ack) {
    removeFromList(MyFriend, ack.OtherUserPK);
    friends().FriendDeleteCount = ack.DeleteCount;
}};

void honored(std::int64_t user, DateTime nextTime) {
    if (auto* one = friends().myFriend(user)) one->FriendHonorTime = nextTime;
    if (window()) window()->refresh();
}
const Answer<C2G_FRIEND_HONOR_ACK> honor{[](auto& ack) { honored(ack.OtherUser_PK, ack.NextTime); }};
const Answer<C2G_FRIEND_HONOR_TYPE2_ACK> honorForBoth{[](auto& ack) {
    CPlayerManager::GetInst().PlayerHonor(ack.ChangeMyHonor);
    honored(ack.OtherUser_PK, ack.NextTime);
}};

const Answer<C2G_FRIEND_SEARCH_ACK> searched{[](auto& ack) {
                                                 friends().SerchFriendListServdrDataSetting(ack.RecommendFriend);
                                                 if (window()) window()->showStrangers(eFriendSerchType::Serch);
                                             },
                                             [](auto&) { notice(854, 981); }};  // nobody has this name

const Answer<C2G_FRIEND_SEARCH_RECOMMEND_ACK> recommended{[](auto& ack) {
    friends().ReCommendFriendListServerDataSetting(ack.RecommendFriendList);
    if (window()) window()->showStrangers(eFriendSerchType::Recommend);
}};

void visit(const C2G_FRIEND_SEARCH_DETAIL_ACK& ack) {
    for (auto* list : {"CGUIArenaUI_Ready_CharInfo", "CGUIArenaUI_Ready_BattleRecord", "CGUIArenaUI_Ready_DailyRank",
                       "CGUISiegeUI_Ready_CharInfo", "CGUISiegeUI_Ready_BattleRecord"})
        windows().ClouseWindow(list);  // it would cover the soldiers
    if (ack.Result) return tellIfRefused(ack.Result);
    friends().FriendInfoDataSetting(ack);
    inventory().SetFriendSoldierInven();
    windows().OpenWindow("CGUIInventoryWin", std::string("Friend"));
}
const Answer<C2G_FRIEND_SEARCH_DETAIL_ACK> details{visit, visit};

// Sent without a request, after the player's data and when somebody has entered the player's invitation code.
const Answer<C2G_FRIEND_REFER_INFO_ACK> invitations{[](auto& ack) {
    player().UniqueCode = ack.unique_code.value_or("");
    player().ReferCode = ack.refer_code.value_or("");
    player().InviteCount = ack.count;
    player().InviteRewardSt = ack.rewardstate;
    if (window()) window()->refresh();
}};

const Answer<C2G_FRIEND_REFER_CODE_INSERT_ACK> registered{[](auto&) {
    player().ReferCode = "registerCode";  // in place of the real code, which the response doesn't contain
    windows().ClouseWindow("CGUIFriendWindow");
    if (const auto gift = Reward::mail(parseNumber<std::uint32_t>(GetString(2776)).value_or(0)))
        CNGUIGetItemPopup::showGift(gift);
}};

const Answer<C2G_FRIEND_REFER_REWARD_ACK> rewarded{[](auto& ack) {
    player().InviteRewardSt = ack.rewardstate;
    if (window()) window()->RewardPopup();
}};
}
