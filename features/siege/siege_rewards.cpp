#include "data/tables.h"
#include "features/ranking/tier_bar.h"
#include "ui/price.h"
#include "ui/tab_row.h"
#include "ui/window.h"

namespace {
// Shows the tiers in three tabs: their rewards at the end of a season, the score they need, and the score with which
// their players start the next season.
class CGUISiegeUI_Ready_Reward : public INGUIWin {
    // The tiers from the lowest to the highest, each with a score.
    struct Steps : Piece {
        Steps(Ref<Object> object) { put(std::move(object)); }

        struct Step : Piece {
            Ref<Picture> mark = at("Mark");
            Ref<Label> name = at("Name"), points = at("Points");
        };
        Pieces<Step, 6> steps = at("Step_{}");

        void set(auto pointsOf) {
            const auto& tiers = tables().MemSiegeRank_DegredList;
            for (std::size_t i = 0; auto& step : steps) {
                step.show(i < tiers.size());
                if (i == tiers.size()) continue;
                const auto& tier = tiers[tiers.size() - ++i];
                step.mark->cell(tier.IconNum);
                step.name->text(GetString(tier.RankName));
                step.points->text(pointsOf(tier), GetString(3459));
            }
        }
    };

    TabRow MemTaps = at("Body/Tabs");
    Rows<TierBar> MemScroll = at("Body/Scroll");
    Steps MemClassObj = at("Body/Class"), MemDemoteObj = at("Body/Demote");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemTaps.Init({96431, 96432, 96433}, [this](int tap) { ChangeTap(tap); });
        MemScroll.Init(0, [](auto& row, int index) { show(row, tables().MemSiegeRank_DegredList[index]); });
    }

    void Open() override {
        MemScroll.ReSelectData(static_cast<int>(tables().MemSiegeRank_DegredList.size()));
        MemClassObj.set([](auto& tier) { return tier.MinPoint; });
        MemDemoteObj.set([](auto& tier) { return tier.ResetPoint; });
        ChangeTap(0);
    }

    void ChangeTap(int num) {
        MemTaps.choose(num);
        at("Body/Scroll")->show(num == 0);
        MemClassObj.show(num == 1);
        MemDemoteObj.show(num == 2);
    }

    static void show(TierBar& row, const CSiegeRank_Degred& tier) {
        auto condition = grouped(tier.MinPoint) + GetString(3459);
        if (tier.MinRank >= 1) {  // the score is needed as well
            auto place = std::to_string(tier.MinRank);
            if (tier.MaxRank != tier.MinRank) place += "~" + std::to_string(tier.MaxRank);
            condition = place + GetString(3295) + " · " + condition;
        }
        row.set(tier.IconNum, tier.RankName, condition,
                {TierBar::Prize{3264, Price::crystals, tier.RewardCash},
                 TierBar::Prize{3458, Price::trophies, tier.RewardTrophy}});
    }
};

const WindowClass<CGUISiegeUI_Ready_Reward> siegeRewards{"CGUISiegeUI_Ready_Reward"};
}
