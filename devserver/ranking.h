#pragma once
#include "devserver/folk.h"
#include "devserver/ladder.h"
#include "devserver/world.h"

// What players see of each other where they fight for a rank.
namespace Server {

// A player, as rankings and records show them.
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

    enum class Who { all, sameTier, friends };  // as the asker; they are always among them
    struct Page {
        std::vector<Standing> rows;  // fifty at most
        std::int32_t count = 0;      // on all pages
    };
    Page page(const User& asker, Who who, int number) const;  // the first is 1

private:
    Standing standing(const User& user, int score, int rank) const;

    const World& world;
    const Ladder::Order order;
    const TierOf tierOf;
};

int arenaRank(World& world, Key user);  // 0: none yet

// At the end of a day or a season, with all but the folk: reward(user, score, rank)
template <class Reward>
void rewardEach(World& world, const Ladder::Order& bestFirst, Reward reward) {
    for (int rank = 0; auto& rung : bestFirst) {
        ++rank;
        if (const auto* user = world.findUser(rung.user); user && !isFolk(*user))
            reward(world.user(rung.user), rung.score, rank);
    }
}

}
