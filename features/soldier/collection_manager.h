#pragma once
#include "engine/log.h"
#include "engine/singleton.h"
#include "protocol/records.h"

// The books of all soldiers and items that the player has ever had.
class CCollectionManager : public CSingleton<CCollectionManager> {
public:
    std::vector<SSoldierCollection> soldiers;
    std::vector<SItemCollection> items;
    void SetData(const std::vector<SSoldierCollection>& soldierList, const std::vector<SItemCollection>& itemList) {
        soldiers = soldierList, items = itemList;
        notBuiltYet("the collection book");
    }
};
