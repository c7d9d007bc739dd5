#include "tutorial/window_lessons.h"

#include <algorithm>
#include <optional>
#include <span>

#include "app/frame_manager.h"
#include "battle/dungeon_run.h"
#include "data/tables.h"
#include "engine/prefs.h"
#include "features/lobby/event_stack.h"
#include "features/lobby/lobby_manager.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "tutorial/sheet.h"
#include "ui/exit_manager.h"
#include "ui/frame_load.h"
#include "ui/navi_popup_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using Common::eContent, Common::eSceneID, Common::eTutorial;

namespace {
struct LessonFacts {
    eTutorial next{};                   // the lesson that follows
    eTutorial passed{};                 // save point that its end sets, or "+Do=passed" earlier
    std::optional<eSceneID> scene{};    // the lesson waits for this scene
    std::optional<eContent> content{};  // the lesson needs the level that unlocks this
};
struct WindowLesson {
    eTutorial which;
    const char* name;   // of its save point
    const char* sheet;  // null: it only has a save point
    LessonFacts facts{};
};

std::span<const WindowLesson> windowSheets() {
    using enum eTutorial;
    constexpr auto battle = eSceneID::Frame_Battle, town = eSceneID::Frame_Town_0;
    static const WindowLesson all[] = {
        {Start, "Start", "CTutorialStart", {.next = DungeonStage}},
        {DungeonStage, "DungeonStage", "CTutorial_DungeonStage", {.next = SoldierFormation_One}},
        {SoldierFormation_One, "SoldierFormation_One", "CTutorial_BattleReady", {.next = Battle}},
        {Battle, "Battle", "CTutorial_BattleFirst", {.passed = Start, .scene = battle}},
        {SoldierFormation_Two, "SoldierFormation_Two", "CTutorial_SoldierPosition", {.next = Battle_FriendSummon}},
        {SoldierFormation_FriendSummon, "SoldierFormation_FriendSummon", "CTutorial_FriendSummon"},
        {Battle_FriendSummon,
         "Battle_FriendSummon",
         "CTutorial_FriendSummonBattle",
         {.passed = SoldierFormation_Two, .scene = battle}},
        {Battle_SoldierUpGrade,
         "Battle_SoldierUpGrade",
         "CTutorial_Battle_SoldierUpGrade",
         {.next = Auto_BattleReady, .passed = Battle_SoldierUpGrade}},
        {Auto_BattleReady, "Auto_BattleReady", "CTutorial_AutoBattleReady", {.next = Auto_Battle}},
        {Auto_Battle, "Auto_Battle", "CTutorial_AutoBattle", {.passed = Auto_BattleReady, .scene = battle}},
        {ItemEquip, "ItemEquip", "CTutorial_ItemEquip", {.passed = ItemEquip}},

        {HellDungeon, "HellDungeon", "CTutorial_HellDungeon"},
        {InfinityTower, "InfinityTower", "CTutorial_InfinityTower", {.content = eContent::DestinyTower}},
        {TownAdmission, "TownAdmission", "CTutorial_TwonAdmission", {.next = Town, .content = eContent::Guild}},
        {Town, "Town", "CTutorial_Town", {.scene = town}},
        {Siege, "Siege", "Ctutorial_Siege"},
        {Arena, "Arena", nullptr, {.content = eContent::Arena}},
        {WeekDun, "WeekDun", "CTutorial_WeekDungeon", {.content = eContent::Weekly}},
        {SoldierEvolution, "SoldierEvolution", "CTutorial_SoldierEvolution"},
        {SoldierUpGrade, "SoldierUpGrade", "CTutorial_SoldierUpGrade"},
        {SoldierCombine, "SoldierCombine", "CTutorial_SoldierCombine"},
        {SoldierTranscendence, "SoldierTranscendence", "CTutorial_SoldierTranscendence"},
        {Quest, "Quest", "CTutorial_Quest"},
        {SiegeReady, "SiegeReady", "CTutorial_SiegeReady"},
        {ItemEnchant, "ItemEnchant", "CTutorial_ItemUpGrade"},
        {ItemRankUp, "ItemRankUp", "CTutorial_ItemRankUp"},
        {ItemMix, "ItemMix", "CTutorial_ItemMix"},
    };
    return all;
}
const WindowLesson& lessonOf(eTutorial which) {
    static const WindowLesson none{};
    const auto all = windowSheets();
    const auto found = std::ranges::find(all, which, &WindowLesson::which);
    return found == all.end() ? none : *found;
}

// The save points of the first lessons, in their order. The player continues with the first lesson whose save point
// isn't set.
constexpr eTutorial firstLessons[] = {eTutorial::Start, eTutorial::SoldierFormation_Two,
                                      eTutorial::Battle_SoldierUpGrade, eTutorial::Auto_BattleReady,
                                      eTutorial::ItemEquip};

std::string savePoint(eTutorial lesson) { return server().GetAccountID() + lessonOf(lesson).name; }

// Gives the made-up player of the first lessons what this lesson needs.
void lend(eTutorial lesson) {
    const auto setLevels = [](std::initializer_list<int> levels) {
        for (std::int64_t key = 1; const int level : levels) roster().ChangeLevel(key++, level);
    };
    auto& manager = CPlayerManager::GetInst();
    switch (lesson) {
        using enum eTutorial;
        case Start: return roster().Dungeon_SoldierFormation_Init();
        case SoldierFormation_Two: return setLevels({2, 2});
        case Battle_SoldierUpGrade: manager.PlayerGold(3000); return setLevels({4, 4, 3});
        case Auto_BattleReady:
            manager.PlayerGold(0);
            dungeonRun().SelectFriend.reset();
            return setLevels({4, 4, 3});
        case ItemEquip: manager.BackUpLevel = player().Level = 2; return setLevels({5, 5, 4});
        default: return;
    }
}

void setPassedSavePoint(eTutorial lesson) {
    const auto passed = lessonOf(lesson).facts.passed;
    if (passed != eTutorial::None) windowLessons().TutorialSavePoint(passed);
}
const LessonAction passed{"passed", [](const std::string&) { setPassedSavePoint(runningLesson.MemTutorialState); }};
}

