// The rewards for the quests of the guide. Each quest is rewarded once.
#include <set>

#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"

namespace Server {
namespace {
const PerUser<std::set<std::int32_t>> rewarded{"rewarded lessons"};

C2G_USER_TUTORIALQUEST_ACK reward(World& world, User& user, const C2G_USER_TUTORIALQUEST_REQ& request) {
    const auto* quest = tables().MemTutorialQuestList.first([&](auto& row) { return row.Index == request.Index; });
    require(quest && quest->Index <= 999, ERR_TUTORIALQUEST_ISNOTINEXCELDATABASE);  // the others have no reward
    require(user.own().level >= quest->Level, ERR_TUTORIALQUEST_NEEDLEVEL);
    require(rewarded.edit(world, user).insert(quest->Index).second, ERR_TUTORIALQUEST_ALREADYSUCCESS);
    constexpr int crystals = 3;
    return {.Index = quest->Index, .Type = crystals, .Code = grant(world, user, {Goods::crystals, 10}).total};
}
const Handler rewards{reward};
}
}
