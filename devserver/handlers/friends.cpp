// Friends: friend requests, the search for players, sending honour, and how bots respond.
#include "data/limits.h"
#include "devserver/belongings.h"
#include "devserver/bots.h"
#include "devserver/favours.h"
#include "devserver/handler.h"
#include "devserver/saved.h"
#include "devserver/text.h"

namespace Server {
namespace {
constexpr std::size_t maxFriends = Limits::friends, maxRequests = 30, suggestions = 10;
constexpr int deletionsPerDay = 5, honorOfSender = 10, honorMail = 32010;

auto* friendEntry(auto& user, Key other) {
    return find(user.data.AcceptFriendList, &SAcceptFriend::frienduser_pk, other);
}
bool hasAsked(Key asker, const User& user) {
    return find(user.data.RequestFriendList, &SRequestFriend::requestuser_pk, asker);
}
bool hasRoom(const User& user) { return user.data.AcceptFriendList.size() < maxFriends; }
bool canBeAsked(const User& user) { return hasRoom(user) && user.data.RequestFriendList.size() < maxRequests; }

void eraseFriend(User& user, Key other) {
    std::erase_if(user.data.AcceptFriendList, [&](auto& one) { return one.frienduser_pk == other; });
}
// Removes `other`, who has ended the friendship, from the user's friends. Also tells the user's game, which would
// otherwise still offer this friend's help.
void removeFriend(World& world, User& user, Key other) {
    if (!friendEntry(user, other)) return;
    eraseFriend(user, other);
    world.send(user, C2G_FRIEND_DELETE_ACK{.OtherUserPK = other, .DeleteCount = user.data.DeleteCount});
}
bool dropRequest(User& user, Key asker) {
    return std::erase_if(user.data.RequestFriendList, [&](auto& one) { return one.requestuser_pk == asker; });
}

// Fills in the other player's present data. Only their key is saved.
void fillProfile(const World& world, auto& entry, const User& user) {
    const auto& other = user.own();
    entry.otheruser_nickname = other.nickname;
    entry.otheruser_level = other.level;
    entry.otheruser_leadersoldier_code = other.leadersoldier_code;
    entry.otheruser_leadersoldier_level = other.leadersoldier_level;
    entry.otheruser_leadersoldier_enchant = other.leadersoldier_enchant;
    entry.otheruser_lastlogouttime = lastSeen(user, world.now);
}
// Returns the record of a friend for the game.
SAcceptFriend friendRecord(const World& world, const User& user, const User& other) {
    SAcceptFriend entry{.user_pk = user.pk(),
                        .frienduser_pk = other.pk(),
                        .friendhonortime = availableFrom(world, user, other.pk(), Favour::sendHonor),
                        .friendrent = availableFrom(world, user, other.pk(), Favour::borrowLeader)};
    fillProfile(world, entry, other);
    return entry;
}
SRecommendFriend recommendation(const World& world, const User& user) {
    const auto& other = user.own();
    return {user.pk(),
            other.nickname,
            other.level,
            other.leadersoldier_code,
            other.leadersoldier_level,
            other.leadersoldier_enchant,
            lastSeen(user, world.now)};
}

// Returns players whom the user could ask to be friends, the nearest in level first.
std::vector<SRecommendFriend> possibleFriends(const World& world, const User& user, std::size_t max) {
    std::vector<SRecommendFriend> all;
    for (auto& [pk, other] : world.users())
        if (pk != user.pk() && !friendEntry(user, pk) && !hasAsked(pk, user) && !hasAsked(user.pk(), other) &&
            canBeAsked(other))
            all.push_back(recommendation(world, other));
    std::ranges::stable_sort(all, {}, [&](auto& one) { return std::abs(one.level - user.own().level); });
    all.resize(std::min(all.size(), max));
    return all;
}

const FillIn fillFriends{[](const World& world, const User& user, C2G_USER_DATA_ACK& data) {
    std::erase_if(data.AcceptFriendList, [&](auto& one) { return !world.findUser(one.frienduser_pk); });
    std::erase_if(data.RequestFriendList, [&](auto& one) { return !world.findUser(one.requestuser_pk); });
    for (auto& one : data.AcceptFriendList) one = friendRecord(world, user, *world.findUser(one.frienduser_pk));
    for (auto& one : data.RequestFriendList) fillProfile(world, one, *world.findUser(one.requestuser_pk));
    data.RecommendFriendList = possibleFriends(world, user, suggestions);
}};

// The friends that a player's game has already listed. All others are announced as new at the next login. Friend
// requests are announced until they are answered.
struct ListedFriends {
    bool loaded = false;
    std::vector<Key> friends;
};
const PerUser<ListedFriends> listedFriends{"known friends"};

const Loaded countNewFriends{[](World& world, User& user) {
    auto& listed = listedFriends.edit(world, user);
    auto& data = user.data;
    const auto before = std::exchange(listed.friends, {});
    for (auto& one : data.AcceptFriendList) listed.friends.push_back(one.frienduser_pk);
    const auto isNew = [&](Key pk) { return !std::ranges::count(before, pk); };
    data.Friend_Count = static_cast<int>(std::ranges::count_if(listed.friends, isNew));
    if (!std::exchange(listed.loaded, true)) data.Friend_Count = 0;
    data.Friend_Request_Count = static_cast<int>(data.RequestFriendList.size());
}};

// Tells a player's friends at once of a new name, level or leader: they see the name, and can borrow the leader.
const Changed sendNewProfile{[](World& world, const User& before, User& user) {
    const auto profile = [](const SUserData& own) {
        return std::tie(own.nickname, own.level, own.leadersoldier_code, own.leadersoldier_level,
                        own.leadersoldier_enchant);
    };
    if (profile(before.own()) == profile(user.own())) return;
    for (auto& one : user.data.AcceptFriendList)
        if (const auto* other = world.findUser(one.frienduser_pk))
            world.send(*other, C2G_FRIEND_ACCEPT_ACK{.AcceptFriend = friendRecord(world, *other, user)});
}};

using FavourTimes = std::map<Key, DateTime>;
const PerUser<FavourTimes> favourTimes[] = {PerUser<FavourTimes>("friends greeted"),
                                            PerUser<FavourTimes>("friends borrowed")};

const NewDay resetFriendLimits{[](World& world, User& user, Day) {
    user.data.DeleteCount = 0;
    for (auto& used : favourTimes) used.edit(world, user).clear();
}};

const Deleting endFriendships{[](World& world, const User& user) {
    for (auto& [pk, other] : world.users())
        if (friendEntry(other, user.pk()) || hasAsked(user.pk(), other)) {
            removeFriend(world, world.user(pk), user.pk());
            dropRequest(world.user(pk), user.pk());
        }
}};

C2G_FRIEND_ACCEPT_ACK accept(World& world, User& user, const C2G_FRIEND_ACCEPT_REQ& request) {
    require(dropRequest(user, request.OtherUserPK), ERR_NOT_REQUEST_USER);
    auto& other = world.user(request.OtherUserPK);
    require(hasRoom(user), ERR_MAX_FRIEND_COUNT);
    require(hasRoom(other), ERR_MAX_OTHERUSER_FRIEND_COUNT);
    other.data.AcceptFriendList.push_back({other.pk(), user.pk()});
    world.send(other, C2G_FRIEND_ACCEPT_ACK{.AcceptFriend = friendRecord(world, other, user)});
    user.data.AcceptFriendList.push_back({user.pk(), other.pk()});
    listedFriends.edit(world, user).friends.push_back(other.pk());
    return {.AcceptFriend = friendRecord(world, user, other)};
}

// Sends a friend request, which the other sees at the next login. If both have asked, they are friends at once.
C2G_FRIEND_REQUEST_ACK ask(World& world, User& user, const C2G_FRIEND_REQUEST_REQ& request) {
    require(request.OtherUserPK != user.pk(), ERR_NOT_FRIENDPK_ISMINE);
    require(world.users().contains(request.OtherUserPK), ERR_FRIEND_SEARCH_FAIL);
    auto& other = world.user(request.OtherUserPK);
    require(!friendEntry(user, other.pk()), ERR_ALREADY_FRIEND_USER);
    require(!hasAsked(user.pk(), other), ERR_ALREADY_REQUEST_USER);
    if (hasAsked(other.pk(), user)) {
        world.send(user, accept(world, user, {other.pk()}));
        return {};
    }
    require(hasRoom(user), ERR_MAX_FRIEND_COUNT);
    require(canBeAsked(other), ERR_MAX_OTHERUSER_FRIEND_COUNT);
    other.data.RequestFriendList.push_back({user.pk(), other.pk(), world.now});
    return {};
}

C2G_FRIEND_REQUEST_CANCLE_ACK decline(World&, User& user, const C2G_FRIEND_REQUEST_CANCLE_REQ& request) {
    require(dropRequest(user, request.OtherUserPK), ERR_NOT_REQUEST_USER);
    return {.OtherUserPK = request.OtherUserPK};
}

C2G_FRIEND_DELETE_ACK unfriend(World& world, User& user, const C2G_FRIEND_DELETE_REQ& request) {
    require(friendEntry(user, request.OtherUserPK), ERR_NOT_FRIEND_USER);
    require(++user.data.DeleteCount <= deletionsPerDay, ERR_NOT_POSSIBLE_DELETE_FRIEND);
    eraseFriend(user, request.OtherUserPK);
    removeFriend(world, world.user(request.OtherUserPK), user.pk());
    return {.OtherUserPK = request.OtherUserPK, .DeleteCount = user.data.DeleteCount};
}

C2G_FRIEND_HONOR_ACK honor(World& world, User& user, const C2G_FRIEND_HONOR_REQ& request) {
    const Key other = request.OtherUserPK;
    require(friendEntry(user, other), ERR_NOT_FRIEND_USER);
    require(availableFrom(world, user, other, Favour::sendHonor) <= world.now, ERR_NOT_POSSTIBLE_HONOR);
    sendMail(world, world.user(other), honorMail, &user);
    count(world, user, Deed::honorSent);
    return {.OtherUser_PK = other, .NextTime = useFavour(world, user, other, Favour::sendHonor)};
}

C2G_FRIEND_HONOR_TYPE2_ACK honorBoth(World& world, User& user, const C2G_FRIEND_HONOR_TYPE2_REQ& request) {
    const auto sent = honor(world, user, {request.OtherUserPK});
    return {.OtherUser_PK = sent.OtherUser_PK,
            .NextTime = sent.NextTime,
            .ChangeMyHonor = grant(world, user, {Goods::honor, honorOfSender}).total};
}

// Finds all players with this whole name, ignoring case.
C2G_FRIEND_SEARCH_ACK search(World& world, User&, const C2G_FRIEND_SEARCH_REQ& request) {
    const auto wanted = request.Search_Nickname.value_or("");
    C2G_FRIEND_SEARCH_ACK answer;
    for (auto& [pk, other] : world.users())
        if (const auto name = other.own().nickname.value_or("");
            name.size() == wanted.size() && containsIgnoringCase(name, wanted))
            answer.RecommendFriend.push_back(recommendation(world, other));
    require(!answer.RecommendFriend.empty(), ERR_FRIEND_SEARCH_FAIL);
    return answer;
}

C2G_FRIEND_SEARCH_RECOMMEND_ACK suggest(World& world, User& user, const C2G_FRIEND_SEARCH_RECOMMEND_REQ&) {
    auto near = possibleFriends(world, user, 3 * suggestions);
    world.dice.keepRandom(near, suggestions);
    return {.RecommendFriendList = near};
}

C2G_FRIEND_SEARCH_DETAIL_ACK details(World& world, User&, const C2G_FRIEND_SEARCH_DETAIL_REQ& request) {
    return publicBelongings<C2G_FRIEND_SEARCH_DETAIL_ACK>(world, request.Search_User_PK);
}

const Handler handlers[] = {ask, accept, decline, unfriend, honor, honorBoth, search, suggest, details};

// Bots answer a friend request after five seconds. Four of five accept, and all return the honour that they get.
void answerRequest(World& world, User& user, Key asker, bool accepts) {
    user.own().last_access_time = world.now;
    const auto* other = world.findUser(asker);
    if (accepts && other && hasRoom(user) && hasRoom(*other))
        accept(world, user, {asker});
    else
        decline(world, user, {asker});
}

void returnHonor(World& world, User& user, Key mail) {
    user.own().last_access_time = world.now;
    std::erase_if(user.data.MailBoxDataList, [&](auto& held) { return held.mailbox_pk == mail; });
    const auto sender = user.senders[mail];
    if (friendEntry(user, sender) && availableFrom(world, user, sender, Favour::sendHonor) <= world.now)
        honor(world, user, {sender});
}

const EachSecond letBotsAnswer{[](World& world) {
    for (int place = 0; auto& bot : bots()) {
        const bool accepts = ++place % 5;
        const auto* user = world.findUser(bot.pk);
        if (!user) continue;
        if (auto& requests = user->data.RequestFriendList;
            !requests.empty() && requests[0].requesttime + std::chrono::seconds(5) <= world.now)
            world.transact(
                [&, asker = requests[0].requestuser_pk] { answerRequest(world, world.user(bot.pk), asker, accepts); });
        if (const auto* mail = find(user->data.MailBoxDataList, &SMailBox::rewardcode, honorMail))
            world.transact([&, pk = mail->mailbox_pk] { returnHonor(world, world.user(bot.pk), pk); });
    }
}};
}

DateTime availableFrom(const World& world, const User& user, Key other, Favour favour) {
    const auto& used = favourTimes[static_cast<int>(favour)].read(world, user);
    const auto found = used.find(other);
    return found == used.end() ? DateTime() : found->second;
}

DateTime useFavour(World& world, User& user, Key other, Favour favour) {
    return favourTimes[static_cast<int>(favour)].edit(world, user)[other] = nextMidnight(world.now);
}

}
