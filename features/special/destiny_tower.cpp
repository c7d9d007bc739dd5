// The player's progress in the destiny tower, and the rewards of its floors.
#include "app/scene_loading_manager.h"
#include "battle/engine/frame_battle.h"
#include "features/dungeon/battle_gains.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"

int CPlayerManager::GetLastDestinyTowerFloor() const {
    int highest = 0;
    for (auto& cleared : MemPlayerData.MemDestinyTowerList) highest = std::max(highest, GetFloor(cleared.mapid));
    return highest;
}

int CPlayerManager::GetCenterFloor(int lastfloor) const {
    const int highest = GetLastDestinyTowerFloor();
    return highest < lastfloor ? highest + 1 : highest == lastfloor ? highest : 0;
}

bool CPlayerManager::CheckTowerDungeonID(std::uint32_t id) const {
    return std::ranges::any_of(MemPlayerData.MemDestinyTowerList, [&](auto& cleared) { return cleared.mapid == id; });
}

namespace {
// Credits the reward to the player, and passes it to the result screen.
void creditReward(const C2G_DESTINYTOWER_CLEAR_ACK& ack) {
    auto& manager = CPlayerManager::GetInst();
    auto before = IFrameBattle::holdingsBefore(Common::eSceneID::Frame_Battle);
    const auto setResult = [&](std::uint32_t code, std::int64_t value) {
        dungeons().SetRewardSoldierCode(code, ack.Type, static_cast<int>(value), ack.UserLevel,
                                        static_cast<float>(ack.UserExp));
    };
    const std::int64_t total = ack.Value;  // new total of a currency; the screen shows the difference
    switch (ack.Type) {
        case 1:
        case 11:
            if (ack.SoldierData.soldier_pk < 1) break;
            roster().InputData(ack.SoldierData.soldier_pk, ack.SoldierData.soldier_code, false, 1, true, 0);
            setResult(ack.SoldierData.soldier_code, 0);
            break;
        case 2:
        case 13:
            if (ack.ItemData.item_pk < 1) break;
            ownItems().AddNewItem(ack.ItemData, true);
            setResult(ack.ItemData.item_code, 0);
            break;
        case 3: {
            if (ack.MaterialItem.item_pk < 1) break;
            ownItems().AddNewStoneItem(ack.MaterialItem);
            setResult(ack.MaterialItem.item_code, ack.MaterialItem.itemcount - before.stones[ack.MaterialItem.item_pk]);
            break;
        }
        case 4:
            setResult(0, total - before.gold);
            manager.PlayerGold(ack.Value);
            break;
        case 5:
            setResult(0, total - before.honor);
            manager.PlayerHonor(ack.Value);
            break;
        case 6:
            setResult(0, total - before.cash);
            manager.PlayerFreeCash(ack.Value);
            break;
        default: break;
    }
}
}

void CPlayerManager::SetDestinyTowerAck(const C2G_DESTINYTOWER_CLEAR_ACK& ack) {
    if (ack.DastinyTowerData.mapid >= 1) AddDestinyTower(ack.DastinyTowerData);
    creditReward(ack);
    CSceneLoadingManager::GetInst().CloseRunLoading();
    startBattleReward();
    updateFighters(ack.EnterSoldierList, Grown::levelAndEnchant);
    MemPlayerData.Level = ack.UserLevel;
    MemPlayerData.Exp = ack.UserExp;
}

// Not called by the game

std::optional<CDestinyTowerData> CPlayerManager::GetDestinyTowerInfo(int floor) const {
    std::optional<CDestinyTowerData> found;
    for (auto& cleared : MemPlayerData.MemDestinyTowerList)
        if (GetFloor(cleared.mapid) == floor) found = {floor, cleared.tower_pk};
    return found;
}
