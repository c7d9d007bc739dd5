#pragma once
#include "app/time_manager.h"
#include "ui/cards.h"
#include "ui/tab_row.h"

// Shared by the lobbies that have rankings: lists of the best players, in tabs and pages.

struct RankedPlayer {
    std::int64_t key = 0;
    std::string name{};
    int level = 0;
    int leader = 0;  // code of the player's leading soldier
    int score = 0, rank = 0;
    int tier = -1;  // icon of the tier; -1: none
};

// A ranking, with the page that was received last.
struct Ranking {
    int number = 0;     // the server's number for this ranking
    bool paged = true;  // false: only the first page can be seen
    std::vector<RankedPlayer> players{};
    int page = 1, pages = 1;

    void set(std::vector<RankedPlayer> newPlayers, int count, int newPage = 1);  // count: players on all pages
};

// The rankings of one lobby. Those with a tab come first, in the order of the tabs.
struct Rankings {
    std::vector<Ranking> lists;
    int MemTapNum = 0, MemPageNum = 1;  // requested last; responses don't name them

    // Stores a received page in the ranking that was requested last, and returns that ranking's index. Returns nothing
    // if none of these was requested.
    std::optional<int> storePage(std::vector<RankedPlayer> players, int count);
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

// "include rankings": tabs for this season, the player's own tier, friends and last week. Tab, page and list change
// together when the response arrives, so a refused request changes nothing.
class RankingTabs : public Piece {
public:
    RankingTabs(Ref<Object> object) { put(std::move(object)); }

    void Init(const Rankings& (*rankings)(), std::function<void(int number, int page)> requestPage);
    void LanguageSetting();
    void ChangeTap(int tab);

private:
    const Ranking& ranking(int tab) const { return rankings().lists.at(tab); }
    void turnPage(int by);

    const Rankings& (*rankings)() = nullptr;
    std::function<void(int, int)> requestPage;
    TabRow MemTabs = at("Tabs");
    Rows<RankBar> MemScroll = at("Body/Scroll");
    Ref<Label> MemPage = at("Page");
    int MemTapNumber = 0;
    // A copy, since a new ranking is stored a moment before the window shows it.
    std::vector<RankedPlayer> shownPlayers;
};

// Shows the time left in a season, which lasts a week, as "Time" and as "Gauge/Bar".
class SeasonTime : public Piece {
public:
    SeasonTime(Ref<Object> object) { put(std::move(object)); }
    void setEnd(DateTime end);

private:
    Ref<Label> MemTimeLeft = at("Time");
    Ref<Picture> MemTimeBar = at("Gauge/Bar");
};

// Returns whether an open lobby has to request its data again, since the season that it shows has ended. `shown` is the
// end of the season that it shows, and `end` that of the current one. While a battle is about to begin, the lobby has
// to wait: the server would take the request for a return from this battle, and count it as lost.
bool hasNewSeason(DateTime& shown, DateTime end);

// Implemented by a lobby's window: called when the ranking of a tab has been received.
class RankingView {
public:
    virtual ~RankingView() = default;
    virtual void ChangeTap(int tab) = 0;
};

// Requests another player's soldiers. The response shows them in the inventory window.
void visitPlayer(std::int64_t key, std::string name);
