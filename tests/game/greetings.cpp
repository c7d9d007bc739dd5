#include "ui/greetings.h"

#include "engine/prefs.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
// Opens a window with each of its greetings, whose first text is `first`, to check that they fit.
std::vector<SweepCase> eachGreeting(const char* window, int first, int count) {
    std::vector<SweepCase> cases;
    for (int i = 0; i < count; ++i)
        cases.emplace_back(window, [=] {
            Prefs::set(fmt::format("Greeting{}", first), i);
            Prefs::set(fmt::format("{}_PT1", player().accountpk), 3);  // the reward of the guide's first quest waits
        });
    return cases;
}
// The texts about a finished quest and a new level never vary.
const auto notices = eachGreeting("CNGUIQuestNotice", 709, 1);
const auto levels = eachGreeting("CGUIPlayerLevelUpWin", 46, 1);
const auto summons = eachGreeting("CUIShopSummonUI", 96367, 6);
const auto lessonEnds = eachGreeting("CGUITutorialNPCTalk", 97258, 8);
}

TEST(Greetings, AllAreShownBeforeOneRepeats) {
    Prefs::clear();
    std::vector<int> shown;
    for (int i = 0; i < 4; ++i) shown.push_back(nextGreeting({30, 10, 20}));
    EXPECT_EQ(shown, (std::vector{30, 10, 20, 30}));
}
