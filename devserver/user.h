#pragma once
#include <algorithm>
#include <map>

#include "devserver/database.h"
#include "protocol/records.h"

// Both structs are saved by the position of their members: add new ones at the end.
namespace Server {

struct Account {
    Key pk = 0;
    std::string id;              // enough to log in, so it must never be logged
    std::int8_t accessType = 0;  // 2: guest, 4: platform account
    std::string linkedId;        // address of a linked platform account, which can log in too
    bool hasEmail = false;
    Key user_pk = 0;  // 0: no nickname chosen yet, so there is no player
};

// The data of a player that several features need. Data of a single feature belongs in a PerUser: see saved.h.
struct User {
    // The data that the game loads at a login. Some of it isn't saved here, but filled in by dataOf().
    C2G_USER_DATA_ACK data;
    C2G_CLIENT_OPEN_FLAGS flags;
    DateTime day;                   // the last day for which the NewDay hooks have run
    std::map<Key, Key> senders;     // senders of mails from other users, by the mail's key
    std::int32_t gallons = 0;       // currency of the guild's market
    std::int32_t invitedCount = 0;  // number of players who have entered this user's invitation code

    Key pk() const { return data.UserData.user_pk; }
    SUserData& own() { return data.UserData; }
    const SUserData& own() const { return data.UserData; }
};

// Returns the first entry whose member has this value, or null: find(user.data.ItemDataList, &SItemData::item_pk, key)
template <class List, class Member, class Value>
auto* find(List& list, Member member, const Value& value) {
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

}
