#include "features/ranking/rankings.h"

#include "app/frame_manager.h"
#include "app/time_manager.h"
#include "data/limits.h"
#include "data/string_manager.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "features/social/friend_manager.h"
#include "features/social/requests.h"
#include "net/server_manager.h"
#include "ui/other_converter.h"

void Ranking::set(std::vector<RankedPlayer> newPlayers, int count, int newPage) {
    players = std::move(newPlayers);
    page = newPage;
    if (paged) pages = (std::max(count, 1) - 1) / Limits::rankingPage + 1;
}

std::optional<int> Rankings::storePage(std::vector<RankedPlayer> players, int count) {
    const auto requested = std::ranges::find(lists, MemTapNum, &Ranking::number);
    if (requested == lists.end()) return {};
    requested->set(std::move(players), count, MemPageNum);
    return static_cast<int>(requested - lists.begin());
}

void RankBar::set(const RankedPlayer& player) {
    MemCharIcon.set(Reward::soldier(player.leader));
    MemNameTxt->text(
        filled(GetString(3443), {{"<LV>", std::to_string(player.level)}, {"<EName>", literal(player.name)}}));
    MemRankPoint->text(player.score, GetString(3444));  // points
    MemMarkIcon->show(player.tier >= 0);
    if (player.tier >= 0) MemMarkIcon->cell(player.tier);

    for (int medal = 1; auto& label : MemRankNum) label->show(player.rank == medal++);
    MemOtherRank->show(player.rank < 1 || player.rank > MemRankNum.size());
    MemOtherRank->text(player.rank);
    MemFRBtn->onClick([key = player.key, name = player.name] { visitPlayer(key, name); });
}

void RankingTabs::Init(const Rankings& (*all)(), std::function<void(int, int)> request) {
    rankings = all;
    requestPage = std::move(request);
    at("Btn_Left")->onClick([this] { turnPage(-1); });
    at("Btn_Right")->onClick([this] { turnPage(1); });
    MemScroll.Init(0, [this](auto& row, int index) { row.set(shownPlayers[index]); });
}

void RankingTabs::LanguageSetting() {
    MemTabs.Init({96850, 96851, 96852, 96853}, [this](int tab) {  // this season, own tier, friends, last week
        MemTabs.choose(MemTapNumber);
        requestPage(ranking(tab).number, 1);
    });
    MemTabs.choose(MemTapNumber);
}

void RankingTabs::turnPage(int by) {
    const auto& shown = ranking(MemTapNumber);
    const int page = std::min(shown.page + by, shown.pages);  // the ranking may have lost pages
    if (page >= 1 && page != shown.page) requestPage(shown.number, page);
}

void RankingTabs::ChangeTap(int tab) {
    const auto& shown = ranking(tab);
    MemTabs.choose(MemTapNumber = tab);
    MemPage->text(shown.page, " / ", shown.pages);
    shownPlayers = shown.players;
    MemScroll.ReSelectData(std::ssize(shownPlayers));
}

void SeasonTime::setEnd(DateTime end) {
    const auto now = serverNow();
    end = std::max(end, now);
    MemTimeLeft->text(COtherConverter::WaitTimetoString2(end), GetString(3250));  // " left in the season"
    MemTimeBar->fill(std::min(std::chrono::duration<float>(end - now) / std::chrono::weeks(1), 1.f));
}

bool hasNewSeason(DateTime& shown, DateTime end) {
    const bool battleBegins = server().isBattleEntryPending() || frames().ChangingScene();
    return !battleBegins && std::exchange(shown, end) != end;
}

void visitPlayer(std::int64_t key, std::string name) {
    friends().MemSaveInfoData.NicName = std::move(name);
    FriendInfoData(key);
}
