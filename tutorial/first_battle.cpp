#include "tutorial/first_battle.h"

#include "app/define.h"
#include "app/news.h"
#include "battle/dungeon_run.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/scene_components.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/overlay.h"
#include "battle/hud/start_faces.h"
#include "battle/rules/life.h"
#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/prefs.h"
#include "engine/tween.h"
#include "engine/world.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "tutorial/control.h"
#include "tutorial/sheet.h"
#include "tutorial/talk.h"
#include "ui/window_manager.h"

using Common::eSide;

namespace {
constexpr int MemLv = 30;
// Codes of the soldiers, by place. Their keys are 1 to 6.
constexpr std::uint32_t MemFormation[] = {10005, 10009, 10017, 10007, 10006, 10008};
constexpr std::int64_t gard = 4, ord = 5, nami = 6;  // keys of the soldiers in the second row

// These enemies have no skills, so that the first battle is easy to follow. Ilse, who first appears as an old woman, is
// hidden behind them until the end of the story.
struct Foe {
    std::uint32_t code;
    int place;
    float hp;
};
constexpr Foe foes[] = {{7062, 0, 10000}, {7062, 2, 10000}, {7114, 3, 12000}, {7052, 5, 12000}};
constexpr Foe hiddenFoe{10016, 7, 0};  // Ilse
constexpr std::int64_t firstFoe = 1000000, MemTutorialNpcPK = firstFoe + std::size(foes);
constexpr int foesLevel = 20;

bool linkLost = false;
const Listener<> linkNews[] = {{News::connectionLost, [] { linkLost = true; }},
                               {News::reconnected, [] { linkLost = false; }}};
const Listener firstBattleRuns{News::doesTutorialRun, [](bool& runs) { runs |= battle().firstBattle; }};

// Plays a dialogue and waits for its end. The dialogue doesn't start while the game is paused or a popup is open. If
// the connection breaks, it starts again.
until playDialogue(int talk) {
    return until([talk, started = false]() mutable {
        if (linkLost) {
            started = false;
            return false;
        }
        if (started) return CTalkTutorialManager::GetInst().IsTalk();
        if (Clock::speed() <= 0 || isScreenCovered()) return false;
        CTalkTutorialManager::GetInst().StartTalk(talk);
        started = true;
        return false;
    });
}

// A new player's first battle. It tells a story: a party of legendary heroes saves an old woman from the wind, wins,
// and learns who she is. The player's own soldiers don't take part. However the battle ends, the lobby follows.
class CFrameFirstBattle : public IFrameBattle {
public:
    // Called by the lesson. While the lesson runs and automatic play is on, the battle is paused, as it is during
    // dialogues.
    void pauseForLesson() { pausedByLesson = true; }

private:
    static constexpr std::int64_t seen = 2;  // bit of the player's Tutorial

    Ref<Object> MemSkipBtn, MemTutorialNPC, lamp, MemDorizCamOBJ;
    bool storyStarted = false, fighting = false, won = false;
    float brightness = 1;
    int line = 0;  // the lesson's last known line
    bool friendThanked = false, pausedByLesson = false;
    std::optional<Common::eBattleProc> resumeAt;  // the step of the battle to continue with after a pause

    Mode choose() override {
        linkLost = false;
        battle().SetMecro(false);
        for (auto* choice : {"AutoSkill", "Speed"}) Prefs::set(choice, 0);
        return {.slot = Common::eFormationSlot::Dungeon,
                .hud = &CGUIBattleControl::GetInst(),
                .walksBetweenWaves = true,
                .buffsFirst = true,
                .firstBattle = true,
                .disconnectPolicy = DisconnectPolicy::askPlayer};
    }

    void setUp() override {
        battle().setSpeed(battle().NORMAL_SPEED = 1.5f);
        addSkipButton();
        for (int place = 0; place < std::ssize(MemFormation); ++place) battle().MemBingo[Common::Ally].count(place);
        for (int place = 0; place < std::ssize(MemFormation); ++place)
            CCharMngr::GetInst().Create(
                {.code = MemFormation[place], .key = place + 1, .place = place, .enchant = 40, .level = MemLv + 10});
        showAllies(false);
    }

