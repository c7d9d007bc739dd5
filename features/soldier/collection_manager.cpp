#include "features/soldier/collection_manager.h"

#include "features/quest/star_data_manager.h"

void CCollectionManager::SetData(const std::vector<SSoldierCollection>& soldierlist,
                                 const std::vector<SItemCollection>& itemlist) {
    MemSoldierCollectionList.clear();
    MemItemCollectionList.clear();
    MemSoldierCollectionDic.clear();
    for (auto& soldier : soldierlist) add(soldier, soldier.statelevel);
    for (auto& item : itemlist) add(item);
}

void CCollectionManager::InsertSoldierCollection(const C2G_SOLDIER_COLLECTION_ACK& ack) {
    for (auto& soldier : ack.SoldierCodeList)
        if (!GetSoldierCollection(soldier.soldiercode)) add(soldier, 0);
    stars().SetSatrCnt(Common::eStarType::Collection, ack.Count);
}

void CCollectionManager::InsertItemCollection(const C2G_ITEM_COLLECTION_ACK& ack) {
    for (auto& item : ack.ItemCollectionList)
        if (!std::ranges::count(MemItemCollectionList, static_cast<std::uint32_t>(item.Itemcode),
                                &CServerCollection::Code))
            add(item);
}

const CServerCollection* CCollectionManager::GetSoldierCollection(std::uint32_t code) const {
    const auto found = MemSoldierCollectionDic.find(code);
    return found == MemSoldierCollectionDic.end() ? nullptr : &found->second;
}

void CCollectionManager::add(const SSoldierCollection& soldier, std::int32_t state) {
    const CServerCollection entry{soldier.collection_pk, static_cast<std::uint32_t>(soldier.soldiercode), state};
    MemSoldierCollectionList.push_back(entry);
    MemSoldierCollectionDic[entry.Code] = entry;
}

void CCollectionManager::add(const SItemCollection& item) {
    MemItemCollectionList.push_back({item.collection_pk, static_cast<std::uint32_t>(item.Itemcode)});
}
