#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
constexpr int hellResetPrice = 30;  // of the day's first, in crystals

const NewDay dungeons{[](World&, User& user, Day) {
    user.own().dailybot = 0;
    user.data.HellInitSpend = hellResetPrice;
    user.data.HellInitCount = 0;
    for (auto& map : tables().MemHellPartMapData)
        for (const std::int32_t stage : map.PartMapInDungeonID)
            if (auto* record = find(user.data.DungeonDataList, &SClearDungoenData::mapid, stage))
                record->clearcount = 0;
}};

// With the achievements that the day has reset.
const Changed midnight{[](World& world, const User& before, User& user) {
    if (before.day == user.day) return;
    C2G_DAILY_CLEAR_INFO_ACK notice{.Clear = true,
                                    .NextTime = nextMidnight(world.now),
                                    .HellInitSpend = user.data.HellInitSpend,
                                    .HellInitCount = user.data.HellInitCount,
                                    .NextSiegeTime = nextMonday(world.now),
                                    .NextArenaTime = nextMonday(world.now)};
    for (auto& is : user.data.AchievementList) {
        const auto* was = find(before.data.AchievementList, &SAchievement::achievement_pk, is.achievement_pk);
        if (was && (was->now_count != is.now_count || was->achievement_state != is.achievement_state))
            notice.AchievementList.push_back(is);
    }
    world.tellFirst(user, notice);
}};
}
}
