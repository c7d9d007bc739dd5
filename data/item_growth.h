#pragma once
#include <optional>
#include <vector>

#include "data/item_tables.h"

// How items grow: the rules of the preview, and of the server.
namespace ItemGrowth {
constexpr int mostMaterials = 5;

// What running events multiply.
struct Factors {
    float exp = 1, gold = 1;
};

struct Strengthened {
    std::int32_t exp = 0;  // counted from level 0
    int level = 0;
    int percent = 0;  // of a level, counted from the start of the old one: 250 is two and a half
    std::int32_t price = 0;
};
Strengthened strengthen(const CItemData& kind, int level, std::int32_t exp,
                        const std::vector<const CItemData*>& materials, Factors factors = {});

inline bool canGrow(const CItemData& kind) { return kind.IsEquip() && kind.LimitEnchant > 0; }
bool canStrengthen(const CItemData& kind, int level);
bool canPromote(const CItemData& kind, int level);

// A promotion is 0 normal, or 1 fixed: the item keeps the kinds of its options.
inline std::int32_t promotionPrice(const CItemData& kind, bool fixed) {
    return fixed ? kind.FixUpGradeGold : kind.UpGradeGold;
}

// What two skill books of this grade are made into.
std::optional<Common::eRareItemType> bookRecipe(std::uint32_t grade);
}
