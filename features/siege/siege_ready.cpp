#include "data/tables.h"
#include "engine/animator.h"
#include "engine/prefs.h"
#include "features/siege/match_data.h"
#include "features/siege/requests.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
// The siege's lobby. Shows the player's standing, the time left in the season, and four rankings with pages. When the
// kind of week has changed, it announces that once.
class CGUISiegeUI_Ready : public INGUIWin, public RankingView {
    struct WeekEffect : Piece {
        Ref<Animator> clips = at("dummy");
        Ref<Object> cover = at("dummy/Cover");
    };
    // Text id and icon of attack weeks. Those of defence weeks have the next numbers.
    static constexpr int firstWeekText = 4920, firstWeekIcon = 73;

    Ref<Picture> MemTierIcon = at("Mine/Tier");
    Ref<Label> MemTierName = at("Mine/TierName");
    Ref<Picture> MemWeekIcon = at("Mine/Week/Icon");
    Ref<Label> MemWeek = at("Mine/Week/Label");
    Ref<Label> MemRankNumber = at("Mine/Rank/Value");
    Ref<Label> MemScore = at("Mine/Score/Value");
    Ref<Label> MemBattles = at("Mine/Battles/Value");
    Ref<Label> MemWinRate = at("Mine/WinRate/Value");
    SeasonTime MemTime = at("Mine");
    Ref<Object> MemNewRecord = at("Btn_Record/New");
    Pieces<WeekEffect, 2> MemBattleTypeEfc = at("Week_{}");
    RankingTabs MemRank = at("Rank");
    DateTime season{};  // end of the season that is shown

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        at("Btn_Battle")->onClick(opens("CGUIMatchFormationAttack"));
        at("Btn_Weapon")->onClick(opens("CGUISiegeUpgradeWin", 0));
        at("Btn_Reward")->onClick(opens("CGUISiegeUI_Ready_Reward"));
        at("Btn_Record")->onClick([] { SendMatchingRecord(); });
        for (auto& effect : MemBattleTypeEfc) effect.cover->onClick([&effect] { effect.show(false); });
        MemRank.Init([]() -> const Rankings& { return sieges().rankings; }, MatchRankingView);
    }

    void LanguageSetting() override {
        Ref<Label>(at("TopBar/NameTex/Text"))->showText(95418);  // "Siege"
        MemRank.LanguageSetting();
    }

    void Open() override {
        ChangeTap(CMatchData::season);
        showStanding();
        announceWeek();
        season = sieges().MemEndSiegeTime;
        Update();
    }

    void Update() override {
        const auto end = sieges().MemEndSiegeTime;
        if (hasNewSeason(season, end)) LoadMyMatchData();
        MemNewRecord->show(sieges().ChackRecord);
        MemTime.setEnd(end);
        for (auto& effect : MemBattleTypeEfc)
            if (effect.shown() && effect.clips->progress() >= 1) effect.show(false);
    }

    void showStanding() {
        const auto& own = sieges();
        const int battles = own.MemWinCount + own.MemLoseCount;
        MemWeekIcon->cell(firstWeekIcon + own.MemCheckWeek);
        MemWeek->text(GetString(firstWeekText + own.MemCheckWeek));
        MemRankNumber->text(own.MemRank ? std::to_string(own.MemRank) : "-- ", GetString(3240));
        MemScore->text(own.MemScore, GetString(3241));
        MemBattles->text(own.MemWinCount, GetString(3447), own.MemLoseCount, GetString(3448));
        MemWinRate->text(std::lround(100. * own.MemWinCount / std::max(battles, 1)), "%");
        if (const auto* tier = tables().GetSiegeTierData(own.MemScore, own.MemRank)) {
            MemTierIcon->cell(tier->IconNum);
            MemTierName->text(GetString(tier->RankName));
        }
    }

    void announceWeek() {
        const auto key = player().Nick + "_WeekType";
        const int week = sieges().MemCheckWeek;
        const bool isNew = Prefs::get(key, -1) != week;
        for (int kind = 0; auto& effect : MemBattleTypeEfc) effect.show(isNew && kind++ == week);
        Prefs::set(key, week);
    }

    void ChangeTap(int tapNum) override { MemRank.ChangeTap(tapNum); }
};

const WindowClass<CGUISiegeUI_Ready> siegeLobby{"CGUISiegeUI_Ready"};
}
