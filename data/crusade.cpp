#include "data/crusade.h"

#include <algorithm>

#include "data/tables.h"

namespace Crusade {

int stagesOpen(DateTime now) { return static_cast<int>(now.weekday().iso_encoding()); }

Obstacle stageObstacle(int stage, Progress progress, DateTime now) {
    if (stage < progress.won) return Obstacle::won;
    if (stage >= stagesOpen(now)) return Obstacle::dayNotReached;
    if (stage > progress.won) return Obstacle::stageBefore;
    return stage > progress.opened ? Obstacle::boxBefore : Obstacle::none;
}

Obstacle boxObstacle(int box, Progress progress, DateTime now) {
    if (box < progress.opened) return Obstacle::boxOpened;
    return box < progress.won && box < stagesOpen(now) ? Obstacle::none : Obstacle::boxNotEarned;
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
