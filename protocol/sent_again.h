#pragma once
#include "packet.h"

// After a reconnect the game sends again what a battle still waits for, and nothing else.
constexpr bool isEntrySentAgain(PACKET request) {
    return request == PACKET::C2G_DUNGEON_ENTER_REQ || request == PACKET::C2G_ANCIENTTEMPLE_ENTER_REQ ||
           request == PACKET::C2G_DESINTY_TOWER_ENTER_REQ || request == PACKET::C2G_BURNINGCRUSADE_ENTER_REQ ||
           request == PACKET::C2G_ARENA_BATTLESTART_REQ;
}
constexpr bool isResultSentAgain(PACKET request) {
    return request == PACKET::C2G_REWARD_DUNGEON_CLEAR_REQ || request == PACKET::C2G_ANCIENTTEMPLE_REWARD_REQ ||
           request == PACKET::C2G_DESTINYTOWER_CLEAR_REQ || request == PACKET::C2G_RAID_BATTLEEND_REQ ||
           request == PACKET::C2G_BURNINGCRUSADE_REWARD_REQ || request == PACKET::C2G_ARENA_BATTLEEND_REQ;
}
constexpr bool isSentAgain(PACKET request) { return isEntrySentAgain(request) || isResultSentAgain(request); }
