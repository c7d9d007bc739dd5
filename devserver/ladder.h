#pragma once
#include "devserver/user.h"

namespace Server {

// A ranking of players who fight each other for places, and collect a score during the season.
struct Ladder {
    struct Rung {
        Key user = 0;
        std::int32_t score = 0;
    };
    using Order = std::vector<Rung>;
    // In the arena, the best come first, and a player who beats a higher one swaps places with them. In sieges, players
    // are in the order in which they joined.
    Order places;
    Order lastWeek;  // the final order of the last season

    static int rankIn(const Order& order, Key user) {  // counts from 1; 0: not ranked
        const auto* rung = find(order, &Rung::user, user);
        return rung ? static_cast<int>(rung - order.data()) + 1 : 0;
    }
    Order byScore() const {  // equal scores are in the order of their places
        auto order = places;
        std::ranges::stable_sort(order, std::greater(), &Rung::score);
        return order;
    }
    int rank(Key user) const { return rankIn(places, user); }
    int seasonRank(Key user) const { return rankIn(byScore(), user); }
    int score(Key user) const { return rank(user) ? places[rank(user) - 1].score : 0; }

    void addNewcomer(Key user, int score = 0) {  // in the last place
        if (!rank(user)) places.push_back({user, score});
    }
    // Returns by how much the score has changed. It never falls below 0.
    int changeScore(Key user, int points) {
        auto& score = places.at(rank(user) - 1).score;
        const int before = std::exchange(score, std::max(score + points, 0));
        return score - before;
    }
    // Adds points up to a score of `maxScore`, and returns how many were added. The score never falls.
    int addPoints(Key user, int points, int maxScore) {
        auto& score = places.at(rank(user) - 1).score;
        const int gained = std::max(std::min(points, maxScore - score), 0);
        score += gained;
        return gained;
    }
    // Swaps the two if the winner stands lower. Returns by how many places the winner has risen.
    int overtake(Key winner, Key loser) {
        const int from = rank(winner), to = rank(loser);
        if (to < from) std::swap(places.at(from - 1), places.at(to - 1));
        return std::max(from - to, 0);
    }
    void endSeason() {
        lastWeek = byScore();
        for (auto& rung : places) rung.score = 0;
    }
    void remove(Key user) {
        for (auto* order : {&places, &lastWeek}) std::erase_if(*order, [&](auto& rung) { return rung.user == user; });
    }
};

}
