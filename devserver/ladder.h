#pragma once
#include "devserver/user.h"

namespace Server {

// Players who fight each other for places, and gather a score through the season.
struct Ladder {
    struct Rung {
        Key user = 0;
        std::int32_t score = 0;
    };
    using Order = std::vector<Rung>;
    Order places;    // a win over somebody higher takes their place
    Order lastWeek;  // as the last season ended

    static int rankIn(const Order& order, Key user) {  // from 1; 0: not there
        const auto* rung = find(order, &Rung::user, user);
        return rung ? static_cast<int>(rung - order.data()) + 1 : 0;
    }
    Order season() const {  // by score, then by place
        auto order = places;
        std::ranges::stable_sort(order, std::greater(), &Rung::score);
        return order;
    }
    int rank(Key user) const { return rankIn(places, user); }
    int seasonRank(Key user) const { return rankIn(season(), user); }
    int score(Key user) const { return rank(user) ? places[rank(user) - 1].score : 0; }

    void seat(Key user, int score = 0) {  // a newcomer takes the last place
        if (!rank(user)) places.push_back({user, score});
    }
    // Gives by how much the score has changed. It never falls below 0.
    int change(Key user, int points) {
        auto& score = places.at(rank(user) - 1).score;
        const int before = std::exchange(score, std::max(score + points, 0));
        return score - before;
    }
    // Gives what the score has gained. It never falls.
    int award(Key user, int points, int most) {
        auto& score = places.at(rank(user) - 1).score;
        const int gained = std::max(std::min(points, most - score), 0);
        score += gained;
        return gained;
    }
    // Gives how many places the winner has risen.
    int overtake(Key winner, Key loser) {
        const int from = rank(winner), to = rank(loser);
        if (to < from) std::swap(places.at(from - 1), places.at(to - 1));
        return std::max(from - to, 0);
    }
    void endSeason() {
        lastWeek = season();
        for (auto& rung : places) rung.score = 0;
    }
    void remove(Key user) {
        for (auto* order : {&places, &lastWeek}) std::erase_if(*order, [&](auto& rung) { return rung.user == user; });
    }
};

}
