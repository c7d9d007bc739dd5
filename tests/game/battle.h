#pragma once
#include "app/define.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "engine/random.h"
#include "features/dungeon/loading.h"
#include "tests/game/lobby.h"

// Fixture for battles with the real scenes, clips and HUD, but without drawing and without a server.
class Battle : public Lobby {
protected:
    static IFrameBattle& battleFrame() { return *IFrameBattle::current(); }

    Battle() {
        Define::BATTLE_CAM_BASE_SIZE = 1;
        World::scenes({"intro", "path", "title", "lobby", "load", "battle", "town", "warfare", "arena", "raid",
                       "guild_battle", "burning_crusade"});
        World::find("FadeInOut")->keepAcrossScenes();
        enterLobby();
    }
    ~Battle() override { leaveBattle(); }

    // `seed` determines all random numbers.
    void startStage(std::uint32_t stage, bool automatic = true, unsigned seed = 1) {
        dungeonRun().SelectDungeon = stage;
        player().MemClearDungoenData[stage];  // marks the stage as won, so that it shows no dialogues
        startBattle<CFrameLoad_Battle>(automatic, seed);
    }
    // Starts a battle of any kind through its loading scene. The test must have prepared its opponents.
    template <class Loading>
    void startBattle(bool automatic = true, unsigned seed = 1) {
        leaveBattle();
        server().MemLoginState = Common::eLoginState::Unwanted;  // there is no server to connect to
        Random::seed(seed);
        Prefs::set("AutoSkill", automatic);
        frames().ChangeSceneClass<Loading>(Common::eSceneID::Frame_Load, false, Common::eSceneEffectType::NotFade, 0,
                                           0);
        ASSERT_TRUE(within(20, [] { return IFrameBattle::current() && !frames().ChangingScene(); }));
    }

    // Runs the game until `wanted` returns true. Returns false if that takes longer than `seconds`.
    bool within(float seconds, const std::function<bool()>& wanted) {
        for (auto count = std::lround(seconds * 30); count > 0 && !wanted(); --count) step();
        return wanted();
    }
    bool runUntilDecided() {
        return within(700, [] { return battleFrame().IsEndGame(); });
    }

    void leaveBattle() {
        if (!IFrameBattle::current()) return;
        frames().ChangeSceneClass<EmptyFrame>(Common::eSceneID::Frame_Load, false, Common::eSceneEffectType::NotFade, 0,
                                              0);
        within(20, [] { return !frames().ChangingScene(); });
    }

private:
    struct EmptyFrame : IFrameBase {};
};
