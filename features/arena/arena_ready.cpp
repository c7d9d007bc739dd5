// The arena's lobby, and the ranking of the day that it leads to.
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/arena_guide.h"
#include "features/arena/rank_bar.h"
#include "features/arena/requests.h"
#include "net/server_manager.h"
#include "ui/other_converter.h"
#include "ui/tab_row.h"
#include "ui/window_manager.h"

namespace {
const CArenaData* bandOf(int rank) { return tables().GetArenaData(rank); }

// The player's standing, the time that the season has left, and four rankings in pages.
class CGUIArenaUI_Ready : public INGUIWin, public ArenaRankingView {
    Ref<Picture> MemTierIcon = at("Mine/Tier");
    Ref<Label> MemTierName = at("Mine/TierName");
    Ref<Label> MemSeasonRank = at("Mine/SeasonRank/Value");
    Ref<Label> MemScore = at("Mine/Score/Value");
    Ref<Label> MemDayRank = at("Mine/DayRank/Value");
    Ref<Label> MemAttacks = at("Mine/Attacks/Value");
    Ref<Label> MemTimeLeft = at("Mine/Time");
    Ref<Picture> MemTimeBar = at("Mine/Gauge/Bar");
    TabRow MemTabs = at("Rank/Tabs");
    Rows<CGUIArenaUI_Ready_RankBar> MemScroll = at("Rank/Body/Scroll");
    Ref<Object> MemEmpty = at("Rank/Body/Empty");
    Ref<Label> MemPage = at("Rank/Page");

    int MemTapNumber = 0;
    int MemPageNumber = 1;  // that was asked for last

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        at("Rank/Btn_Left")->onClick([this] { turnPage(-1); });
        at("Rank/Btn_Right")->onClick([this] { turnPage(1); });
        at("Btn_DayRank")->onClick([] { ArenaTopRankDataLoad(CArenaDataManager::daily, 1); });
        at("Btn_Reward")->onClick([] { windows().OpenWindow("CGUIArenaUI_Ready_Reward"); });
        at("Btn_Record")->onClick([] { ArenaBattleRecordLoad(); });
        at("Btn_Battle")->onClick([] {
            windows().OpenWindow("CGUIArenaFormationAttack");
            tellArenaGuide();
        });
        MemScroll.Init(0, [this](auto& row, int index) {
            const auto& player = ranking().rows[index];
            const auto* band = bandOf(player.S_Rank);
            row.SetData(player, player.S_Rank, band ? band->RankIcon : -1);
        });
    }

    void LanguageSetting() override {
        Ref<Label>(at("TopBar/NameTex/Text"))->say(95416);                                  // "Arena"
        MemTabs.Init({96850, 96851, 96852, 96853}, [this](int tab) { TapDelegate(tab); });  // season to last week
        MemTabs.choose(MemTapNumber);
    }

    void Open() override {
        MemPageNumber = 1;
        ChangeTap(0);
        showStanding();
        Update();
    }

    void Update() override {
        const auto now = CTimeManager::GetInst().GetNowTime(), end = std::max(arena().MemEndArenaTime, now);
        MemTimeLeft->text(COtherConverter::WaitTimetoString2(end), " ", GetString(3250));  // until the season ends
        MemTimeBar->fill(std::min(std::chrono::duration<float>(end - now) / std::chrono::weeks(1), 1.f));
    }

    void showStanding() {
        const auto& own = arena().MemArenaData;
        const auto ranked = [](int rank, int number) { return rank ? std::to_string(number) : "-- "; };
        MemDayRank->text(ranked(own.Rank, own.Rank), GetString(3242));
        MemSeasonRank->text(ranked(own.S_Rank, own.S_Rank), GetString(3240));
        MemScore->text(ranked(own.S_Rank, own.S_Score), GetString(3241));
        MemAttacks->text(int{own.AtkCount}, GetString(3243));
        if (const auto* band = bandOf(own.S_Rank)) {
            MemTierIcon->cell(band->RankIcon);
            MemTierName->text(GetString(band->RankName));
        }
    }

    // The rankings. Tab, page and list change together, when the answer is there.

    const CArenaDataManager::Ranking& ranking() const { return arena().rankings[arena().serverTabOf(MemTapNumber)]; }

    void ask(int tab, int page) { ArenaTopRankDataLoad(arena().serverTabOf(tab), MemPageNumber = page); }

    void TapDelegate(int tab) {
        MemTabs.choose(MemTapNumber);
        ask(tab, 1);
    }

    void turnPage(int by) {
        if (by < 0 ? MemPageNumber > 1 : MemPageNumber < ranking().pages) ask(MemTapNumber, MemPageNumber + by);
    }

    void ChangeTap(int tapNum) override {
        MemTabs.choose(MemTapNumber = tapNum);
        MemPage->text(MemPageNumber, " / ", ranking().pages);
        MemScroll.ReSelectData(std::ssize(ranking().rows));
        MemEmpty->show(ranking().rows.empty());
    }
};

// The first page of the ladder.
class CGUIArenaUI_Ready_DailyRank : public INGUIWin {
    Rows<CGUIArenaUI_Ready_RankBar> MemScroll = at("Body/Scroll");
    Ref<Object> MemEmpty = at("Body/Empty");

    static const auto& players() { return arena().rankings[CArenaDataManager::daily].rows; }

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemScroll.Init(0, [](auto& row, int index) { row.SetData(players()[index], players()[index].Rank); });
    }

    void Open() override {
        MemScroll.ReSelectData(std::ssize(players()));
        MemEmpty->show(players().empty());
    }
};

const WindowClass<CGUIArenaUI_Ready> known{"CGUIArenaUI_Ready"};
const WindowClass<CGUIArenaUI_Ready_DailyRank> dailyRank{"CGUIArenaUI_Ready_DailyRank"};
}
