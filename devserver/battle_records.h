#pragma once
#include "devserver/defence.h"
#include "devserver/ranking.h"

namespace Server {

// Adds the other player's data and team to the record of a fight, and appends it to `records`. The list keeps the last
// twenty, oldest first, as the game expects them.
template <class Record>
void addBattleRecord(std::vector<Record>& records, Record battle, const User& user, const Standing& other, Defence team,
                     DateTime now) {
    constexpr std::size_t maxRecords = 20;
    battle.user_pk = user.pk();
    battle.anotheruser_pk = other.user;
    battle.username = other.name;
    battle.battletime = now;
    battle.user_s_rank = other.rank;
    battle.AnotherUser_LeaderSoldier_Code = other.leaderCode;
    battle.AnotherUser_LeaderSoldier_Level = other.leaderLevel;
    battle.AnotherUser_LeaderSoldier_Enchant = other.leaderEnchant;
    battle.SoldierList = std::move(team.soldiers);
    battle.SoldierItemList = std::move(team.items);
    records.push_back(std::move(battle));
    if (records.size() > maxRecords) records.erase(records.begin());
}

}
