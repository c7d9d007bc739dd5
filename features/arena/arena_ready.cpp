// The arena's lobby, and the popup with the day's ranking.
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "ui/window_manager.h"

namespace {
const Rankings& rankings() { return arena().rankings; }

// Shows the player's standing, the time left in the season, and four rankings.
class CGUIArenaUI_Ready : public INGUIWin, public RankingView {
    Ref<Picture> MemTierIcon = at("Mine/Tier");
    Ref<Label> MemTierName = at("Mine/TierName");
    Ref<Label> MemSeasonRank = at("Mine/SeasonRank/Value");
    Ref<Label> MemScore = at("Mine/Score/Value");
    Ref<Label> MemDayRank = at("Mine/DayRank/Value");
    Ref<Label> MemAttacks = at("Mine/Attacks/Value");
    Ref<Object> MemNewRecord = at("Btn_Record/New");
    SeasonTime MemTime = at("Mine");
    RankingTabs MemRank = at("Rank");
    DateTime season{};  // end of the season that is shown

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        at("Btn_DayRank")->onClick([] { ArenaTopRankDataLoad(rankings().lists[CArenaDataManager::daily].number, 1); });
        at("Btn_Reward")->onClick(opens("CGUIArenaUI_Ready_Reward"));
        at("Btn_Record")->onClick([] { ArenaBattleRecordLoad(); });
        at("Btn_Battle")->onClick(opens("CGUIArenaFormationAttack"));
        at("Rank/Body/Scroll")->rowTemplate()->child("Icon_Home")->quiet();
        MemRank.Init(rankings, ArenaTopRankDataLoad);
    }

    void LanguageSetting() override {
        Ref<Label>(at("TopBar/NameTex/Text"))->showText(95416);  // "Arena"
        MemRank.LanguageSetting();
    }

    void Open() override {
        ChangeTap(0);
        showStanding();
        season = arena().MemEndArenaTime;
        Update();
    }

    void Update() override {
        const auto end = arena().MemEndArenaTime;
        if (hasNewSeason(season, end)) SendArenaEnter();
        MemAttacks->text(int{arena().MemArenaData.AtkCount}, GetString(3243));
        MemNewRecord->show(arena().ChackRecord);
        MemTime.setEnd(end);
    }

    void showStanding() {
        const auto& own = arena().MemArenaData;
        const auto ifRanked = [](int rank, int number) { return rank ? grouped(number) : "-- "; };
        MemDayRank->text(ifRanked(own.Rank, own.Rank), GetString(3242));
        MemSeasonRank->text(ifRanked(own.S_Rank, own.S_Rank), GetString(3240));
        MemScore->text(ifRanked(own.S_Rank, own.S_Score), GetString(3241));
        if (const auto* tier = tables().GetArenaData(own.S_Rank)) {
            MemTierIcon->cell(tier->RankIcon);
            MemTierName->text(GetString(tier->RankName));
        }
    }

    void ChangeTap(int tapNum) override { MemRank.ChangeTap(tapNum); }
};

// Shows the first page of the day's ranking.
class CGUIArenaUI_Ready_DailyRank : public INGUIWin {
    Rows<RankBar> MemScroll = at("Body/Scroll");

    static const auto& players() { return rankings().lists[CArenaDataManager::daily].players; }

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemScroll.Init(0, [](auto& row, int index) { row.set(players()[index]); });
    }

    void Open() override { MemScroll.ReSelectData(std::ssize(players())); }
};

const WindowClass<CGUIArenaUI_Ready> known{"CGUIArenaUI_Ready"};
const WindowClass<CGUIArenaUI_Ready_DailyRank> dailyRank{"CGUIArenaUI_Ready_DailyRank"};
}
