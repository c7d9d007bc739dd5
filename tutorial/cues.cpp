// What happens in the shell and moves a lesson on.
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
bool aboutBattles() {
    const auto lesson = runningLesson.MemTutorialState;
    return lesson == eTutorial::Battle || lesson == eTutorial::Battle_FriendSummon || lesson == eTutorial::Auto_Battle;
}

// What is taught is the player's commands, so a battle begins with them.
void playByHand(eSceneID scene) {
    if (scene != eSceneID::Frame_Battle || !aboutBattles()) return;
    battle().SetMecro(false);
    Prefs::set("AutoSkill", 0);
}
const Listener battleStands{News::sceneStands, playByHand};
const LessonSign usefulSkill{"usefulSkill", [] {
                                 const auto* panel = CGUIBattleControl::GetInst().MemBattleBtmRit.get();
                                 return panel && panel->useful(0);
                             }};

const LessonDeed offerFriend{"offerFriend", [](const std::string&) {
                                 auto* panel = CGUIBattleControl::GetInst().MemBattleBtmRit.get();
                                 if (panel) panel->offerFriend();
                             }};

// A battle runs faster while it is taught.
void lessonInBattle() {
    if (!aboutBattles()) return;
    battle().NORMAL_SPEED = CBattleManager::ARENA_SPEED;
    battle().setSpeed(battle().NORMAL_SPEED);
}

// The first siege begins with a lesson on its team.
void windowOpened() {
    const auto& open = windows().opened(eWinType::Window);
    if (!open.empty() && open.back() == "CGUIMatchFormationAttack") windowLessons().beginIfDue(eTutorial::SiegeReady);
}

const Listener<> cues[] = {{News::sceneFadesIn, [] { windowLessons().sceneFadesIn(frames().GetNowSceneID()); }},
                           {News::windowOpened, windowOpened},
                           {News::battleBegins, lessonInBattle}};
}
