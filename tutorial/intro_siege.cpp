#include "tutorial/intro_siege.h"

#include "app/news.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/test_battles.h"
#include "engine/assets.h"
#include "features/siege/frame_warfare.h"
#include "features/siege/match_data.h"
#include "net/server_manager.h"
#include "tutorial/first_battle.h"
#include "tutorial/pretended_state.h"
#include "tutorial/talk.h"
#include "ui/window_manager.h"

namespace {
// Shows the name of the place where the camera arrives.
class CTutorialIntroCamera : public Component {
public:
    CTutorialIntroCamera() { answers("StartEffect", &CTutorialIntroCamera::StartEffect); }
    void StartEffect() {
        auto* MemEffect = object().child("Effect");
        if (!MemEffect) return;
        MemEffect->child("name/village_text")->get<Label>()->showText(1672);
        MemEffect->show();
    }

private:
    std::unique_ptr<Component> clone() const override { return std::make_unique<CTutorialIntroCamera>(); }
};
const ComponentClass<CTutorialIntroCamera> camera{"CTutorialIntroCamera"};

// A siege that tells a story. The player's soldiers are too strong to fall, and after the first turn the defenders have
// almost no HP left. The first battle follows.
class CFrameIntroWarfare : public CFrameWarfare {
    static constexpr std::int64_t seen = 1;  // bit of the player's Tutorial

    Ref<Object> MemSkipBtn;
    int lastDialogue = 0;

    Mode choose() override {
        sieges().MatchUserDataClear();
        auto mode = CFrameWarfare::choose();
        mode.pausesWhenAway = true;
        mode.disconnectPolicy = DisconnectPolicy::continueScene;
        mode.title = GetString(1672);
        return mode;
    }

    void setUp() override {
        MemSkipBtn =
            &Assets::builtin<Object>("Prefab/UIIntroSkip")->copy(*INGUIWinMgr::anchor(0, Common::eSide::TopLeft));
        MemSkipBtn->place(0, -84);  // below the name of the place and the turn
        MemSkipBtn->child("SkipBtn")->onClick([] { leave(); });

        constexpr float allyHp = 100000;
        const auto& armies = CTESTWarfare::GetInst();
        auto key = PretendedState::idOffset;  // keys that no real soldier has
        const auto createArmy = [&](std::span<const std::uint32_t> codes, Common::eTeamType team) {
            for (int place = 0; const auto code : codes) {
                if (auto* one = code ? CCharMngr::GetInst().Create(
                                           {.code = code, .key = ++key, .team = team, .place = place, .level = 30})
                                     : nullptr;
                    one && team == Common::Ally)
                    one->MemChrStatus.MemHp = allyHp;
                ++place;
            }
        };
        createArmy(armies.MemAtkFormation, Common::Ally);
        createArmy(armies.MemDefFormation2, Common::Enemy);
        for (int place = 0; place < 4; ++place) {
            CCharMngr::GetInst().CreateSiege(armies.MemAtkWeapon[place], ++key, place, 0);
            CCharMngr::GetInst().CreateGarrison(armies.MemDefWeapon[place], ++key, place, 0);
        }
    }

    Routine opening() override {
        auto* place = INGUIWinMgr::GetAnchorObject("tutorial_place", 0);
        place->get<CTutorialIntroCamera>()->StartEffect();
        co_await seconds(2);
        place->destroy();
    }

    // Plays a dialogue. The battle calls this in every frame until it returns true: the dialogue is over.
    bool playDialogue(int dialogue) {
        if (std::exchange(lastDialogue, dialogue) != dialogue) CTalkTutorialManager::GetInst().StartTalk(dialogue);
        return CTalkTutorialManager::GetInst().IsTalk();
    }
    bool waveBegins() override { return playDialogue(1003); }

    void turnBegins() override {
        CFrameWarfare::turnBegins();
        if (battle().MemNowTurn == 1) return;
        for (auto* one : battle().MemCharData)  // the remaining defenders fall at the next hit
            if (one->team() == Common::Enemy && one->isSoldier() && one->alive()) one->MemChrStatus.MemHp = 1;
    }
    bool beforeActions() override { return playDialogue(1004) && CFrameWarfare::beforeActions(); }

    void Update() override {
        CFrameWarfare::Update();
        MemSkipBtn->show(hud().IsTalk() && !IsEndGame());
    }

    Routine lose() override { return win(); }
    Routine win() override {
        battle().setSpeed(1);
        co_await until{[this] { return playDialogue(1005); }};
        surrender();
        co_await seconds(4);
        leave();
    }

    static void leave() {
        server().SendTutorial(seen);
        frames().ChangeSceneClass<CFrameLoad_FirstBattle>(Common::eSceneID::Frame_Load, false,
                                                          Common::eSceneEffectType::FideInOut, 0.2f);
    }
    BattleExit giveUp(bool) override {
        server().SendTutorial(seen);
        return {Common::eReturnLobby::GoLobby};
    }
    BattleExit giveUpOffline() override { return giveUp(true); }
};

const Listener siegeRuns{News::doesTutorialRun, [](bool& runs) { runs |= battle().MemIntroBattle; }};
}

void CFrameLoad_IntroWarfare::step() {
    static constexpr float bar[] = {0, 0, 0.6f, 0.7f, 0.8f, 0.9f, 0.9f, 1};  // progress after each step
    SelectProgressBar(bar[MemLoadState]);
    if (MemLoadState == 4) {
        SetLoadAssetName();
        loadAll();
    } else if (MemLoadState == 7) {
        battle().MemIntroBattle = true;
        frames().ChangeSceneClass<CFrameIntroWarfare>(Common::eSceneID::Frame_Warfare, true,
                                                      Common::eSceneEffectType::FideInOut, 0, 0);
        return;
    }
    ++MemLoadState;
}

void CFrameLoad_IntroWarfare::SetLoadAssetName() {
    const auto& siege = CTESTWarfare::GetInst();
    for (auto codes : std::initializer_list<std::span<const std::uint32_t>>{siege.MemAtkFormation, siege.MemAtkWeapon,
                                                                            siege.MemDefFormation,
                                                                            siege.MemDefFormation2, siege.MemDefWeapon})
        for (auto code : codes) add(code);
}