    Routine opening() override {
        co_await CBattle_StartDunUI::Play();
        showAllies(true);
    }

    bool waveBegins() override {
        if (!std::exchange(storyStarted, true)) run(playStory());
        return fighting;
    }

    void Update() override {
        IFrameBattle::Update();
        MemSkipBtn->show(!won && hud().IsTalk() && !IsEndGame());
        if (fighting && !won && !IsEndGame()) updateLesson();
    }

    // The story

    Routine playStory() {
        createOldWoman();
        co_await playDialogue(1001);  // an old woman is surrounded by the wind's creatures
        director().TutorialZoomCamera();
        co_await realSeconds(0.2f);
        CreateMonster();
        co_await realSeconds(0.2f);
        co_await playDialogue(1004);  // the party waits for the player's command
        co_await realSeconds(0.3f);
        director().BuffOutCamera();
        co_await realSeconds(0.3f);
        fighting = true;

        co_await until{[this] { return onlyIlseRemains(); }};
        celebrate();
        co_await playDialogue(1011);  // they have won
        approachOldWoman();
        co_await seconds(walkTime + 0.1f);
        animateAllies(AniState::Idle);
        co_await playDialogue(1013);  // they offer a light for her lamp

        startTransformation();
        co_await until{[this] { return !oldWoman() || oldWoman()->progress() >= 1; }};
        ChangeDoriz();
        co_await realSeconds(1.2f);
        co_await playDialogue(1016);  // she says who she is
        DorizAttack();
    }

    static CBattleChr& ilse() { return CBattleChr::of(*battle().find(MemTutorialNpcPK)); }

    void createOldWoman() {
        MemTutorialNPC = &FieldLayout::current().anchor(Common::Enemy, hiddenFoe.place).create("Guide");
        MemTutorialNPC->add<Standing>();
        spawnEffect("doriz_02", *MemTutorialNPC);
        lamp = attachEffect("sfx-doriz@idle");
    }
    Animator* oldWoman() const { return MemTutorialNPC->find<Animator>(); }

    Object* attachEffect(const char* effect) {
        auto* attached = oldWoman() ? spawnEffect(effect, *oldWoman()->object().child("Dummy_R")) : nullptr;
        MemTutorialNPC->layer("Enemy");
        return attached;
    }

    static void CreateMonster() {
        auto key = firstFoe;
        const auto create = [&](const Foe& foe) -> CBattleChr& {
            auto& made = *CCharMngr::GetInst().Create({.code = foe.code,
                                                       .key = key++,
                                                       .team = Common::Enemy,
                                                       .place = foe.place,
                                                       .level = foesLevel,
                                                       .wave = battle().MemNowWave});
            made.wrapper().place(vec3(0));
            return made;
        };
        for (auto& foe : foes) {
            auto& made = create(foe);
            auto& status = made.MemChrStatus;
            status.MemOldHp = status.MemHp = status.MemMaxHp = foe.hp;
            made.skills = {};
            made.passives.clear();
            spawnEffect("sfx-ui@appear", made.object(), 3);
        }
        auto& hidden = create(hiddenFoe);
        hidden.MemBattleInfo.TypeTutorial = hidden.MemBattleInfo.StartBuff = true;
        hidden.show(false);
        overlay().Delete(hidden);
    }

    // All enemies except Ilse have fallen. The wave doesn't end by itself, since she is alive.
    static bool onlyIlseRemains() {
        const auto ignoredOrDead = [](auto* one) {
            return one->team() == Common::Ally || one->MemBattleInfo.TypeTutorial || one->MemState == AniState::Dead;
        };
        return std::ranges::all_of(battle().MemCharData, ignoredOrDead) && battle().IsEndAtkAni() &&
               battle().pace.IsState() && CGUIBattleControl::GetInst().IsTalk() && !director().IsEffectCam();
    }

