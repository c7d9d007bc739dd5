#pragma once
#include <algorithm>
#include <map>

#include "devserver/database.h"
#include "protocol/records.h"

// Both are saved by the places of their members: new ones go last.
namespace Server {

struct Account {
    Key pk = 0;
    std::string id;  // all that a login needs: never for a log
    std::int8_t accessType = 0;
    std::string linkedId;  // of another service that logs in too
    bool hasEmail = false;
    Key user_pk = 0;  // 0: no nickname was chosen yet
};

// What all features share of a player. What only one needs is a PerUser of its own: see saved.h.
struct User {
    C2G_USER_DATA_ACK data;  // what the game loads at a login, as far as it is kept: dataOf() fills in the rest
    C2G_CLIENT_OPEN_FLAGS flags;
    DateTime day;                // the last that has begun for the user
    std::map<Key, Key> senders;  // of the mails that other users sent
    std::int32_t gallons = 0;
    std::int32_t invited = 0;  // players who have entered their code

    Key pk() const { return data.UserData.user_pk; }
    SUserData& own() { return data.UserData; }
    const SUserData& own() const { return data.UserData; }
};

// The entry of a list whose member has this value, or null: find(user.data.ItemDataList, &SItemData::item_pk, key)
template <class List, class Member, class Value>
auto* find(List& list, Member member, const Value& value) {
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

}
