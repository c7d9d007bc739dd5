#include "tests/server/world.h"

namespace {
struct Lessons : ServerWorld {
    C2G_USER_TUTORIALQUEST_ACK reward(int quest) {
        return ask<C2G_USER_TUTORIALQUEST_ACK>(C2G_USER_TUTORIALQUEST_REQ{.Index = quest});
    }
};
}

TEST_F(Lessons, GuideQuestsPayOnceFromTheirLevelOn) {
    play("past-tutorial", {"level=2", "cash=30"});
    const auto paid = reward(2);
    EXPECT_EQ(std::tuple(paid.Result, paid.Index, paid.Type, paid.Code), std::tuple(0, 2, 3, 40));
    EXPECT_EQ(reward(2).Result, ERR_TUTORIALQUEST_ALREADYSUCCESS);
    EXPECT_EQ(reward(3).Result, ERR_TUTORIALQUEST_NEEDLEVEL);
    for (const int shown : {0, 15, 1003, 10001})
        EXPECT_EQ(reward(shown).Result, ERR_TUTORIALQUEST_ISNOTINEXCELDATABASE) << shown;
    EXPECT_EQ(user().own().cash, 40);

    restart(noon);
    reconnect();
    EXPECT_EQ(reward(2).Result, ERR_TUTORIALQUEST_ALREADYSUCCESS);
}
