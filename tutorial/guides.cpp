#include "tutorial/guides.h"

#include "battle/engine/battle_manager.h"
#include "features/arena/arena_data_manager.h"
#include "net/server_manager.h"
#include "player/content_open_manager.h"
#include "tutorial/first_steps.h"
#include "tutorial/quests.h"
#include "tutorial/sheet.h"
#include "tutorial/window_lessons.h"

namespace {
enum { toQuests = 10001, toArena = 10004, toCrusade, toSiege };
std::int64_t lessonOf(int quest) { return std::int64_t(16) << (quest - toQuests); }

// The way to what has opened last
void leadOn() {
    const bool hell = CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::HellDun);
    const int index = nextTutorialQuest(player().Tutorial, hell);
    const auto* quest = CTutorialMngr::find(index);
    if (!quest || player().Level < quest->Level || (index == toArena && arena().ChackAreanInitTime())) return;
    battle().SetMecro(false);
    // The first one only shows where the quests are, and comes once; the others until they are followed or skipped.
    const bool once = index == toQuests;
    const auto ended = [index, once](bool done) {
        if (done && !once) server().SendTutorial(lessonOf(index));
    };
    if (CTutorialMngr::GetInst().Open(*quest, ended) && once) server().SendTutorial(lessonOf(index));
}
}

bool beginGuide() {
    if (windowLessons().MemBattleTutorialEnd) return false;
    StartShopTalk();
    if (!lessons().runs()) leadOn();
    return lessons().runs();
}

int nextTutorialQuest(std::int64_t lessons, bool hellIsOpen) {
    const auto done = [&](int quest) { return (lessons & lessonOf(quest)) != 0; };
    const bool begun = (lessons & lessonOf(toQuests) / 2) != 0;
    for (int quest = toQuests; quest <= toSiege; ++quest) {
        if (quest == toCrusade && !hellIsOpen) continue;
        const bool follows = quest == toQuests ? begun : done(quest - 1);
        if (!done(quest) && (follows || (quest == toSiege && !hellIsOpen))) return quest;
    }
    return 0;
}
