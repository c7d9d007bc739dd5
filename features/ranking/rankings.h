#pragma once
#include "app/time_manager.h"
#include "ui/cards.h"
#include "ui/tab_row.h"

// What ranked lobbies share: the best players, in tabs and pages.

struct RankedPlayer {
    std::int64_t key = 0;
    std::string name{};
    int level = 0;
    int leader = 0;  // the code of their soldier
    int score = 0, rank = 0;
    int tier = -1;  // the picture of its mark; -1: none is shown
};

// The page of a ranking that came last.
struct Ranking {
    int number = 0;  // by which the server knows it
    bool paged = true;
    std::vector<RankedPlayer> players{};
    int page = 1, pages = 1;

    void set(std::vector<RankedPlayer> told, int count, int newPage = 1);  // count: in all pages
};

// The rankings of one lobby, those of its tabs first.
struct Rankings {
    std::vector<Ranking> lists;
    int MemTapNum = 0, MemPageNum = 1;  // that were asked for last, since an answer names neither

    // Files an answer, and tells the place of its ranking. Nothing when none was asked for.
    std::optional<int> told(std::vector<RankedPlayer> players, int count);
};

// "include rank_bar": a player in a ranking, 770x94.
class RankBar : public Row {
public:
    void set(const RankedPlayer& player);

private:
    Ref<Label> MemOtherRank = at("Rank_Number/Label_All");
    Pieces<Ref<Label>, 3> MemRankNum{at("Rank_Number/Label_{}"), 1};
    ItemCard MemCharIcon = at("Char_Icon");
    Ref<Label> MemNameTxt = at("Name_Text");
    Ref<Label> MemRankPoint = at("Score_Text");
    Ref<Picture> MemMarkIcon = at("Mark_Icon");
    Ref<Object> MemFRBtn = at("Icon_Home");
};

// "include rankings": season, own tier, friends and last week. Tab, page and list change together, when the answer is
// there, so a request that is refused changes nothing.
class RankingTabs : public Piece {
public:
    RankingTabs(Ref<Object> object) { put(std::move(object)); }

    void Init(const Rankings& (*rankings)(), std::function<void(int number, int page)> ask);
    void LanguageSetting();
    void ChangeTap(int tab);

private:
    const Ranking& ranking(int tab) const { return rankings().lists.at(tab); }
    void turnPage(int by);

    const Rankings& (*rankings)() = nullptr;
    std::function<void(int, int)> ask;
    TabRow MemTabs = at("Tabs");
    Rows<RankBar> MemScroll = at("Body/Scroll");
    Ref<Label> MemPage = at("Page");
    int MemTapNumber = 0;
    std::vector<RankedPlayer> listed;  // a new ranking is there a moment before the window shows it
};

// The time that a season of a week has left: "Time", and "Gauge/Bar".
class SeasonTime : public Piece {
public:
    SeasonTime(Ref<Object> object) { put(std::move(object)); }
    void until(DateTime end);

private:
    Ref<Label> MemTimeLeft = at("Time");
    Ref<Picture> MemTimeBar = at("Gauge/Bar");
};

// What a lobby's window is told when a list of its tabs has come.
class RankingView {
public:
    virtual ~RankingView() = default;
    virtual void ChangeTap(int tab) = 0;
};

// Asks for another player's soldiers; the answer shows them in the inventory.
void visitPlayer(std::int64_t key, std::string name);
