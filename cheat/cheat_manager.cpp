#include "cheat/cheat_manager.h"

#include <limits>

#include "data/tables.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/siege/requests.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"
#include "protocol/records.h"

using Common::eFormationSlot;

namespace {
// Limits a number to the 8 bits that the message has for it. The server refuses numbers near these limits anyway.
std::int8_t toInt8(int value) {
    using Limits = std::numeric_limits<std::int8_t>;
    return static_cast<std::int8_t>(std::clamp<int>(value, Limits::min(), Limits::max()));
}

template <class Request>
void sendRepeatedly(const Request& request, int times) {
    for (times = std::min(times, CCheatManager::maxRequests); times > 0; --times) server().Send(request);
}

CCheatManager::Option bestOption(std::uint32_t choices) {
    const auto all = tables().GetItemOptionDictionary(choices);
    return all.empty() ? CCheatManager::Option{}
                       : CCheatManager::Option{static_cast<int>(all.back()->Option), all.back()->MaxValue};
}
}

void CCheatManager::SendUserLv(int level) { server().Send(C2G_CHEAT_LEVEL_REQ{level}); }
void CCheatManager::SendUserVIPLv(int level) { server().Send(C2G_CHEAT_VIP_LEVEL_REQ{toInt8(level)}); }

void CCheatManager::SendSoldier(int code, int level, int enchant, int count) {
    sendRepeatedly(C2G_CHEAT_SOLDIER_REQ{code, level, toInt8(enchant)}, count);
}

// Each skill book needs a request of its own. Stones come as one stack, whose count has 16 bits.
void CCheatManager::SendSkill(int code, int count) {
    const auto* kind = tables().GetItemData(code);
    if (!kind || kind->IsEquip()) return;
    if (kind->IsSkillBook())
        sendRepeatedly(C2G_CHEAT_ITEM_REQ{.ItemCode = code, .ItemCount = 1, .ItemType = 1, .Check = 1}, count);
    else
        server().Send(C2G_CHEAT_ITEM_REQ{.ItemCode = code, .ItemCount = static_cast<std::int16_t>(count), .Check = 1});
}

void CCheatManager::SendItem(int code, int enchant, int count, Options options) {
    const auto* kind = tables().GetItemData(code);
    if (!kind || !kind->IsEquip()) return;
    if (std::ranges::all_of(options, [](auto& option) { return option.value == 0; }))
        options = {bestOption(kind->StatValue1), bestOption(kind->StatValue2), bestOption(kind->StatValue3)};
    sendRepeatedly(C2G_CHEAT_ITEM_REQ{.ItemCode = code,
                                      .ItemEnchant = enchant,
                                      .ItemMainOption = options[0].stat,
                                      .ItemMainValue = options[0].value,
                                      .ItemSub1Option = options[1].stat,
                                      .ItemSub1Value = options[1].value,
                                      .ItemSub2Option = options[2].stat,
                                      .ItemSub2Value = options[2].value,
                                      .ItemCount = 1,
                                      .ItemType = 1,
                                      .Check = 1},
                   count);
}

void CCheatManager::SendGoods(Goods goods, int amount) {
    server().Send(C2G_CHEAT_MONEY_REQ{.MoneyType = goods, .Money = amount, .Check = 1});
}
void CCheatManager::SendCaratAccrue_Cheat(int crystals) { server().Send(C2G_CHEAT_CARAT_ACCRUE_REQ{crystals}); }
void CCheatManager::SendCheatSiegeKey10() { server().Send(C2G_CHEAT_SIEGEKEY_RESET_REQ{.Check = 1}); }
void CCheatManager::SendCharDelButton() { server().Send(C2G_CHEAT_SOLDIER_DELETE_REQ{.Check = 1}); }
void CCheatManager::SendAchievement(int code) { server().Send(C2G_CHEAT_ACHIEVEMENT_REQ{code}); }

void CCheatManager::SendNextDungeon() {
    const auto next = DungeonDataMgr::NextStage(dungeons().LastDungeon);
    server().Send(C2G_CHEAT_DUNGEON_REQ{static_cast<std::int32_t>(next)});
}

void CCheatManager::SendALLDungeon() {
    for (std::uint32_t last = dungeons().LastDungeon, next; (next = DungeonDataMgr::NextStage(last)) > last;
         last = next)
        server().Send(C2G_CHEAT_DUNGEON_REQ{static_cast<std::int32_t>(next)});
}

void CCheatManager::SendEvent(Event what, int value) { server().Send(C2G_CHEAT_PLAY_EVENT_REQ{what, value}); }

void CCheatManager::ArenaReset() { server().Send(C2G_CHEAT_ARENAMATCH_RESET_REQ{.Check = 1}); }

void CCheatManager::ArenaTargetRank(int place) {
    const auto own = ownSoldiers(roster().GetFormation(eFormationSlot::ArenaAtt));
    server().Ask(
        C2G_CHEAT_ARENA_BATTLESTART_REQ{.MatchPK = place, .Soldier_PKList = own.keys, .Soldier_PlaceList = own.places});
}

// Does nothing without soldiers in the formation, or without engines for attack or for defence.
void CCheatManager::WarfareTargetID(const std::string& nickname) {
    const auto own = ownSoldiers(roster().GetFormation(eFormationSlot::TownAtt));
    const auto attack = placedEngines(SiegeRules::Side::Siege), defence = placedEngines(SiegeRules::Side::Garrison);
    if (own.keys.empty() || attack.numbers.empty() || defence.numbers.empty()) return;
    const auto board = roster().GetFormationTap(eFormationSlot::TownAtt);
    server().Ask(C2G_CHEAT_SIEGE_BATTLESTART_REQ{.Nickname = nickname,
                                                 .BoardType = static_cast<std::int8_t>(board),
                                                 .Soldier_PK_List = own.keys,
                                                 .Soldier_Place_List = own.places,
                                                 .DefWeapon_CodeList = defence.numbers,
                                                 .DefWeapon_PlaceList = defence.places,
                                                 .AtkWeapon_CodeList = attack.numbers,
                                                 .AtkWeapon_PlaceList = attack.places});
}

void CCheatManager::WarfareWeaponAdd(int number, int type, int enchant, int rank) {
    server().Send(C2G_CHEAT_TOWNWEAPON_REQ{toInt8(number), toInt8(type), toInt8(enchant), toInt8(rank), 1});
}

void CCheatManager::SendCheatGUILD_UPDATE(Guild what, int value) {
    server().Send(C2G_CHEAT_GUILD_UPDATE_REQ{.Type = what, .Value = value});
}

// Not called by the game

void CCheatManager::HellDunReset() { server().Send(C2G_CHEAT_HELLDUNGEON_RESET_REQ{.Check = 1}); }
void CCheatManager::DailyDun(WeeklyDungeons what) { server().Send(C2G_CHEAT_DAILY_DUNGEON_REQ{what}); }
