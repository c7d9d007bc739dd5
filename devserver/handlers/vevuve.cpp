// Vevuve's tower is closed. Players can still see its ranking, and collect rewards for the stars that they have.
#include "devserver/handler.h"
#include "devserver/separate_message.h"

namespace Server {
namespace {
constexpr int firstGoal = 5001, allTaken = 2;

struct VevuveClimb {
    SVevuveTower best;
    std::int8_t tries = 0;
};
const PerUser<VevuveClimb> vevuveClimbs{"vevuve tower"};
const SeparateMessage<vevuveClimbs,
                      [](const VevuveClimb& climb) {
                          return C2G_USER_DATA_VEVUVETOWER_ACK{climb.tries, climb.best};
                      }>
    sendVevuveClimb;

C2G_VEVUVE_TOWER_START_ACK startClimb(World&, User&, const C2G_VEVUVE_TOWER_START_REQ&) {
    return {.Result = ERR_VEVUVE_TOWER_BLOCK_PAUSETIME};
}

C2G_VEVUVE_TOWER_REWARD_ACK rewardStars(World& world, User& user, const C2G_VEVUVE_TOWER_REWARD_REQ& request) {
    auto& best = vevuveClimbs.edit(world, user).best;
    const auto current = best.starcode_progress ? best.starcode_progress : firstGoal;
    const auto& goal = require(tables().GetStarData(request.RewardCode), ERR_NOFIND_REWARD);
    require(request.RewardCode == current && best.starcode_state != allTaken, ERR_TRDATA_REWARD_ALREADYGET);
    require(best.starcnt >= goal.MaxValue, ERR_DUNGEON_STARCOUNT_NEED3);
    sendMail(world, user, static_cast<std::int32_t>(goal.MailRewardCode));
    if (goal.NextID)
        best.starcode_progress = static_cast<std::int32_t>(goal.NextID);
    else
        best.starcode_state = allTaken;
    return {.NextStarCode = best.starcode_progress, .NextState = best.starcode_state};
}

C2G_VEVUVE_TOWER_RANKING_ACK vevuveRanking(World& world, User&, const C2G_VEVUVE_TOWER_RANKING_REQ&) {
    constexpr std::size_t maxRows = 50;
    C2G_VEVUVE_TOWER_RANKING_ACK ack;
    for (auto& [pk, climb] : vevuveClimbs.all(world))
        if (const auto* user = world.findUser(pk); user && climb.best.challengecnt)
            ack.TopRankList.push_back({pk, user->own().level, climb.best.best_wave, climb.best.totaltime,
                                       climb.best.challengecnt, climb.best.starcnt});
    std::ranges::stable_sort(ack.TopRankList, std::greater(), &Vevuve_Rank_1::starcnt);
    if (ack.TopRankList.size() > maxRows) ack.TopRankList.resize(maxRows);
    return ack;
}

const Handler handlers[] = {startClimb, rewardStars, vevuveRanking};
}
}
