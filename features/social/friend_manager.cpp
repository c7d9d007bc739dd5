#include "features/social/friend_manager.h"

#include "app/scene_loading_manager.h"
#include "engine/log.h"
#include "engine/number.h"
#include "net/notice.h"
#include "player/player_manager.h"

namespace {
using Users = CFriendManager::Users;

CMyFriendData* findIn(Users& list, std::int64_t pk) {
    const auto found = std::ranges::find(list, pk, &CMyFriendData::key);
    return found == list.end() ? nullptr : &*found;
}
bool remove(Users& list, std::int64_t pk) {
    return std::erase_if(list, [&](auto& one) { return one.key == pk; });
}

// The data that friends and requests have in common.
CFriendData otherUser(const auto& record, std::int64_t from, std::int64_t to, DateTime since) {
    return {.UserPK = from,
            .FriendUserPK = to,
            .FriendRent = since,
            .NicName = record.otheruser_nickname.value_or(""),
            .UserLevel = record.otheruser_level,
            .LeaderCode = record.otheruser_leadersoldier_code,
            .LeaderLevel = record.otheruser_leadersoldier_enchant,
            .LeaderLevel2 = record.otheruser_leadersoldier_level,
            .LogoutTime = record.otheruser_lastlogouttime};
}
CMyFriendData entryOf(const SAcceptFriend& record) {
    return {otherUser(record, record.user_pk, record.frienduser_pk, record.friendrent), record.frienduser_pk,
            record.friendhonortime};
}
CMyFriendData entryOf(const SRequestFriend& record) {
    return {otherUser(record, record.requestuser_pk, record.touser_pk, record.requesttime), record.requestuser_pk};
}
CMyFriendData entryOf(const SRecommendFriend& record) {
    return {{.FriendUserPK = record.pk,
             .NicName = record.nickname.value_or(""),
             .UserLevel = record.level,
             .LeaderCode = record.leadersoldier_code,
             .LeaderLevel = record.leadersoldier_enchant,
             .LeaderLevel2 = record.leadersoldier_level,
             .LogoutTime = record.lastlogouttime},
            record.pk};
}

void add(Users& list, CMyFriendData entry) {
    if (!findIn(list, entry.key)) list.push_back(std::move(entry));
}
Users listOf(const auto& records) {
    Users list;
    for (auto& one : records) add(list, entryOf(one));
    return list;
}

}

CMyFriendData* CFriendManager::myFriend(std::int64_t pk) { return findIn(MemMyFriendList, pk); }

void CFriendManager::MyFriendListServerDataSetting(const std::vector<SAcceptFriend>& list) {
    MemMyFriendList = listOf(list);
}

void CFriendManager::RequestFriendListServerDataSetting(const std::vector<SRequestFriend>& list) {
    MemRequestFriendList = listOf(list);
}

void CFriendManager::ReCommendFriendListServerDataSetting(const std::vector<SRecommendFriend>& list) {
    MemReCommendFriendList = listOf(list);
    MemSerchFriendList.clear();
}

void CFriendManager::SerchFriendListServdrDataSetting(const std::vector<SRecommendFriend>& list) {
    MemSerchFriendList = listOf(list);
}

void CFriendManager::MyFriendAdd(const SAcceptFriend& record) {
    if (auto* existing = myFriend(record.frienduser_pk))
        *existing = entryOf(record);
    else
        MemMyFriendList.push_back(entryOf(record));
}

void CFriendManager::RemoveFriend(Common::eFriendType type, std::int64_t pk) {
    using enum Common::eFriendType;
    if (type == MyFriend) remove(MemMyFriendList, pk);
    if (type == Request) remove(MemRequestFriendList, pk);
    if (type == Recommend && !remove(MemSerchFriendList, pk)) remove(MemReCommendFriendList, pk);
}

void CFriendManager::SaveInfoUser(eFriendTapType tab, std::int64_t pk) {
    using enum eFriendTapType;
    auto* found = tab == GameFriend ? myFriend(pk) : tab == ChackFriend ? findIn(MemRequestFriendList, pk) : nullptr;
    if (tab == SerchFriend && !(found = findIn(MemSerchFriendList, pk))) found = findIn(MemReCommendFriendList, pk);
    if (found) MemSaveInfoData = *found;
}

bool CFriendManager::ChackNew() const {
    for (int step = 1; step <= Invites::steps; ++step)
        if (Invites::claimable(step)) return true;
    return MyFriendNavi || ReQuestFriendNavi;
}

std::optional<int> Invites::needed(int step) {
    return step >= 1 && step <= steps ? parseNumber<int>(GetString(2762 + step)) : std::nullopt;
}

bool Invites::claimed(int step) { return player().InviteRewardSt >> (step - 1) & 1; }

bool Invites::claimable(int step) {
    const auto count = needed(step);
    return count && player().InviteCount >= *count && !claimed(step);
}

// Not called by the game

// The texts 1204 to 1212 are in the order of the error codes.
void CFriendManager::ErrorPopup(ERR_CODE code) {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    Log::note("a request about friends was refused: {}", nameOf(code));
    const int text = code >= ERR_ALREADY_REQUEST_USER && code <= ERR_NOT_REQUEST_USER
                         ? 1204 + code - ERR_ALREADY_REQUEST_USER
                     : code == ERR_FRIEND_SEARCH_FAIL ? 1213
                     : code == ERR_FRIEND_USEDUNGEON  ? 1214
                                                      : 0;
    CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                        .MemTitle = GetString(854),
                                        .MemBody = text ? GetString(text) : nameOf(code),
                                        .MemOktext = GetString(836)});
}
