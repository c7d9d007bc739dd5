// When the content changes, a soldier or an item can lose its row in the tables. It is then put aside, and comes back
// when the row does. So all other code can rely on a row for everything that a player has.
#include <fmt/format.h>

#include <set>

#include "devserver/hooks.h"
#include "devserver/saved.h"
#include "engine/log.h"

namespace Server {
namespace {
struct PutAside {
    std::vector<SSoldierData> soldiers;
    std::vector<SItemData> items;
    std::vector<SMaterialItemData> stacks;
};
const PerUser<PutAside> putAside{"put aside"};

bool isKnown(const SSoldierData& soldier) { return tables().GetMercenaryData(soldier.soldier_code); }
bool isKnown(const auto& item) { return tables().GetItemData(item.item_code); }

template <class Entry>
bool isSorted(const std::vector<Entry>& held, const std::vector<Entry>& aside) {
    const auto known = [](auto& one) { return isKnown(one); };
    return std::ranges::all_of(held, known) && std::ranges::none_of(aside, known);
}

template <class Entry>
void sort(std::vector<Entry>& held, std::vector<Entry>& aside) {
    const auto all = {std::exchange(held, {}), std::exchange(aside, {})};
    for (auto& list : all)
        for (auto& one : list) (isKnown(one) ? held : aside).push_back(one);
}

// The items of a soldier that was put aside go into the bag. So does an item that comes back if its soldier now wears
// another one in its place. If the leader was put aside, the first soldier becomes the leader.
void sort(World& world, User& user) {
    auto& data = user.data;
    auto& aside = putAside.edit(world, user);
    sort(data.SoldierDataList, aside.soldiers);
    sort(data.ItemDataList, aside.items);
    sort(data.MaterialItemDataList, aside.stacks);

    const auto isHere = [&](Key pk) { return find(data.SoldierDataList, &SSoldierData::soldier_pk, pk) != nullptr; };
    std::set<std::pair<Key, int>> worn;
    for (auto& item : data.ItemDataList)
        if (!isHere(item.equiped_soldier) || !worn.emplace(item.equiped_soldier, item.equiped_type).second)
            item.equiped_soldier = item.equiped_type = 0;
    std::erase_if(data.ArenaDefenceData_Soldier, [&](auto& one) { return !isHere(one.PK); });
    if (auto& leader = user.own().leadersoldier_pk; !isHere(leader) && !data.SoldierDataList.empty())
        leader = data.SoldierDataList.front().soldier_pk;
}

const Started sortAllUsers{[](World& world) {
    std::set<std::int32_t> gone;
    for (auto& [pk, user] : world.users()) {
        const auto& data = user.data;
        const auto& was = putAside.read(world, user);
        if (isSorted(data.SoldierDataList, was.soldiers) && isSorted(data.ItemDataList, was.items) &&
            isSorted(data.MaterialItemDataList, was.stacks))
            continue;
        sort(world, world.user(pk));
        const auto& aside = putAside.read(world, user);
        for (auto& soldier : aside.soldiers) gone.insert(soldier.soldier_code);
        for (auto& item : aside.items) gone.insert(item.item_code);
        for (auto& stack : aside.stacks) gone.insert(stack.item_code);
    }
    if (!gone.empty())
        Log::warning("no table has {} any more: put aside for those who own them", fmt::join(gone, ", "));
}};
}
}
