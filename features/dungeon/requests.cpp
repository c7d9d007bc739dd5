#include "features/dungeon/requests.h"

#include "app/define.h"
#include "battle/engine/battle_manager.h"
#include "net/server_manager.h"
#include "protocol/records.h"

void SendDungeonEnterReq(int dungeon, std::int64_t friendUser, const std::vector<std::int64_t>& soldiers) {
    server().Ask(
        C2G_DUNGEON_ENTER_REQ{.DungeonID = dungeon, .FriendPK = friendUser, .Check = 1, .EnterSoldierPK = soldiers});
}

void DungeonClearReward(int dungeon, int star, int seconds, std::int64_t friendUser,
                        const std::vector<std::int64_t>& soldiers, bool win) {
    server().Send(C2G_REWARD_DUNGEON_CLEAR_REQ{.MapID = dungeon,
                                               .Star = static_cast<std::int8_t>(star),
                                               .ClearTimetick = static_cast<std::int16_t>(seconds),
                                               .FriendPK = friendUser,
                                               .EnterSoldierPKList = soldiers,
                                               .Result = static_cast<std::int8_t>(win ? 1 : 2)});
}

// For the server's statistics; there is no response.
void SendDunPlayInfo(int type, int dungeon, int kills) {
    C2G_CLIENT_PLAY_INFO_REQ report{
        .Type = static_cast<std::uint8_t>(type), .Value = dungeon, .Kill = static_cast<std::uint8_t>(kills)};
    const std::array damages{&report.CharDamage1, &report.CharDamage2, &report.CharDamage3, &report.CharDamage4,
                             &report.CharDamage5};
    const std::array attacks{&report.CharAttack1, &report.CharAttack2, &report.CharAttack3, &report.CharAttack4,
                             &report.CharAttack5};
    std::size_t ally = 0;
    for (auto* one : battle().MemCharData) {
        if (one->MemPkID == Define::FRIEND || !one->isSoldier()) continue;
        const auto& status = one->MemChrStatus;
        const auto damage = static_cast<std::int32_t>(status.MemMaxDamage);
        if (one->team() == Common::Enemy) {
            report.CharAHp.push_back(static_cast<std::int32_t>(status.MemMaxHp));
            report.CharAAtk.push_back(status.MemMaxDamCnt);
            report.CharADamage.push_back(damage);
        } else if (ally < damages.size()) {
            *damages[ally] = damage;
            *attacks[ally++] = status.MemMaxDamCnt;
        }
    }
    server().Send(report);
}

void SendStarReward(int code) { server().Ask(C2G_STAR_REWARD_REQ{.Code = code}); }
