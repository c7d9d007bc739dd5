// Starts and continues lessons when something happens elsewhere in the game.
#include "app/frame_manager.h"
#include "battle/engine/battle_manager.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/skill_panel.h"
#include "battle/news.h"
#include "engine/prefs.h"
#include "tutorial/sheet.h"
#include "tutorial/window_lessons.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
bool isBattleLesson() {
    const auto lesson = runningLesson.MemTutorialState;
    return lesson == eTutorial::Battle || lesson == eTutorial::Battle_FriendSummon || lesson == eTutorial::Auto_Battle;
}

// Lessons about battles teach the commands, so these battles start with automatic play switched off.
void disableAutoPlay(eSceneID scene) {
    if (scene != eSceneID::Frame_Battle || !isBattleLesson()) return;
    battle().SetMecro(false);
    Prefs::set("AutoSkill", 0);
}
const Listener sceneReady{News::sceneLoaded, disableAutoPlay};
const LessonCondition usefulSkill{"usefulSkill", [] {
                                      const auto* panel = CGUIBattleControl::GetInst().MemBattleBtmRit.get();
                                      return panel && panel->isUseful(0);
                                  }};

const LessonAction offerFriend{"offerFriend", [](const std::string&) {
                                   auto* panel = CGUIBattleControl::GetInst().MemBattleBtmRit.get();
                                   if (panel) panel->showFriendButton();
                               }};

// Battles are faster during a lesson.
void speedUpLessonBattle() {
    if (!isBattleLesson()) return;
    battle().NORMAL_SPEED = CBattleManager::ARENA_SPEED;
    battle().setSpeed(battle().NORMAL_SPEED);
}

// When the player first prepares a siege, a lesson explains the formation.
void startSiegeLesson() {
    const auto& open = windows().opened(eWinType::Window);
    if (!open.empty() && open.back() == "CGUIMatchFormationAttack")
        windowLessons().LobbyContentsStart(eTutorial::SiegeReady);
}

const Listener<> cues[] = {{News::sceneFadesIn, [] { windowLessons().sceneFadesIn(frames().GetNowSceneID()); }},
                           {News::windowOpened, startSiegeLesson},
                           {News::battleBegins, speedUpLessonBattle}};
}