eTutorial CGUITutorialMgr::named(const std::string& name) {
    for (auto& lesson : windowSheets())
        if (lesson.name == name) return lesson.which;
    return eTutorial::None;
}

void CGUITutorialMgr::Open(eTutorial state, int stagenumber) {
    const auto* sheet = lessonOf(state).sheet;
    if (!sheet) return;
    if (runningLesson.MemBattleTutorialEnd) lend(state);
    const auto onEnd = [state](bool done) { GetInst().ended(state, done); };
    if (lessons().play(sheet, CLessons::By::player, onEnd, stagenumber) && lessons().isRunning())
        runningLesson.MemTutorialState = state;
}

void CGUITutorialMgr::ended(eTutorial lesson, bool done) {
    using enum eTutorial;
    const auto& facts = lessonOf(lesson).facts;
    runningLesson.MemTutorialState = None;
    if (!done) return restorePlayer();
    setPassedSavePoint(lesson);
    if (lesson == ItemEquip) return restorePlayer();
    if (facts.next == None) return;
    if (lessonOf(facts.next).facts.scene)
        runningLesson.MemTutorialState = facts.next;
    else
        Open(facts.next);
}

void CGUITutorialMgr::sceneFadesIn(eSceneID scene) {
    using enum eTutorial;
    if (scene == eSceneID::Frame_Load) return;
    if (const auto waits = std::exchange(runningLesson.MemTutorialState, None);
        waits != None && lessonOf(waits).facts.scene == scene)
        return Open(waits);
    if (!runningLesson.MemBattleTutorialEnd || scene != eSceneID::Frame_Lobby) return;
    BattleTutorialStart();
    if (runningLesson.MemTutorialState == None) restorePlayer();
}

// Loads the real player's data again. Without a connection, the next login does so.
void CGUITutorialMgr::restorePlayer() {
    if (!std::exchange(runningLesson.MemBattleTutorialEnd, false) || !server().isLoggedIn()) return;
    server().SendUserDataReq();
    frames().ChangeSceneClass<CFrameLoad_Lobby>(eSceneID::Frame_Load);
}

