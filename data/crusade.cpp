#include "data/crusade.h"

#include <algorithm>

#include "data/tables.h"

namespace Crusade {

int stagesOpen(DateTime now) { return static_cast<int>(now.weekday().iso_encoding()); }

Bar barOfStage(int stage, Progress progress, DateTime now) {
    if (stage < progress.won) return Bar::won;
    if (stage >= stagesOpen(now)) return Bar::dayToCome;
    if (stage > progress.won) return Bar::stageBefore;
    return stage > progress.opened ? Bar::boxBefore : Bar::none;
}

Bar barOfBox(int box, Progress progress, DateTime now) {
    if (box < progress.opened) return Bar::boxOpened;
    return box < progress.won && box < stagesOpen(now) ? Bar::none : Bar::boxToCome;
}

int healingPrice(int healingsBefore) {
    const auto& prices = tables().MemBCHPAurelCountList;
    if (const auto* row = prices.first([&](auto& row) { return row.Count == healingsBefore + 1; })) return row->Aurel;
    return prices.empty() ? 0 : prices[prices.size() - 1].Aurel;
}

std::vector<int> reveal(int mask, int count, const std::function<int(int)>& dice) {
    std::vector<int> covered, revealed;
    for (int piece = 0; piece < pieces; ++piece)
        if (!(mask >> piece & 1)) covered.push_back(piece);
    for (int more = std::min(count, pieces) - (pieces - static_cast<int>(covered.size())); more > 0; --more) {
        const auto chosen = covered.begin() + dice(static_cast<int>(covered.size()));
        revealed.push_back(*chosen);
        covered.erase(chosen);
    }
    return revealed;
}
}
