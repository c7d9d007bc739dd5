#pragma once
#include <algorithm>
#include <string_view>

#include "codec.h"
#include "records.h"

// Requests that are sent again after a reconnect: the entry to a battle, which was paid for, and the battle's result.
// All other requests are given up after 24 seconds without a response.
struct ResentRequest {
    PACKET request;
    enum Kind { entry, result } kind;
    // Whether a result's body says that nothing was won. Such a result may get lost, and isn't waited for.
    bool (*nothingWon)(std::string_view body) = nullptr;
};

// The high byte of a packet id, which all requests of one game mode share.
constexpr int familyOf(PACKET id) { return static_cast<int>(id) >> 8; }

// Whether a field of an encoded request has the given value.
template <auto field, auto value>
bool fieldEquals(std::string_view body) {
    return
        [body]<class Request, class Field>(Field Request::*) { return decode<Request>(body).*field == value; }(field);
}

inline constexpr ResentRequest resentRequests[] = {
    {PACKET::C2G_DUNGEON_ENTER_REQ, ResentRequest::entry},
    {PACKET::C2G_ANCIENTTEMPLE_ENTER_REQ, ResentRequest::entry},
    {PACKET::C2G_DESINTY_TOWER_ENTER_REQ, ResentRequest::entry},
    {PACKET::C2G_BURNINGCRUSADE_ENTER_REQ, ResentRequest::entry},
    {PACKET::C2G_ARENA_BATTLESTART_REQ, ResentRequest::entry},
    {PACKET::C2G_SIEGE_STARTBATTLE_REQ, ResentRequest::entry},
    {PACKET::C2G_RAID_BATTLESTART_REQ, ResentRequest::entry},
    {PACKET::C2G_GUILD_BATTLE_START_REQ, ResentRequest::entry},
    {PACKET::C2G_REWARD_DUNGEON_CLEAR_REQ, ResentRequest::result,
     fieldEquals<&C2G_REWARD_DUNGEON_CLEAR_REQ::Result, 2>},
    {PACKET::C2G_ANCIENTTEMPLE_REWARD_REQ, ResentRequest::result,
     fieldEquals<&C2G_ANCIENTTEMPLE_REWARD_REQ::Result, 2>},
    {PACKET::C2G_DESTINYTOWER_CLEAR_REQ, ResentRequest::result, fieldEquals<&C2G_DESTINYTOWER_CLEAR_REQ::win, false>},
    {PACKET::C2G_BURNINGCRUSADE_REWARD_REQ, ResentRequest::result},  // defeats too: they report the hit points left
    {PACKET::C2G_ARENA_BATTLEEND_REQ, ResentRequest::result, fieldEquals<&C2G_ARENA_BATTLEEND_REQ::RunAway, 1>},
    {PACKET::C2G_SIEGE_ENDBATTLE_REQ, ResentRequest::result, fieldEquals<&C2G_SIEGE_ENDBATTLE_REQ::RunAway, 1>},
    {PACKET::C2G_RAID_BATTLEEND_REQ, ResentRequest::result},
    {PACKET::C2G_GUILD_BATTLE_OCCUPY_REQ, ResentRequest::result},  // defeats too: they report the hit points left
};

// Returns null if the request is not sent again.
constexpr const ResentRequest* findResentRequest(PACKET request) {
    const auto* found = std::ranges::find(resentRequests, request, &ResentRequest::request);
    return found == std::end(resentRequests) ? nullptr : found;
}