    void celebrate() {
        won = true;
        lessons().stop();
        MemLoadLv = Common::eBattleProc::Intro_Talk1;
        battle().MemNowAtk = 0;
        hud().SetSkillData(0);
        for (auto* one : battle().MemCharData) CBattleChr::of(*one).removeMarkers();
        battle().setSpeed(1);
        overlay().showTopBar(false);  // gauges would cover the faces of the cheering soldiers
        animateAllies(AniState::Victory);
    }

    static void animateAllies(AniState state) {
        for (auto* one : battle().MemCharData)
            if (one->team() == Common::Ally && one->alive()) CBattleChr::of(*one).SetAnimationState(state);
    }

    // The soldiers of the second row and the friend walk up to her. Those who have fallen are revived first.
    static constexpr float walkTime = 1;
    void approachOldWoman() {
        lamp->destroy();  // it has gone out, as the next dialogue says
        constexpr std::pair<std::int64_t, float> walkers[] = {{ord, 9}, {gard, 6}, {nami, 6}, {Define::FRIEND, 2}};
        for (auto [key, distance] : walkers)
            if (auto* one = battle().find(key); one && !one->alive()) one->MemRevivalValue = 10000;
        Rules::revive(battle());
        for (auto [key, distance] : walkers) {
            auto* one = battle().find(key);
            if (!one) continue;
            auto& walker = CBattleChr::of(*one);
            walker.MemAnimator->play("Move");
            tween(walker.wrapper()).move({-distance, 0, 0}, walkTime);
        }
    }

    // Shows the battle through a camera of the story, or through its own again (null).
    void switchCamera(const char* camera) {
        MemDorizCamOBJ->destroy();
        MemDorizCamOBJ = camera ? spawnEffect(camera, ilse().wrapper()) : nullptr;
        director().CamRoot->show(!MemDorizCamOBJ);
        hud().hideAll(camera != nullptr);
        overlay().show(!camera);
    }

    void dim(float to, float seconds) {
        tween(*FieldLayout::current().MemFormation).value(std::exchange(brightness, to), to, seconds, [](float part) {
            const auto scaled = [part](float full) { return static_cast<std::uint8_t>(full * part); };
            World::light({scaled(240), scaled(232), scaled(250)});
        });
    }

    // The scene darkens, and the old woman begins to transform.
    void startTransformation() {
        switchCamera("eregacamani_1");
        dim(0.6f, 2);
        attachEffect("sfx-doriz@appear");
        if (oldWoman()) oldWoman()->play("Appear");
        if (auto* white = INGUIWinMgr::GetAnchorObject("sfx-doriz@white", 0)) white->destroy(5);
    }

    // Replaces the old woman with Ilse.
    void ChangeDoriz() {
        MemTutorialNPC->destroy();
        ilse().show();
        spawnEffect("sfx-doriz@endidle", ilse().dummy("Dummy_R"));
        switchCamera("eregacamidleani_1");
        for (auto* one : battle().MemFormationID[Common::Ally])
            if (one) CBattleChr::of(*one).wrapper().place(vec3(0));
    }

    // Ilse defeats the whole party with one skill: everyone has 1 HP left, and no buffs or passive skills.
    void DorizAttack() {
        switchCamera(nullptr);
        overlay().showTopBar(true);
        overlay().CreateHP(ilse());
        for (auto* one : battle().MemCharData) {
            if (one->team() != Common::Ally || !one->alive()) continue;
            one->MemChrStatus.MemHp = one->MemChrStatus.MemMaxHp = 1;
            one->MemBuffSt = {};
            one->MemBuffList.clear();
            one->passives.clear();
        }
        battle().MemAura = {};
        ilse().MemBattleInfo.TypeTutorial = false;
        ilse().MemReserveSkill = 1;
        ilse().scriptedCamera = "camani_4";
        battle().MemReadyAct = {&ilse()};
        MemLoadLv = Common::eBattleProc::TEAM_TURN_EFFECT;
    }

