#pragma once
#include <map>

#include "engine/singleton.h"
#include "protocol/records.h"

// A soldier or an item that the player has owned.
struct CServerCollection {
    std::int64_t CollectionPk = 0;
    std::uint32_t Code = 0;
    std::int32_t State = 0;  // from the server; the game doesn't use it
};

// The collection books: all soldiers and items that the player has ever owned. The server stores them; this is a copy.
class CCollectionManager : public CSingleton<CCollectionManager> {
public:
    std::vector<CServerCollection> MemSoldierCollectionList, MemItemCollectionList;  // in the server's order

    void SetData(const std::vector<SSoldierCollection>& soldierlist, const std::vector<SItemCollection>& itemlist);

    // Add new entries. Known ones are skipped, since the server repeats its messages when a request is sent again.
    void InsertSoldierCollection(const C2G_SOLDIER_COLLECTION_ACK& ack);
    void InsertItemCollection(const C2G_ITEM_COLLECTION_ACK& ack);

    const CServerCollection* GetSoldierCollection(std::uint32_t code) const;  // null: not collected

private:
    std::map<std::uint32_t, CServerCollection> MemSoldierCollectionDic;

    void add(const SSoldierCollection& soldier, std::int32_t state);
    void add(const SItemCollection& item);
};
