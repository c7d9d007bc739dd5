#include "tutorial/quest_lessons.h"

#include "net/server_manager.h"
#include "tutorial/quests.h"
#include "tutorial/sheet.h"

namespace {
constexpr QuestLesson questLessons[] = {
    {"CShopTutorialManager", 9, 1003, 4},
    {"CDungeonTutorialManager", 21, 1004, 8},
    {"CQuickDungeonTutorialManager", 9, 1001},
    {"CSoldierEnchantTutorialManager", 14, 1, 0, 0, "tutorial_training"},
    {"CItemTutorialManager", 8, 2},
    {"CSoldierUpTutorialManager", 15, 3, 0x8000, 0x4000},
    {"CItemUpTutorialManager", 13, 5, 0x2000},
    {"CItemEvolutionTutorialManager", 15, 6, 0x80000},
    {"CSoldierCombineTutorialManager", 14, 9, 0x20000},
    {"CSiegeUpTutorialManager", 15, 12},
    {"CSkillBookCombineTutorialManager", 14, 14, 0x800},
    {"CSkillBookTutorialManager", 7, 0},  // skill books can't be equipped, so this lesson never starts
};

void saveLessons(std::int64_t lesson) {
    if (lesson) server().SendTutorial(lesson);
}
}

const QuestLesson* QuestLesson::named(std::string_view name) {
    const auto found = std::ranges::find(questLessons, name, &QuestLesson::name);
    return found == std::end(questLessons) ? nullptr : found;
}

bool QuestLesson::start() const {
    const auto* row = CTutorialMngr::find(quest);
    const auto ended = [this](bool learned) {
        if (learned) saveLessons(done);
    };
    if (!row || player().Tutorial & begun || !CTutorialMngr::GetInst().Open(*row, ended, sheet)) return false;
    saveLessons(begun);
    return true;
}

// Not called by the game

int QuestLesson::TutorialState() const {
    const auto* row = CTutorialMngr::find(quest);
    return row && lessons().name() == (*sheet ? sheet : row->UIName) ? lessons().line() : end;
}