    // The lesson

    // Plays the lesson. If the connection has broken, the lesson continues at the same line.
    void updateLesson() {
        pausedByLesson = pausedByLesson && lessons().isRunning() && CBattleManager::automatic();
        const bool paused = pausedByLesson || !CTalkTutorialManager::GetInst().IsTalk();
        if (paused && !resumeAt) resumeAt = std::exchange(MemLoadLv, Common::eBattleProc::Intro_Talk1);
        if (!paused && resumeAt) MemLoadLv = *std::exchange(resumeAt, std::nullopt);
        if (battle().MemFriendUserPK && !std::exchange(friendThanked, true)) run(thankFriend());

        if (lessons().isRunning())
            line = lessons().line();
        else if (!linkLost && (!line || !lessons().lastWasDone()))
            lessons().play("tutorial0", CLessons::By::itself, {}, line);
    }

    Routine thankFriend() {
        co_await until{[] { return battle().IsEndAtkAni(); }};
        co_await playDialogue(1015);
    }

    // The end

    static void markSeen() { server().SendTutorial(seen); }

    Routine win() override { return lose(); }
    Routine lose() override {
        lessons().stop();
        hud().hide();
        hud().hideBars();
        overlay().showTopBar(false);
        uncoverBattle();
        dim(0.05f, 1.6f);
        CSceneLoadingManager::GetInst().FadeOutStart(Common::eSceneEffectType::FideInOut, 2);
        co_await until{
            [] { return CSceneLoadingManager::GetInst().GetFadeState() == Common::eFadeID::FI_FadeOutComplate; }};
        leave(Common::eSceneEffectType::NotFade);
    }

    static void leave(Common::eSceneEffectType effect) {
        markSeen();
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load, false, effect);
    }

    bool resumed(bool) override { return true; }  // no pause menu opens

    BattleExit giveUp(bool) override {
        markSeen();
        return {Common::eReturnLobby::GoLobby};
    }

    void addSkipButton() {
        MemSkipBtn = &Assets::builtin<Object>("Prefab/UIIntroSkip")->copy(*INGUIWinMgr::anchor(0, eSide::TopLeft));
        MemSkipBtn->show(false);
        MemSkipBtn->child("SkipBtn")->onClick([] {
            question(854, GetString(4924), 836,
                     [] { leave(Common::eSceneEffectType::FideInOut); });  // skip this story?
        });
    }
};

bool awaitsCommand() { return battle().awaitsCommand(battle().MemNowAtk); }
const LessonCondition commandAwaited{"commandAwaited", awaitsCommand};
const LessonCondition commandGiven{"commandGiven", [] { return !awaitsCommand(); }};
// Switches automatic play off, so that a player who has found the "Auto" button early can still be taught to tap it.
const LessonAction byHand{"byHand", [](const std::string&) {
                              auto* button = World::findVisible("Grid/1Auto");
                              if (button && CBattleManager::automatic()) button->click()(*button);
                          }};
const LessonAction battleWaits{"battleWaits", [](const std::string&) {
                                   if (auto* here = dynamic_cast<CFrameFirstBattle*>(frames().GetNowScene()))
                                       here->pauseForLesson();
                               }};
}

CFrameLoad_FirstBattle::CFrameLoad_FirstBattle() {
    dungeonRun().SelectFriend = {.FriendUserPK = Define::FRIEND, .LeaderCode = 10007, .LeaderLevel = MemLv};
    dungeonRun().SelectDungeon = 1100001;
}

void CFrameLoad_FirstBattle::addParty() {
    for (auto code : MemFormation) add(code);
    for (auto& foe : foes) add(foe.code);
    add(hiddenFoe.code);
}

void CFrameLoad_FirstBattle::enter() {
    frames().ChangeSceneClass<CFrameFirstBattle>(Common::eSceneID::Frame_Battle, true,
                                                 Common::eSceneEffectType::FideInOut, 0, 0);
}
