#include "app/define.h"
#include "battle/engine/battle_manager.h"
#include "net/server_manager.h"
#include "protocol/records.h"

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
    C2G_CLIENT_PLAY_INFO_REQ report{
        .Type = static_cast<std::uint8_t>(type), .Value = dungeon, .Kill = static_cast<std::uint8_t>(kills)};
    const std::array damages{&report.CharDamage1, &report.CharDamage2, &report.CharDamage3, &report.CharDamage4,
                             &report.CharDamage5};
    const std::array blows{&report.CharAttack1, &report.CharAttack2, &report.CharAttack3, &report.CharAttack4,
                           &report.CharAttack5};
    std::size_t ally = 0;
    for (auto* one : battle().MemCharData) {
        if (one->MemPkID == Define::FRIEND || !one->soldier()) continue;
        const auto& status = one->MemChrStatus;
        const auto damage = static_cast<std::int32_t>(status.MemMaxDamage);
        if (one->team() == Common::Enemy) {
            report.CharAHp.push_back(static_cast<std::int32_t>(status.MemMaxHp));
            report.CharAAtk.push_back(status.MemMaxDamCnt);
            report.CharADamage.push_back(damage);
        } else if (ally < damages.size()) {
            *damages[ally] = damage;
            *blows[ally++] = status.MemMaxDamCnt;
        }
    }
    Send(report);
}

void ServerManager::SendStarReward(int code) { Ask(C2G_STAR_REWARD_REQ{.Code = code}); }
