#include "data/collection_tables.h"

CollectionTables::CollectionTables() = default;

void columns(Columns& c, const CollectionSoilderData& r) {
    c("tab", r.Type);
    c("position", r.Position);
    c("soldier", r.SoilderCode);
}

void columns(Columns& c, const CItemCollectionData& r) {
    c("tab", r.TabType);
    c("star", r.Star);
    c("position", r.index);
    c("item", r.ItemCode);
}

void columns(Columns& c, const CollectionSkillBookData& r) {
    c("type", r.Type);
    c("lines", r.SkillbookInfo);
}

void columns(Columns& c, const CCollectionTitleData& r) {
    c("tab", r.TapIndex);
    c("name", r.NameString);
    c("most", r.MaxNum);
}

// Not called by the game

CollectionSoilderData* CollectionTables::GetCollectionSoilderData(std::uint32_t soldier) const {
    // The tabs are numbered from 1 without gaps.
    const auto tabs = MemCollectionSoilderData2.keys().size();
    for (std::uint32_t tab = 1; tab <= tabs; ++tab)
        for (auto entry : MemCollectionSoilderData2.group(tab))
            if (entry->SoilderCode == soldier) return entry;
    return nullptr;
}

std::pair<std::uint32_t, std::span<CollectionSoilderData* const>> CollectionTables::GetCollectionList(int index) const {
    const auto tabs = MemCollectionSoilderData2.keys();
    if (index < 0 || index >= std::ssize(tabs)) return {};
    return {tabs[index], MemCollectionSoilderData2.group(tabs[index])};
}
