#pragma once
#include "devserver/bots.h"
#include "devserver/ladder.h"
#include "devserver/world.h"

// Rankings as players see them.
namespace Server {

// A player as shown in rankings and battle records.
struct Standing {
    Key user = 0;
    String name{};
    std::int32_t level = 0;
    Key leader = 0;
    std::int32_t leaderCode = 0, leaderLevel = 0, leaderEnchant = 0;
    std::int32_t score = 0, rank = 0, tier = 0;  // rank 0: none yet
};

class Ranking {
public:
    using TierOf = std::int32_t (*)(int score, int rank);
    Ranking(const World& world, Ladder::Order bestFirst, TierOf tierOf)
        : world(world), order(std::move(bestFirst)), tierOf(tierOf) {}

    Standing standing(const User& user) const;

    // `sameTier` and `friends` compare with the player who asks, who is listed too if ranked.
    enum class Filter { all, sameTier, friends };
    struct Page {
        std::vector<Standing> rows;  // at most fifty
        std::int32_t count = 0;      // on all pages
    };
    Page page(const User& asker, Filter filter, int number) const;  // pages count from 1

private:
    Standing standing(const User& user, int score, int rank) const;

    const World& world;
    const Ladder::Order order;
    const TierOf tierOf;
};

int arenaRank(World& world, Key user);  // 0: not ranked yet

// Calls reward(user, score, rank) for each ranked player except bots, at the end of a day or a season.
template <class Reward>
void rewardEach(World& world, const Ladder::Order& bestFirst, Reward reward) {
    for (int rank = 0; auto& rung : bestFirst) {
        ++rank;
        if (const auto* user = world.findUser(rung.user); user && !isBot(*user))
            reward(world.user(rung.user), rung.score, rank);
    }
}

}
