#include "features/guild_battle/requests.h"

#include "features/guild_battle/guild_battle_manager.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"

void SendGuildBattleInfo() { server().Ask(C2G_GUILD_BATTLE_INFO_REQ{.Check = 1}); }
void SendGuildBattleRank() { server().Ask(C2G_GUILD_BATTLE_RANK_REQ{.Check = 1}); }
void SendGuildBattleOccupyInfo() { server().Ask(C2G_GUILD_BATTLE_OCCUPY_INFO_REQ{.Check = 1}); }

void SendGuildBattlePccupyDetailInfo(int zone) {
    server().Ask(C2G_GUILD_BATTLE_OCCUPY_DETAIL_INFO_REQ{.OccupyPoint = zone + 1, .Check = 1});
    guildBattle().MemMapIdx = zone;
}

void SendGuildBattleOccupy(int zone, Occupy type, std::vector<std::int32_t> hp) {
    guildBattle().zoneWasFree = type == Occupy::take;
    server().Ask(C2G_GUILD_BATTLE_OCCUPY_REQ{
        .OccupyPoint = zone + 1, .OccupyType = static_cast<std::int32_t>(type), .Hp = std::move(hp), .Check = 1});
}

void SendGuildBattleStart(int zone) { server().Ask(C2G_GUILD_BATTLE_START_REQ{.Point = zone + 1, .Check = 1}); }

void SendGuildBattleDefFormationSave() {
    using Common::eFormationSlot::GuildBattlePlan;
    const auto team = ownSoldiers(roster().GetFormation(GuildBattlePlan));
    server().Ask(C2G_GUILD_BATTLE_DEFENCE_SETTING_REQ{
        .BoardType = static_cast<std::int8_t>(roster().GetFormationTap(GuildBattlePlan)),
        .Soldier_PKList = team.keys,
        .Soldier_PlaceList = team.places,
        .Hp_List = std::vector<std::int32_t>(team.keys.size(), 1)});  // not the hit points; the server ignores it
}
