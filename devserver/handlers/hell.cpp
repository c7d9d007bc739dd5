// The hell stages can be won only a few times a day. Apart from this, they are played like the story's stages: see
// dungeon.cpp.
#include "devserver/hell.h"

#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/story.h"

namespace Server {
namespace {
constexpr int resetPriceStep = 30;  // crystals: the price of a day's first reset, and the increase for each further one

std::vector<SClearDungoenData> clearTries(User& user) {
    std::vector<SClearDungoenData> records;
    for (auto& won : user.data.DungeonDataList)
        if (Story::isHell(won.mapid)) {
            won.clearcount = 0;
            records.push_back(won);
        }
    return records;
}

void resetTries(User& user, int resets) {
    user.data.HellInitCount = resets;
    user.data.HellInitSpend = resetPriceStep * (resets + 1);
    clearTries(user);
}

bool hasUsedTries(const User& user) {
    return std::ranges::any_of(user.data.DungeonDataList,
                               [](auto& won) { return Story::isHell(won.mapid) && won.clearcount > 0; });
}

const NewDay resetHellTries{[](World&, User& user, Day) { resetTries(user, 0); }};

C2G_HELL_DUNGEON_INIT_ACK buyTries(World& world, User& user, const C2G_HELL_DUNGEON_INIT_REQ&) {
    require(hasUsedTries(user), ERR_HELLKEY_ALLCOUNT);
    pay(world, user, Goods::crystals, user.data.HellInitSpend);
    resetTries(user, user.data.HellInitCount + 1);
    return {.ChangeCash = user.own().cash,
            .NextSpendCash = user.data.HellInitSpend,
            .HallInitCount = user.data.HellInitCount};
}

C2G_CHEAT_HELLDUNGEON_RESET_ACK cheatTries(World&, User& user, const C2G_CHEAT_HELLDUNGEON_RESET_REQ&) {
    return {.ClearList = clearTries(user)};
}

const Handler handlers[] = {buyTries, cheatTries};
}

bool hasHellTries(const User& user, std::int32_t stage) {
    const auto limit = tables().GetVipOtherData(Common::eVipContents::eHellDungeonTry, user.own().vip_level);
    const auto* won = find(user.data.DungeonDataList, &SClearDungoenData::mapid, stage);
    return (won ? won->clearcount : 0) < (limit ? limit->Value : 0);
}

}
