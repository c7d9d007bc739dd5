#include "devserver/ranking.h"

#include "data/limits.h"

namespace Server {

Standing Ranking::standing(const User& user, int score, int rank) const {
    const auto& own = user.own();
    return {.user = user.pk(),
            .name = own.nickname,
            .level = own.level,
            .leader = own.leadersoldier_pk,
            .leaderCode = own.leadersoldier_code,
            .leaderLevel = own.leadersoldier_level,
            .leaderEnchant = own.leadersoldier_enchant,
            .score = score,
            .rank = rank,
            .tier = tierOf(score, rank)};
}

Standing Ranking::standing(const User& user) const {
    const int rank = Ladder::rankIn(order, user.pk());
    return standing(user, rank ? order[rank - 1].score : 0, rank);
}

Ranking::Page Ranking::page(const User& asker, Filter filter, int number) const {
    const int tier = standing(asker).tier;
    const auto isListed = [&](const Ladder::Rung& rung, int rank) {
        if (filter == Filter::all || rung.user == asker.pk()) return true;
        if (filter == Filter::sameTier) return tierOf(rung.score, rank) == tier;
        return find(asker.data.AcceptFriendList, &SAcceptFriend::frienduser_pk, rung.user) != nullptr;
    };
    Page page;
    for (int rank = 0; auto& rung : order) {
        ++rank;
        if (const auto* user = world.findUser(rung.user); user && isListed(rung, rank))
            if (page.count++ / Limits::rankingPage == number - 1)
                page.rows.push_back(standing(*user, rung.score, rank));
    }
    return page;
}

}