// The first lessons

void CGUITutorialMgr::BattleTutorialStart() {
    const auto next = std::ranges::find_if(firstLessons, [&](auto one) { return TutorialProcessCheck(one); });
    if (next == std::end(firstLessons)) return;
    Open(*next);
    constexpr auto map = "CGUINormalDungoen";
    if (*next == eTutorial::SoldierFormation_Two && !windows().isOpen(map)) windows().OpenWindow(map);
}

// Lessons that are due once, at a certain level

bool CGUITutorialMgr::isDue(eTutorial lesson) const {
    const auto content = lessonOf(lesson).facts.content;
    return TutorialProcessCheck(lesson) && CExitManager::GetInst().CheckTutorial() &&
           (!content || CPlayerManager::GetInst().unlocked(*content));
}

void CGUITutorialMgr::LobbyContentsStart(eTutorial type) {
    if (!isDue(type)) return;
    navi().QuestNaviClear();  // a quest's hint would lead the player elsewhere
    TutorialSavePoint(type);
    Open(type);
}

// Save points

void CGUITutorialMgr::TutorialSavePoint(eTutorial lesson) { Prefs::set(savePoint(lesson), 1); }
bool CGUITutorialMgr::TutorialProcessCheck(eTutorial lesson) const { return !Prefs::has(savePoint(lesson)); }

// Not called by the game

int CGUITutorialMgr::MemTutorialStageNumber() { return lessons().line(); }

void CGUITutorialMgr::TutorialProcessBtn() {
    Open(eTutorial::Start);
    CPopupManager::GetInst().ClosePopup();
}

// Waits until the next visit if the player has just reached a new level.
void CGUITutorialMgr::LobbyTutorialStart() {
    if (!isLobbyIdle() || std::cmp_not_equal(CPlayerManager::GetInst().BackUpLevel, player().Level)) return;
    LobbyContentsStart(isDue(eTutorial::Arena) ? eTutorial::Arena : eTutorial::WeekDun);
}

void CGUITutorialMgr::LobbyTutorialLevelCheck_BlockWinOpen() {
    using enum eTutorial;
    const auto isNew = [this](eTutorial lesson) {
        return isDue(lesson) && std::cmp_equal(tables().UnlockLevel(*lessonOf(lesson).facts.content), player().Level);
    };
    if (isLobbyIdle() &&
        std::ranges::any_of(std::initializer_list{InfinityTower, TownAdmission, WeekDun, Arena}, isNew))
        INGUIWinMgr::OpenSmallLoading();
}

void CGUITutorialMgr::TutorialSavePointDelete() {
    for (auto& lesson : windowSheets())
        if (lesson.which > eTutorial::HellDungeon) Prefs::remove(savePoint(lesson.which));
}

void CGUITutorialMgr::BattleTutorialSavePointDelete() {
    for (auto lesson : firstLessons) Prefs::remove(savePoint(lesson));
}

void CGUITutorialMgr::BattleTutorialSkip() {
    for (auto lesson : firstLessons) TutorialSavePoint(lesson);
}

void CGUITutorialMgr::PlayerLevelUpEft() {
    if (std::exchange(CLobbyManager::GetInst().MemPlayerLevelUpEftChcek, false))
        windows().OpenWindow("CGUIPlayerLevelUpWin");
}

static C2G_DUNGEON_ENTER_ACK enterResponse(int kind, int code, int exp, int gold) {
    dungeonRun().MemRewardData.MemRewardCode = 1085;
    return {.EnterInfo = {.TotalMonsterDropGold = gold, .RewardType = kind, .RewardValue = code, .DungeonExp = exp}};
}

C2G_DUNGEON_ENTER_ACK CGUITutorialMgr::DungeonOneRewardData() { return enterResponse(1, 1085, 60, 140); }
C2G_DUNGEON_ENTER_ACK CGUITutorialMgr::DungeonTwoRewardData() { return enterResponse(1, 5031, 66, 141); }
C2G_DUNGEON_ENTER_ACK CGUITutorialMgr::DungeonThreeRewardData() { return enterResponse(2, 10001, 72, 142); }
