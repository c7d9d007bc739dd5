#include "devserver/handler.h"

namespace Server {
namespace {
// The sample friend helps in one battle a day: see dungeon.cpp.
const NewDay resetSampleFriend{[](World&, User& user, Day) { user.own().dailybot = 0; }};

// Notifies the game of a new day, with the achievements that it has reset.
const Changed announceNewDay{[](World& world, const User& before, User& user) {
    if (before.day == user.day) return;
    C2G_DAILY_CLEAR_INFO_ACK notice{.Clear = true,
                                    .NextTime = nextMidnight(world.now),
                                    .HellInitSpend = user.data.HellInitSpend,
                                    .HellInitCount = user.data.HellInitCount,
                                    .NextSiegeTime = nextMonday(world.now),
                                    .NextArenaTime = nextMonday(world.now)};
    for (auto& achievement : user.data.AchievementList) {
        const auto* was = find(before.data.AchievementList, &SAchievement::achievement_pk, achievement.achievement_pk);
        if (was && (was->now_count != achievement.now_count || was->achievement_state != achievement.achievement_state))
            notice.AchievementList.push_back(achievement);
    }
    world.sendBeforeResponse(user, notice);
}};
}
}
