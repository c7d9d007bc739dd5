#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
using Common::eAchievementType;
using Result = Common::eAchievementResultType;

constexpr std::int8_t collected = 2;

// The achievement table's number for each deed.
constexpr std::pair<Deed, std::uint32_t> criteria[] = {
    {Deed::arenaBattle, 5}, {Deed::crusadeStage, 6},   {Deed::summon, 8},
    {Deed::training, 10},   {Deed::stageWon, 17},      {Deed::honorSent, 19},
    {Deed::siege, 44},      {Deed::strengthening, 52}, {Deed::weeklyDungeon, 54}};

const AchievementData* rowOf(const SAchievement& own) { return tables().MemAchievementData.find(own.achievement_code); }

SAchievement* achievementOf(User& user, std::uint32_t code) {
    return find(user.data.AchievementList, &SAchievement::achievement_code, static_cast<std::int32_t>(code));
}

SAchievement addAchievement(World& world, User& user, std::uint32_t code, std::int64_t count = 0) {
    return user.data.AchievementList.emplace_back(
        SAchievement{user.pk(), world.nextPk(), static_cast<std::int32_t>(code), count});
}

bool isClaimable(const SAchievement& own, const AchievementData& row) {
    return own.now_count >= row.MemMaxValue && own.achievement_state != collected;
}

Gift giftOf(const AchievementData& row) {
    return Gift::ofAchievement(static_cast<int>(row.MemResultType), static_cast<std::int32_t>(row.MemResultValue));
}

// Resets the daily achievements and, in a new week, the weekly ones. They keep their keys, and rewards that were not
// collected are mailed. Then adds those that the user doesn't have yet, such as a new step of a finished chain.
// Collected ones stay in the list, so that no chain begins twice.
const NewDay resetAchievements{[](World& world, User& user, Day day) {
    for (auto& own : user.data.AchievementList)
        if (const auto* row = rowOf(own); row && (row->MemTabType == eAchievementType::Daily ||
                                                  (row->MemTabType == eAchievementType::Week && day.newWeek))) {
            if (isClaimable(own, *row)) sendMail(world, user, giftOf(*row));
            own.now_count = own.achievement_state = 0;
        }
    const auto& rows = tables().MemAchievementData;
    for (auto& row : rows) {
        if (achievementOf(user, row.MemCode)) continue;
        const auto* before = rows.first([&](auto& other) { return other.MemNextCode == row.MemCode; });
        const auto* done = before ? achievementOf(user, before->MemCode) : nullptr;
        if (!before || (done && done->achievement_state == collected))
            addAchievement(world, user, row.MemCode, done ? done->now_count : 0);
    }
}};

const Counted countAchievements{[](World&, User& user, Deed deed, int times, std::int32_t) {
    for (auto& own : user.data.AchievementList)
        if (const auto* row = rowOf(own); row && own.achievement_state != collected &&
                                          std::ranges::count(criteria, std::pair(deed, row->MemCriterionType)))
            own.now_count += times;
}};

// Sends progress to the game. The resets of a new day are left out: the notice in daily.cpp lists them.
const Changed sendAchievements{[](World& world, const User& before, User& user) {
    if (before.day != user.day) return;
    for (auto& own : user.data.AchievementList) {
        const auto* was = find(before.data.AchievementList, &SAchievement::achievement_pk, own.achievement_pk);
        if (own.now_count != (was ? was->now_count : 0))
            world.send(user,
                       C2G_UPDATE_ACHIEVEMEN_ACK{.Now_Count = own.now_count, .Achievement_PK = own.achievement_pk});
    }
}};

C2G_ACHIEVEMENT_REWARD_ACK claim(World& world, User& user, const C2G_ACHIEVEMENT_REWARD_REQ& request) {
    auto& own =
        require(find(user.data.AchievementList, &SAchievement::achievement_pk, request.Achievement_PK), ERR_NOT_REWARD);
    const auto& row = require(rowOf(own), ERR_NOT_REWARD);
    require(isClaimable(own, row), ERR_NOT_REWARD);
    own.achievement_state = collected;

    const auto kind = static_cast<std::int8_t>(row.MemResultType);
    const auto value = static_cast<std::int32_t>(row.MemResultValue);
    const auto total = grant(world, user, giftOf(row)).total;
    C2G_ACHIEVEMENT_REWARD_ACK ack{
        .Type = kind, .Code = row.MemResultType == Result::Key ? value : total, .Achievement_PK = own.achievement_pk};
    if (row.MemTabType != eAchievementType::Normal) return ack;
    if (row.MemResultType == Result::Cash) user.own().vppoint += value;
    if (row.MemNextCode && !achievementOf(user, row.MemNextCode))
        ack.NextAchievement = addAchievement(world, user, row.MemNextCode, own.now_count);
    return ack;
}

// A cheat: completes an achievement, whose reward is still to be collected. The hook above sends the progress.
C2G_CHEAT_ACHIEVEMENT_ACK cheatAchievement(World&, User& user, const C2G_CHEAT_ACHIEVEMENT_REQ& request) {
    auto& own = require(achievementOf(user, request.AchievementCode), ERR_NOT_REWARD);
    const auto& row = require(rowOf(own), ERR_NOT_REWARD);
    require(own.achievement_state != collected, ERR_NOT_REWARD);
    if (own.now_count < row.MemMaxValue) own.now_count = row.MemMaxValue;
    return {.Achievement_PK = own.achievement_pk};
}

const Handler handlers[] = {claim, cheatAchievement};
}
}
