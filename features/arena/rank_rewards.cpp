// The two popups that show the rewards for ranks in the arena.
#include "data/tables.h"
#include "features/ranking/tier_bar.h"
#include "ui/price.h"
#include "ui/tab_row.h"
#include "ui/window.h"

namespace {
struct Prize {
    std::int32_t CArenaData::*amount;
    int icon, title;
};
constexpr int seasonPoints = 20;
constexpr Prize prizes[2][2] = {  // for each day; for the season
    {{&CArenaData::DailySeasonPoint, seasonPoints, 3262}, {&CArenaData::DailyArenaMedal, Price::arenaMedals, 3263}},
    {{&CArenaData::WeekCash, Price::crystals, 3264}, {&CArenaData::WeekArenaMedal, Price::arenaMedals, 3263}}};

// Shows what each tier earns every day and at the end of the season.
class CGUIArenaUI_Ready_Reward : public INGUIWin {
    TabRow MemTap = at("Body/Tabs");
    Rows<TierBar> MemScroll = at("Body/Scroll");
    int MemTapNum = 0;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemTap.Init({96863, 96864}, [this](int) { OpenTap(1 - MemTapNum); });  // a tap on either switches to the other
        MemScroll.Init(0, [this](auto& row, int index) { show(row, index); });
    }

    void Open() override { OpenTap(0); }

    void OpenTap(int tap) {
        MemTap.choose(MemTapNum = tap);
        MemScroll.ReSelectData(static_cast<int>(tables().MemArenaData.size()));
    }

    void show(TierBar& row, std::size_t index) const {
        const auto& tiers = tables().MemArenaData;
        const auto& tier = tiers[index];
        const bool lowest = index + 1 == tiers.size();
        const int last = lowest ? tier.Rank : tiers[index + 1].Rank - 1;
        const auto ranks = last > tier.Rank ? fmt::format("{}~{}", tier.Rank, last) : std::to_string(tier.Rank);
        const auto prize = [&](const Prize& one) { return TierBar::Prize{one.title, one.icon, tier.*one.amount}; };
        const auto& [first, second] = prizes[MemTapNum];
        row.set(tier.RankIcon, tier.RankName, ranks + GetString(3295) + (lowest ? "~" : ""),
                {prize(first), prize(second)});
    }
};

// Shows the rules, the rewards for the player's rank and those for the first six ranks. Opened with the player's rank.
// No button opens it.
class CGUIArenaRuleInfoPopup : public INGUIWin {
    struct Rewards : Piece {
        Rewards() = default;
        Rewards(Ref<Object> object) { put(std::move(object)); }
        Ref<Label> rank = at("RanKNumber");
        Price cash = at("1Cash"), gold = at("2Gold"), honor = at("3Honor");

        void set(int place, const std::string& text) {
            const auto* reward = tables().GetRankReward(place);
            rank->text(text);
            cash.set(Price::crystals, reward ? reward->Cash : 0);
            gold.set(Price::gold, reward ? reward->Gold : 0);
            honor.set(Price::honor, reward ? reward->Honor : 0);
        }
    };

    Ref<Label> MemScrollInfo = at("Body/InfoList/Label");
    Rewards MemMyRankRewardSet = at("Body/Mine");
    Pieces<Rewards, 6> MemScrollRewardSet{at("Body/Grid/RankBar{}"), 1};

    void Init() override { closeOn(at("Body/Btn_X")); }
    void LanguageSetting() override {
        StringSetting();
        StringDataSetting();
    }

    void StringSetting() {
        std::string rules;
        for (int text = 424; text <= 436; ++text)
            if (text != 434) rules += GetString(text);  // that text is a formula
        MemScrollInfo->text(rules);
        for (int place = 1; auto& row : MemScrollRewardSet) {
            row.set(place, std::to_string(place) + GetString(418));
            ++place;
        }
    }

    void StringDataSetting() {
        const int MyRankNumber = MemParamData.get(0);
        MemMyRankRewardSet.set(MyRankNumber, tables().GetRankStringData(MyRankNumber));
    }
};

const WindowClass<CGUIArenaUI_Ready_Reward> rewards{"CGUIArenaUI_Ready_Reward"};
const WindowClass<CGUIArenaRuleInfoPopup> ruleInfo{"CGUIArenaRuleInfoPopup"};
}
