#pragma once
#include "data/store.h"

// A soldier in the soldier collection. Tabs are numbered from 1.
struct CollectionSoilderData {
    std::uint32_t Type = 0;  // the tab
    std::uint32_t Position = 0;
    std::uint32_t SoilderCode = 0;
};
void columns(Columns& c, const CollectionSoilderData& r);

// An item in the item collection.
struct CItemCollectionData {
    std::int32_t TabType = 0;
    std::int32_t Star = 0;
    std::int32_t index = 0;  // position in the tab
    std::uint32_t ItemCode = 0;
};
void columns(Columns& c, const CItemCollectionData& r);

// Remarks about a type of skill book. Not used.
struct CollectionSkillBookData {
    std::int32_t Type = 0;
    Localized<std::vector<std::string_view>> SkillbookInfo;
};
void columns(Columns& c, const CollectionSkillBookData& r);

// A tab of a collection.
struct CCollectionTitleData {
    std::int32_t TapIndex = 0;
    std::int32_t NameString = 0;  // text id
    std::int32_t MaxNum = 0;      // not used
};
void columns(Columns& c, const CCollectionTitleData& r);

struct CollectionTables {
    CollectionTables();
    Groups<&CollectionSoilderData::Type> MemCollectionSoilderData2;
    Groups<&CItemCollectionData::TabType> MemCollectionItemData;
    FirstRow<&CollectionSkillBookData::Type> MemCollectionSkillBookData;
    AllRows<CCollectionTitleData> MemCollectionSoldierTitleData;
    AllRows<CCollectionTitleData> MemCollectionItemTitleData;

    // Not called by the game:
    CollectionSoilderData* GetCollectionSoilderData(std::uint32_t soldier) const;
    // Returns the number and the soldiers of the tab at an index, counted from 0; {0, {}} if there is no such tab.
    std::pair<std::uint32_t, std::span<CollectionSoilderData* const>> GetCollectionList(int index) const;
};
