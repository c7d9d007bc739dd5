// Applies the server's responses to the cheats. All amounts are totals. Some open windows show a change only when they
// are opened again.
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/guild/guild_manager.h"
#include "features/quest/event_manager.h"
#include "features/siege/loading.h"
#include "features/siege/match_data.h"
#include "net/answer.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"

namespace {
auto& playerManager() { return CPlayerManager::GetInst(); }

const Answer<C2G_CHEAT_SOLDIER_ACK> soldier{[](const auto& ack) {
    const auto& record = ack.SoldierData;
    roster().ChangeSoldier(record.soldier_pk, CSoldierDataManager::ServerSoldierDataPasing(record, false));
}};

// The response contains either an item or a material. The other one has no key and is ignored.
const Answer<C2G_CHEAT_ITEM_ACK> item{[](const auto& ack) {
    ownItems().AddNewItem(ack.ItemData, true);
    ownItems().AddNewStoneItem(ack.MaterialItemData);
}};

// Places for soldiers and items arrive in a message of their own.
const Answer<C2G_CHEAT_MONEY_ACK> money{[](const auto& ack) {
    switch (ack.MoneyType) {
        case 1: player().Gold = ack.Money; break;
        case 2: player().Honor = ack.Money; break;
        case 3: playerManager().PlayerFreeCash(ack.Money); break;
        case 4: player().KeyValue = ack.Money; break;
        case 7: playerManager().PlayerBuyCash(ack.Money); break;
        case 8: playerManager().PlayerArenaPoint(ack.Money); break;
        case 9: playerManager().PlayerWarfareTrophy(ack.Money); break;
        case 10: playerManager().PlayerAurelLight(ack.Money); break;
    }
}};

const Answer<C2G_CHEAT_LEVEL_ACK> level{[](const auto& ack) {
    player().Level = ack.Level;
    player().Exp = ack.Exp;
}};
const Answer<C2G_CHEAT_VIP_LEVEL_ACK> vip{[](const auto& ack) {
    player().VipLevel = ack.Level;
    player().VipExp = ack.Exp;
    player().KeyMaxTime = ack.KeyMaxtime;
}};
const Answer<C2G_CHEAT_CARAT_ACCRUE_ACK> purchases{[](const auto& ack) { player().CashSavePoint = ack.AccrueCarat; }};
const Answer<C2G_CHEAT_SIEGEKEY_RESET_ACK> siegeKeys{[](const auto& ack) { playerManager().SetKeyData(ack.KeyData); }};
const Answer<C2G_CHEAT_ACHIEVEMENT_ACK> achievement{[](const auto&) {}};   // the count arrives in another message
const Answer<C2G_CHEAT_ARENAMATCH_RESET_ACK> attacks{[](const auto&) {}};  // the number is loaded in the arena
const Answer<C2G_CHEAT_DAILY_DUNGEON_ACK> openings{[](const auto&) {}};    // the openings arrive in another message

// Also removes the soldier from all formations: with a missing soldier, no battle could start.
void remove(std::int64_t soldier) {
    using Common::eFormationSlot;
    for (int slot = 0; slot < static_cast<int>(eFormationSlot::FormationMAX); ++slot)
        std::ranges::replace(roster().GetFormation(static_cast<eFormationSlot>(slot)), soldier, 0);
    roster().Delete(soldier);
}

const Answer<C2G_CHEAT_SOLDIER_DELETE_ACK> soldiersDeleted{[](const auto& ack) {
    std::vector<std::int64_t> deleted;
    for (auto& [key, one] : roster().MemSoldierData)
        if (!std::ranges::count(ack.SoldierList, key)) deleted.push_back(key);
    for (const auto key : deleted) remove(key);
    roster().SaveFormationData();
}};

// Stages

const Answer<C2G_CHEAT_DUNGEON_ACK> stage{[](const auto& ack) {
    DungeonDataMgr::storeClearedStage(ack.DungeonData);
    dungeons().ClearDungeonSetting();
}};

const Answer<C2G_CHEAT_HELLDUNGEON_RESET_ACK> hell{[](const auto& ack) {
    std::vector<std::int32_t> old;
    for (auto& [map, cleared] : player().MemClearDungoenData)
        if (const auto* row = tables().GetDungeonBaseData(map); row && row->Type == Common::eMapType::Hell)
            old.push_back(map);
    for (const auto map : old) player().MemClearDungoenData.erase(map);
    for (auto& entry : ack.ClearList)
        if (entry.dungeon_pk) DungeonDataMgr::storeClearedStage(entry);
}};

const Answer<C2G_CHEAT_PLAY_EVENT_ACK> event{[](const auto& ack) {
    events().MemEventType1.CostValue = ack.Piece.count;
    events().MemEventType1.ListCount = ack.Piece.buy_count;
    events().MemEventRoultte = {ack.Roulette.count, ack.Roulette.buy_count};
}};

// Arena, sieges and guilds

const Answer<C2G_CHEAT_ARENA_BATTLESTART_ACK> attack{[](const auto& ack) {
    arena().ArenaBattleStart(ack);
    CArenaDataManager::loadBattle();
}};

const Answer<C2G_CHEAT_SIEGE_BATTLESTART_ACK> siege{[](const auto& ack) {
    sieges().SelectMatchConverter(ack.MatchUser_Defence, ack.MatchUser_Soldier, ack.MatchUser_SoldierItem,
                                  ack.MatchUser_Rank);
    CFrameLoad_Warfare::begin();
}};

// The engine's number is also passed as its key. Any key other than 0 means that the player owns it.
const Answer<C2G_CHEAT_TOWNWEAPON_ACK> engine{[](const auto& ack) {
    CTownUnitManager::GetInst().SetUnitCheat(ack.UnitCode, ack.UnitType, ack.ChangeEnchant, ack.ChangeRank,
                                             ack.UnitCode);
}};

const Answer<C2G_CHEAT_GUILD_UPDATE_ACK> guildGrown{[](const auto& ack) {
    guild().MemGuildInfo.level = static_cast<std::int16_t>(ack.Level);
    guild().MemGuildInfo.exp = ack.Exp;
    playerManager().PlayerGallon(ack.Coin);
}};
}
