#include "devserver/belongings.h"

#include "devserver/hooks.h"
#include "devserver/rules.h"

namespace Server {
namespace {
template <class Entry>
std::vector<Entry> added(const std::vector<Entry>& before, const std::vector<Entry>& now) {
    return {now.begin() + std::min(before.size(), now.size()), now.end()};
}

const Changed sendNewEntries{[](World& world, const User& before, User& user) {
    const auto &was = before.data, &now = user.data;
    if (auto items = added(was.ItemCollectionList, now.ItemCollectionList); !items.empty())
        world.send(user, C2G_ITEM_COLLECTION_ACK{.ItemCollectionList = items});
    if (auto soldiers = added(was.SoldierCollectionList, now.SoldierCollectionList); !soldiers.empty())
        world.send(user,
                   C2G_SOLDIER_COLLECTION_ACK{.SoldierCodeList = soldiers, .Count = now.StarData.soldier_collection});
}};
}

void updateDerivedData(User& user, const std::function<Key()>& nextPk) {
    auto& data = user.data;
    for (auto& item : data.ItemDataList)
        if (!find(data.ItemCollectionList, &SItemCollection::Itemcode, item.item_code))
            data.ItemCollectionList.push_back({user.pk(), nextPk(), item.item_code});
    for (auto& soldier : data.SoldierDataList)
        if (!find(data.SoldierCollectionList, &SSoldierCollection::soldiercode, soldier.soldier_code)) {
            data.SoldierCollectionList.push_back({user.pk(), nextPk(), soldier.soldier_code});
            data.StarData.soldier_collection += soldierKind(soldier.soldier_code).MemRank;
        }

    auto& own = user.own();
    if (const auto* leader = find(data.SoldierDataList, &SSoldierData::soldier_pk, own.leadersoldier_pk)) {
        own.leadersoldier_code = leader->soldier_code;
        own.leadersoldier_level = leader->level;
        own.leadersoldier_enchant = static_cast<std::int8_t>(leader->enchant);
    }
}

}
