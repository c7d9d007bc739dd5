#include "features/ranking/tier_bar.h"

#include "data/string_manager.h"

void TierBar::set(int icon, int name, const std::string& condition, const std::array<Prize, 2>& prizes) {
    MemTierIcon->cell(icon);
    MemRankTierName->text(GetString(name));
    MemRankNumber->text(condition);
    for (int i = 0; auto& prize : prizes) {
        auto& slot = MemRewards[i++];
        slot.title->text(GetString(prize.title));
        slot.icon->cell(prize.icon);
        slot.amount->text(prize.amount);
    }
}
