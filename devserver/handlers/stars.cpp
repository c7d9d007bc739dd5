// Rewards for collected stars. Each goal is a number of stars, from stages, arena battles, sieges or the collection
// book.
#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
constexpr std::int8_t claimed = 2;

// Returns the stars that count towards a goal. Null for goals of the events and the tower, which count their own stars.
const std::int32_t* starsFor(const User& user, const CStarData& goal) {
    using enum Common::eStarType;
    const auto& stars = user.data.StarData;
    return goal.Type == Dungeon      ? &stars.dungeon_count
           : goal.Type == Arena      ? &stars.arena_count
           : goal.Type == Warfare    ? &stars.townbattle_count
           : goal.Type == Collection ? &stars.soldier_collection
                                     : nullptr;
}

SStarCondition condition(const User& user, const CStarData& goal, std::int8_t state) {
    return {goal.ID, user.pk(), static_cast<std::int8_t>(goal.Type), static_cast<std::int32_t>(goal.ID), state};
}

// Lists all goals for the game. Only those whose reward was collected are saved.
const FillIn fillStarGoals{[](const World&, const User& user, C2G_USER_DATA_ACK& data) {
    data.StarConditionList.clear();
    for (auto& goal : tables().MemStarData)
        if (starsFor(user, goal))
            data.StarConditionList.push_back(
                condition(user, goal, find(user.data.StarConditionList, &SStarCondition::pk, goal.ID) ? claimed : 0));
}};

const NewDay resetWeeklyStars{[](World&, User& user, Day day) {
    if (!day.newWeek) return;
    user.data.StarData.arena_count = user.data.StarData.townbattle_count = 0;
    std::erase_if(user.data.StarConditionList, [](auto& goal) {
        const auto type = static_cast<Common::eStarType>(goal.type);
        return type == Common::eStarType::Arena || type == Common::eStarType::Warfare;
    });
}};

C2G_STAR_REWARD_ACK claim(World& world, User& user, const C2G_STAR_REWARD_REQ& request) {
    const auto& goal = require(tables().GetStarData(request.Code), ERR_NOFIND_REWARD);
    const auto stars = require(starsFor(user, goal), ERR_NOFIND_REWARD);
    require(!find(user.data.StarConditionList, &SStarCondition::code, request.Code), ERR_TRDATA_REWARD_ALREADYGET);
    require(stars >= goal.MaxValue, ERR_DUNGEON_STARCOUNT_NEED3);
    user.data.StarConditionList.push_back(condition(user, goal, claimed));
    sendMail(world, user, goal.MailRewardCode);
    return {.Code = request.Code};
}

const Handler handlers[] = {claim};
}
}
