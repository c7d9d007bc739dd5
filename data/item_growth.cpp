#include "data/item_growth.h"

#include <algorithm>
#include <limits>

namespace ItemGrowth {
namespace {
std::int32_t clampToInt32(std::int64_t amount) {
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(amount, 0, std::numeric_limits<std::int32_t>::max()));
}

std::int64_t multiply(std::int64_t amount, float factor) {
    return factor == 1 ? amount : static_cast<std::int64_t>(static_cast<float>(amount) * factor);
}
}

Strengthened strengthen(const CItemData& kind, int level, std::int32_t exp,
                        const std::vector<const CItemData*>& materials, Factors factors) {
    std::int64_t total = exp;
    for (const auto* material : materials) total += multiply(material->MaterialExp, factors.exp);

    Strengthened result{.exp = clampToInt32(total),
                        .level = level,
                        .price = clampToInt32(multiply(kind.EnchantGold * std::ssize(materials), factors.gold))};
    if (kind.EnchantExp <= 0) return result;
    result.percent = clampToInt32((result.exp - kind.EnchantExp * level) * 100 / kind.EnchantExp);
    result.level = std::max(level, std::min(level + result.percent / 100, static_cast<int>(kind.LimitEnchant)));
    return result;
}

bool canStrengthen(const CItemData& kind, int level) {
    return canGrow(kind) && level < static_cast<int>(kind.LimitEnchant);
}

bool canPromote(const CItemData& kind, int level) {
    return canGrow(kind) && level == static_cast<int>(kind.LimitEnchant) && kind.Grade <= 5;
}

std::optional<Common::eRareItemType> bookRecipe(std::uint32_t grade) {
    if (grade < 1 || grade > 6) return {};
    return static_cast<Common::eRareItemType>(static_cast<std::uint32_t>(Common::eRareItemType::eSkillBook_2) + grade -
                                              1);
}
}
