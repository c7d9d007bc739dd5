#pragma once
#include <algorithm>
#include <string_view>

#include "codec.h"
#include "records.h"

// After a reconnect the game sends again what a battle still waits for, and nothing else: the entry that was paid, and
// what was won. All other requests are given up after 24 seconds.
struct SentAgain {
    PACKET request;
    enum Kind { entry, result } kind;
    // Then its loss costs nothing, and nobody waits for the answer.
    bool (*nothingWon)(std::string_view body) = nullptr;
};

// Requests of one way of fighting share the high byte of their ids.
constexpr int familyOf(PACKET id) { return static_cast<int>(id) >> 8; }

// Whether a request's field has a value.
template <auto field, auto value>
bool says(std::string_view body) {
    return
        [body]<class Request, class Field>(Field Request::*) { return decode<Request>(body).*field == value; }(field);
}

inline constexpr SentAgain requestsSentAgain[] = {
    {PACKET::C2G_DUNGEON_ENTER_REQ, SentAgain::entry},
    {PACKET::C2G_ANCIENTTEMPLE_ENTER_REQ, SentAgain::entry},
    {PACKET::C2G_DESINTY_TOWER_ENTER_REQ, SentAgain::entry},
    {PACKET::C2G_BURNINGCRUSADE_ENTER_REQ, SentAgain::entry},
    {PACKET::C2G_ARENA_BATTLESTART_REQ, SentAgain::entry},
    {PACKET::C2G_SIEGE_STARTBATTLE_REQ, SentAgain::entry},
    {PACKET::C2G_RAID_BATTLESTART_REQ, SentAgain::entry},
    {PACKET::C2G_GUILD_BATTLE_START_REQ, SentAgain::entry},
    {PACKET::C2G_REWARD_DUNGEON_CLEAR_REQ, SentAgain::result, says<&C2G_REWARD_DUNGEON_CLEAR_REQ::Result, 2>},
    {PACKET::C2G_ANCIENTTEMPLE_REWARD_REQ, SentAgain::result, says<&C2G_ANCIENTTEMPLE_REWARD_REQ::Result, 2>},
    {PACKET::C2G_DESTINYTOWER_CLEAR_REQ, SentAgain::result, says<&C2G_DESTINYTOWER_CLEAR_REQ::win, false>},
    {PACKET::C2G_BURNINGCRUSADE_REWARD_REQ, SentAgain::result},  // a defeat too: it tells the wounds
    {PACKET::C2G_ARENA_BATTLEEND_REQ, SentAgain::result, says<&C2G_ARENA_BATTLEEND_REQ::RunAway, 1>},
    {PACKET::C2G_SIEGE_ENDBATTLE_REQ, SentAgain::result, says<&C2G_SIEGE_ENDBATTLE_REQ::RunAway, 1>},
    {PACKET::C2G_RAID_BATTLEEND_REQ, SentAgain::result},
    {PACKET::C2G_GUILD_BATTLE_OCCUPY_REQ, SentAgain::result},  // a defeat too: it tells the wounds
};

// Null: it is given up.
constexpr const SentAgain* sentAgain(PACKET request) {
    const auto* found = std::ranges::find(requestsSentAgain, request, &SentAgain::request);
    return found == std::end(requestsSentAgain) ? nullptr : found;
}
