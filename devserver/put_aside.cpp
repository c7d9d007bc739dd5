// When the content changes, a soldier or an item can lose its row in the tables. It is then put aside, and returned to
// the player when the row is back. So all other code can rely on a row for everything that a player has.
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

// Returns whether all entries with a row are in `held`, and all others in `aside`.
template <class Entry>
bool areSeparated(const std::vector<Entry>& held, const std::vector<Entry>& aside) {
    const auto known = [](auto& one) { return isKnown(one); };
    return std::ranges::all_of(held, known) && std::ranges::none_of(aside, known);
}

template <class Entry>
void separate(std::vector<Entry>& held, std::vector<Entry>& aside) {
    const auto all = {std::exchange(held, {}), std::exchange(aside, {})};
    for (auto& list : all)
        for (auto& one : list) (isKnown(one) ? held : aside).push_back(one);
}

// The items of a soldier that was put aside go into the bag. So does an item that comes back if its soldier now wears
// another one in its place. If the leader was put aside, the first soldier becomes the leader.
void separateBelongings(World& world, User& user) {
    auto& data = user.data;
    auto& aside = putAside.edit(world, user);
    separate(data.SoldierDataList, aside.soldiers);
    separate(data.ItemDataList, aside.items);
    separate(data.MaterialItemDataList, aside.stacks);

    const auto isHere = [&](Key pk) { return find(data.SoldierDataList, &SSoldierData::soldier_pk, pk) != nullptr; };
    std::set<std::pair<Key, int>> worn;
    for (auto& item : data.ItemDataList)
        if (!isHere(item.equiped_soldier) || !worn.emplace(item.equiped_soldier, item.equiped_type).second)
            item.equiped_soldier = item.equiped_type = 0;
    std::erase_if(data.ArenaDefenceData_Soldier, [&](auto& one) { return !isHere(one.PK); });
    if (auto& leader = user.own().leadersoldier_pk; !isHere(leader) && !data.SoldierDataList.empty())
        leader = data.SoldierDataList.front().soldier_pk;
}

const Started putAsideAndReturn{[](World& world) {
    std::set<std::int32_t> gone;
    for (auto& [pk, user] : world.users()) {
        const auto& data = user.data;
        const auto& was = putAside.read(world, user);
        if (areSeparated(data.SoldierDataList, was.soldiers) && areSeparated(data.ItemDataList, was.items) &&
            areSeparated(data.MaterialItemDataList, was.stacks))
            continue;
        separateBelongings(world, world.user(pk));
        const auto& aside = putAside.read(world, user);
        for (auto& soldier : aside.soldiers) gone.insert(soldier.soldier_code);
        for (auto& item : aside.items) gone.insert(item.item_code);
        for (auto& stack : aside.stacks) gone.insert(stack.item_code);
    }
    if (!gone.empty())
        Log::warning(
            "the tables no longer have the soldiers or items {}. Their owners get them back when the tables have them "
            "again",
            fmt::join(gone, ", "));
}};
}
}
