#pragma once
#include <optional>
#include <vector>

#include "data/item_tables.h"

// Rules for improving items, shared by the client's preview and the server.
namespace ItemGrowth {
constexpr int maxMaterials = 5;

// Multipliers of running events.
struct Factors {
    float exp = 1, gold = 1;
};

struct Strengthened {
    std::int32_t exp = 0;  // total, counted from level 0
    int level = 0;
    int percent = 0;  // progress since the start of the old level: 250 means two and a half levels
    std::int32_t price = 0;
};
Strengthened strengthen(const CItemData& kind, int level, std::int32_t exp,
                        const std::vector<const CItemData*>& materials, Factors factors = {});

inline bool canGrow(const CItemData& kind) { return kind.IsEquip() && kind.LimitEnchant > 0; }
bool canStrengthen(const CItemData& kind, int level);
bool canPromote(const CItemData& kind, int level);

// There are two promotions: a normal one (0), and a fixed one (1), which keeps the kinds of the item's options.
inline std::int32_t promotionPrice(const CItemData& kind, bool fixed) {
    return fixed ? kind.FixUpGradeGold : kind.UpGradeGold;
}

// Returns the recipe for combining two skill books of this grade.
std::optional<Common::eRareItemType> bookRecipe(std::uint32_t grade);
}
