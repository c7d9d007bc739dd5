#pragma once
#include "ui/rows.h"

// "include tier_bar": a tier and its rewards, 770x74.
class TierBar : public Row {
public:
    struct Prize {
        int title, icon, amount;
    };
    void set(int icon, int name, const std::string& condition, const std::array<Prize, 2>& prizes);

private:
    struct Slot : Piece {
        Ref<Label> title = at("Title");
        Ref<Picture> icon = at("Icon");
        Ref<Label> amount = at("Label_reward");
    };

    Ref<Picture> MemTierIcon = at("Mark_Icon");
    Ref<Label> MemRankTierName = at("Mark_Icon/Label");
    Ref<Label> MemRankNumber = at("Label_RankNunber");
    Pieces<Slot, 2> MemRewards{at("Reward/Reward_0{}"), 1};
};
