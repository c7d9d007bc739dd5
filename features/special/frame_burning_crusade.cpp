#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/effects/effect_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/engine/report.h"
#include "battle/hud/banners.h"
#include "battle/hud/battle_control.h"
#include "engine/device.h"
#include "engine/literal.h"
#include "features/dungeon/requests.h"
#include "features/lobby/scene_story.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/requests.h"
#include "ui/window_manager.h"

namespace {
constexpr SceneStory story{"CGUITutorial_story_1"};

// A battle of the crusade. Both sides start with the hit points that earlier battles have left them, and what is left
// at the end is reported to the server.
class CFrameBurningCrusade : public IFrameBattle {
    Mode choose() override {
        dungeonRun().SelectFriend.reset();
        return {.type = Common::eMapType::Hell,
                .slot = Common::eFormationSlot::HellDun,
                .hud = &CGUIBattleControl::GetInst(),
                .keepsWounds = true,
                .disconnectPolicy = DisconnectPolicy::returnToLobby,
                .title = "VS " + literal(crusade().MemBCEnemyData.PlayerName)};
    }

    // The opponent's soldiers stand on their places from the start. In the crusade they fight without equipment, skill
    // books and the bonuses of their formation board.
    void setUp() override {
        LoadBattle();
        LoadOpponent(crusade().MemBCEnemyData.DuelUserSoldier, true);
        for (auto* one : battle().MemFormationID[Common::Enemy])
            if (one) spawnEffect("sfx-ui@appear", CBattleChr::of(*one).object(), 3);
    }
    Routine opening() override { co_await seconds(0.5f); }

    void FadeInEnd() override {
        IFrameBattle::FadeInEnd();
        story.onSceneLoaded();
    }
    void Update() override {
        if (story.IsTutoStoryFadeOut()) IFrameBattle::Update();
    }

    static std::vector<SBurningCrusadeChar> remainingHealth(Common::eTeamType team) {
        std::vector<SBurningCrusadeChar> all;
        for (auto* one : battle().MemCharData)
            if (one->team() == team) all.push_back({one->MemPkID, Report::percentLeft(*one)});
        return all;
    }

    void report(bool won) {
        FModManager::GetInst().PlaySoundUI(won ? 6007 : 6003);
        SendBurningCrusadeReward(won ? 0 : 1, remainingHealth(Common::Ally), remainingHealth(Common::Enemy));
        markResultSent();
    }

    Routine win() override {
        report(true);
        SendDunPlayInfo(Report::crusade, 0, Report::deadCount(Common::Enemy));
        co_return;
    }

    Routine lose() override {
        report(false);
        hud().hide();
        battle().banners->MemLostBattle.Play();
        co_return;
    }

    void StartBattleReward() override {
        answered = true;
        battle().setSpeed(1);
        if (battle().MemVibration) Device::vibrate();
        if (outcome == Outcome::won) run(showResult());
    }

    static Routine showResult() {
        battle().banners->MemWinBattle.Play();
        co_await seconds(1.5f);
        co_await until{[] { return !battle().banners->MemWinBattle.MemIsPlay; }};
        windows().ALLCloseWindow();
        windows().OpenWindow("CGUIBurning_Crusade_UI_Victory");
    }

    // Nothing is reported, so the opponent's soldiers keep only the wounds of earlier battles.
    BattleExit giveUp(bool) override { return {Common::eReturnLobby::HellNowStage}; }
};

const FrameClass<CFrameBurningCrusade> known{Common::eSceneID::Frame_BurningCrusade};
}
