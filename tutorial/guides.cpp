#include "tutorial/guides.h"

#include "app/frame_manager.h"
#include "app/news.h"
#include "battle/engine/battle_manager.h"
#include "battle/news.h"
#include "features/arena/arena_data_manager.h"
#include "net/server_manager.h"
#include "player/content_open_manager.h"
#include "tutorial/first_steps.h"
#include "tutorial/quests.h"
#include "tutorial/sheet.h"
#include "tutorial/window_lessons.h"

using Common::eMapType, Common::eSceneID;

namespace {
enum { toQuests = 10001, toArena = 10004, toCrusade, toSiege };
std::int64_t lessonBit(int quest) { return std::int64_t(16) << (quest - toQuests); }

// Leads the player to the newest part of the game.
void startNextQuest() {
    const bool hell = CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::HellDun);
    const int index = nextTutorialQuest(player().Tutorial, hell);
    const auto* quest = CTutorialMngr::find(index);
    if (!quest || player().Level < quest->Level || (index == toArena && arena().ChackAreanInitTime())) return;
    // The first quest only shows where the quests are, and starts once. The others come back until they are completed
    // or skipped.
    const bool once = index == toQuests;
    const auto ended = [index, once](bool done) {
        if (done && !once) server().SendTutorial(lessonBit(index));
    };
    if (CTutorialMngr::GetInst().Open(*quest, ended) && once) server().SendTutorial(lessonBit(index));
}

// The places to which the other quests lead, in order. A player who fights there doesn't need the quest any more.
constexpr std::pair<eSceneID, eMapType> places[] = {{eSceneID::Frame_Battle, eMapType::Dailly},
                                                    {eSceneID::Frame_Battle, eMapType::Tower},
                                                    {eSceneID::Frame_Arena, eMapType::Arena},
                                                    {eSceneID::Frame_BurningCrusade, eMapType::Hell},
                                                    {eSceneID::Frame_Warfare, eMapType::Warfare}};
void completeQuestOfPlace() {
    const auto place = std::ranges::find(places, std::pair(frames().GetNowSceneID(), battle().MemBattleType));
    if (place == std::end(places) || battle().MemIntroBattle) return;
    const auto lesson = lessonBit(toQuests + 1 + static_cast<int>(place - places));
    if (!(player().Tutorial & lesson)) server().SendTutorial(lesson);
}
const Listener fights{News::battleBegins, completeQuestOfPlace};

const Listener mayBegin{News::guideMayBegin, [](bool& begun) {
                            if (runningLesson.MemBattleTutorialEnd) return;
                            StartShopTalk();
                            if (!lessons().isRunning()) startNextQuest();
                            begun = lessons().isRunning();
                        }};
}

int nextTutorialQuest(std::int64_t lessons, bool hellIsOpen) {
    const auto done = [&](int quest) { return (lessons & lessonBit(quest)) != 0; };
    const bool firstStageShown = (lessons & lessonBit(toQuests) / 2) != 0;  // the bit that InitTutorial() sets
    for (int quest = toQuests; quest <= toSiege; ++quest) {
        if (quest == toCrusade && !hellIsOpen) continue;
        const bool previousDone = quest == toQuests ? firstStageShown : done(quest - 1);
        if (!done(quest) && (previousDone || (quest == toSiege && !hellIsOpen))) return quest;
    }
    return 0;
}
