// The commands of a walk that play lessons.
#include "engine/clock.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "tools/walk/walker.h"
#include "tutorial/feature_lessons.h"
#include "tutorial/intro_siege.h"
#include "tutorial/quest_lessons.h"
#include "tutorial/quests.h"
#include "tutorial/sheet.h"
#include "tutorial/window_lessons.h"
#include "ui/window_manager.h"

namespace Walk {
namespace {
// Starts a lesson by the number of its quest, by its name (of a window, a feature or a QuestLesson), or by its sheet.
void startLesson(const std::string& name) {
    const auto* quest = CTutorialMngr::find(std::atoi(name.c_str()));
    const auto ofWindow = CGUITutorialMgr::named(name);
    const auto ofFeature = CTutorialManager::named(name);
    const auto* lesson = QuestLesson::named(name);
    if (quest)
        CTutorialMngr::GetInst().Open(*quest);
    else if (ofWindow != Common::eTutorial::None)
        windowLessons().Open(ofWindow);
    else if (ofFeature != Common::eTutorialNavi::None)
        CTutorialManager::GetInst().StartTutorial(ofFeature);
    else if (lesson)
        lesson->start();
    else
        lessons().play(name, CLessons::By::player);
}

void playLesson(Walker& walker, const Words& words) {
    walker.waitFor("all requested windows to open", [] { return !windows().waiting(); });
    if (words[0] == "CWarfareTutorialManager") {
        frames().ChangeSceneClass<CFrameLoad_IntroWarfare>(Common::eSceneID::Frame_Load);
    } else {
        startLesson(words[0]);
        if (!lessons().isRunning())
            fail("the lesson {} doesn't start: it doesn't exist, or this player has already had it", words[0]);
    }
    walker.frame();
}

// Popups that may come in between, and the buttons that close them
constexpr std::pair<const char*, const char*> notices[] = {{"CPopup", "PopupBg/CancelBtn"},
                                                           {"CPopup", "PopupBg/OkBtn"},
                                                           {"CGUINaviPopupWin", "Body/Button"},
                                                           {"CNGUIQuestDirect", "Skip"},
                                                           {"CGUICharGrowth_UI_Lock_Popup", "Body/Btn_Cancel"}};

// Taps what the lesson points at, reads its texts and closes popups, up to the given line or to the end of the lesson
// and all that follow it.
void learn(Walker& walker, const Words& words) {
    const bool inVain = !words.empty() && words[0] == "in";
    const int last = words.empty() || inVain ? 0 : std::stoi(words[0]);
    double lastTap = -1;
    for (int frames = 0; lessons().isRunning() && (!last || lessons().line() < last); ++frames) {
        if (frames > 6000) fail("the lesson {} doesn't get past line {}", lessons().name(), lessons().line());
        auto* next = lessons().tapTarget();
        for (auto& [name, button] : notices)
            if (const auto* notice = windows().find(name); !next && notice && notice->MemOpen && notice->MemWin)
                if (auto* way = notice->MemWin->child(button); way && way->visible()) next = way;
        if (!next && frames % 60 == 50 && World::findVisible("sfx-ui@targetgreen"))
            next = World::findVisible("Char/NormalAtk");  // a fighter awaits a command, but the lesson shows none
        if (next && frames % 10 == 0 && Clock::realNow() - lastTap > 0.3) {  // no faster than a finger
            Touch::tap(*next);
            lastTap = Clock::realNow();
        }
        walker.frame();
    }
    if (!lessons().isRunning() && lessons().lastWasDone() == inVain)
        fail("the lesson {}", inVain ? "was completed, but should have ended early" : "ended before it was completed");
}

constexpr Command inLessons[] = {
    {"lesson NAME", "starts a lesson: a quest's number, a name (eTutorial, eTutorialNavi, QuestLesson) or a layout", 1,
     playLesson},
    {"learn [LINE]", "does what the lesson shows, up to this line or to the end", 0, learn},
    {"learn in vain", "likewise; the lesson must end early, because it can't be completed", 0, {}},
};
}
std::span<const Command> lessonCommands() { return inLessons; }
}
