#include "tutorial/first_steps.h"

#include "features/dungeon/dungeon_data_mgr.h"
#include "features/shop/purchase.h"
#include "net/server_manager.h"
#include "player/content_open_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "tutorial/quests.h"
#include "tutorial/sheet.h"
#include "ui/window_manager.h"

namespace {
constexpr std::int64_t summonLesson = 4, stageLesson = 8;  // bits of the player's Tutorial
constexpr std::uint32_t freeSummon = 3000;

bool isUnlocked(int content) { return CContentOpenManager::GetInst().CheckContentOpen(content); }
bool isDone(std::int64_t lesson) { return (player().Tutorial & lesson) != 0; }

// The summoned soldier is on the screen, and a tap would continue.
const LessonCondition summoned{"summoned", [] {
                                   for (auto* name : {"CUISummonChar1UI_N", "CUISummonChar1UI_R"}) {
                                       const auto* window = windows().find(name);
                                       auto* hint =
                                           window && window->MemWin ? window->MemWin->child("Label_Info") : nullptr;
                                       if (hint && hint->visible()) return true;
                                   }
                                   return false;
                               }};

void startQuest(int index, CLessons::Ended ended) {
    if (const auto* quest = CTutorialMngr::find(index)) CTutorialMngr::GetInst().Open(*quest, std::move(ended));
}
}

void StartShopTalk() {
    if (!isUnlocked(CContentOpenManager::ShopTap1)) return;
    if (isDone(summonLesson) || !Shop::isFree(freeSummon)) return InitTutorial();
    startQuest(1003, [](bool done) {
        const bool summoned = !Shop::isFree(freeSummon);
        // The free summon is used up, so this lesson must not come again: another summon costs something.
        if (done || summoned) server().SendTutorial(summonLesson);
        if (done && summoned) InitTutorial();
    });
}

// A player who has won a stage, or has more soldiers in the formation than the first four, doesn't need this lesson.
void InitTutorial() {
    if (!isUnlocked(CContentOpenManager::Dungeon) || isDone(stageLesson)) return;
    const auto saveResult = [](bool done) {
        if (done) server().SendTutorial(stageLesson);
    };
    const auto& formation = roster().GetFormation(Common::eFormationSlot::Dungeon);
    const bool knowsTheWay = dungeons().LastDungeon || ownSoldiers(formation).keys.size() > 4;
    knowsTheWay ? saveResult(true) : startQuest(1004, saveResult);
}
