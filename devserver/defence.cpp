#include "devserver/defence.h"

#include <set>

#include "data/limits.h"
#include "data/soldier_growth.h"
#include "devserver/bots.h"
#include "devserver/goods.h"
#include "devserver/rules.h"

namespace Server {
namespace {
std::string nameOf(const SSoldierData& soldier) { return std::string(soldierKind(soldier.soldier_code).MemEName); }

Defence_SoldierItemData outfitOf(const User& user, Key soldier) {
    Defence_SoldierItemData worn{.User_PK = user.pk(), .SPK = soldier};
    for (auto& item : wornBy(user, soldier)) {
        worn.Item_PK.push_back(item.item_pk);
        worn.Item_Code.push_back(item.item_code);
        worn.Item_Equiped_Type.push_back(item.equiped_type);
        worn.Item_Mainoption.push_back(item.mainoption);
        worn.Item_Mainvalue.push_back(item.mainvalue);
        worn.Item_Suboption1.push_back(item.suboption1);
        worn.Item_Suboption1value.push_back(item.suboption1value);
        worn.Item_Suboption2.push_back(item.suboption2);
        worn.Item_Suboption2value.push_back(item.suboption2value);
        worn.Item_Enchant.push_back(item.enchant);
    }
    return worn;
}

// Places for five soldiers, in formations that fill two lines of the board each. firstTeam() gives different formations
// to different bots, whose keys are a thousand apart.
constexpr std::int8_t formations[][Limits::team] = {{4, 0, 2, 6, 8}, {4, 1, 3, 5, 7}, {1, 0, 2, 4, 7}, {4, 1, 6, 7, 8}};

Team pickTeam(const std::vector<SSoldierData>& soldiers, const std::int8_t (&places)[Limits::team] = formations[0]) {
    Team team;
    std::set<std::string> names;
    for (auto& soldier : soldiers)
        if (team.size() < Limits::team && names.insert(nameOf(soldier)).second)
            team.push_back({.PK = soldier.soldier_pk, .Place = places[team.size()]});
    return team;
}
}

Team checkedTeam(const User& user, const std::vector<Key>& soldiers, const std::vector<std::int8_t>& places,
                 ERR_CODE error) {
    require(!soldiers.empty() && soldiers.size() <= Limits::team && soldiers.size() == places.size(), error);
    Team team;
    std::set<std::string> names;
    for (std::size_t i = 0; i < soldiers.size(); ++i) {
        const auto& soldier = require(find(user.data.SoldierDataList, &SSoldierData::soldier_pk, soldiers[i]), error);
        require(names.insert(nameOf(soldier)).second, error);
        require(places[i] >= 0 && places[i] < 9 && !find(team, &Defence_SoldierData::Place, places[i]), error);
        team.push_back({.PK = soldiers[i], .Place = places[i]});
    }
    return team;
}

Team firstTeam(const User& user) {
    return pickTeam(user.data.SoldierDataList, formations[isBot(user) ? user.pk() / 1000 % std::size(formations) : 0]);
}

Team bestTeam(const User& user) {
    auto soldiers = user.data.SoldierDataList;
    const auto isFodder = [](auto& one) { return Growth::isFodder(soldierKind(one.soldier_code)); };
    if (!std::ranges::all_of(soldiers, isFodder)) std::erase_if(soldiers, isFodder);
    std::ranges::stable_sort(soldiers, std::greater(), [](auto& one) {
        return std::tuple(soldierKind(one.soldier_code).MemRank, one.level, one.enchant);
    });
    return pickTeam(soldiers);
}

Team arenaTeam(const User& user) { return isBot(user) ? firstTeam(user) : user.data.ArenaDefenceData_Soldier; }

Defence defenceOf(const User& user, const Team& team) {
    Defence defence;
    for (auto& one : team)
        if (const auto* soldier = find(user.data.SoldierDataList, &SSoldierData::soldier_pk, one.PK)) {
            defence.soldiers.push_back(
                {user.pk(), one.PK, soldier->soldier_code, soldier->level, soldier->enchant, one.Place});
            defence.items.push_back(outfitOf(user, one.PK));
        }
    return defence;
}

std::int8_t boardLevel(const User& user, int board) {
    const auto& own = user.own();
    return board == 0 ? own.boardlevel_atk : board == 1 ? own.boardlevel_def : own.boardlevel_ave;
}

}
