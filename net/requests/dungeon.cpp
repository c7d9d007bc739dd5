#include "engine/log.h"
#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void ServerManager::SendDungeonEnterReq(int dungeon, std::int64_t friendUser, const Keys& soldiers) {
    Ask(C2G_DUNGEON_ENTER_REQ{.DungeonID = dungeon, .FriendPK = friendUser, .Check = 1, .EnterSoldierPK = soldiers});
}

void ServerManager::DungeonClearReward(int dungeon, int star, int seconds, std::int64_t friendUser,
                                       const Keys& soldiers, bool win) {
    Send(C2G_REWARD_DUNGEON_CLEAR_REQ{.MapID = dungeon,
                                      .Star = static_cast<std::int8_t>(star),
                                      .ClearTimetick = static_cast<std::int16_t>(seconds),
                                      .FriendPK = friendUser,
                                      .EnterSoldierPKList = soldiers,
                                      .Result = static_cast<std::int8_t>(win ? 1 : 2)});
}

void ServerManager::SendWeekDunEnter(int dungeon) { Ask(C2G_ANCIENTTEMPLE_ENTER_REQ{.DungeonID = dungeon}); }

void ServerManager::SendClearWeekDun(int dungeon, int win, const Keys& soldiers, int seconds) {
    const C2G_ANCIENTTEMPLE_REWARD_REQ request{.DungeonID = dungeon,
                                               .EnterSoldierPK = soldiers,
                                               .ClearTimetick = static_cast<std::int16_t>(seconds),
                                               .Result = static_cast<std::int8_t>(win)};
    win == 1 ? Ask(request) : Send(request);
}

void ServerManager::SendDestinyTowerEnter(int dungeon) { Ask(C2G_DESINTY_TOWER_ENTER_REQ{.DungeonID = dungeon}); }

void ServerManager::SendClearDestinyTower(int win, const Keys& soldiers, int seconds) {
    const C2G_DESTINYTOWER_CLEAR_REQ request{
        .win = win > 0, .EnterSoldierPKList = soldiers, .ClearTimetick = static_cast<std::int16_t>(seconds)};
    win == 1 ? Ask(request) : Send(request);
}

// For the server's statistics; it has no answer.
void ServerManager::SendDunPlayInfo(int type, int dungeon, int kills) {
    notBuiltYet("the fighters' figures in the report of a battle");
    Send(C2G_CLIENT_PLAY_INFO_REQ{
        .Type = static_cast<std::uint8_t>(type), .Value = dungeon, .Kill = static_cast<std::uint8_t>(kills)});
}

void ServerManager::SendStarReward(int code) { Ask(C2G_STAR_REWARD_REQ{.Code = code}); }

void ServerManager::HellDungeonCountInit() { sayNotBuiltYet("dungeons"); }
void ServerManager::SendWeekDunOpenEnter(int) { sayNotBuiltYet("dungeons"); }
void ServerManager::SendEventDunReward(int) { sayNotBuiltYet("dungeons"); }
