#include "tutorial/first_battle.h"

#include "app/define.h"
#include "battle/dungeon_run.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/overlay.h"
#include "battle/hud/start_faces.h"
#include "engine/assets.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "tutorial/tutorial_manager.h"
#include "ui/window_manager.h"

using Common::eSide;

void CBattleTutorialManager::Init() {
    notBuiltYet("the script of the first battle");
    TutorialState = Common::BattleTutorial::eNONE;
    dungeonRun().SelectFriend = {.FriendUserPK = Define::FRIEND, .LeaderCode = 10007, .LeaderLevel = MemLv};
    dungeonRun().SelectDungeon = 1100001;
}

namespace {
// The player's first battle tells a story. Whatever ends it leads to the lobby.
class CFrameFirstBattle : public IFrameBattle {
    static constexpr std::int64_t seen = 2;  // of the player's lessons
    Ref<Object> MemSkipBtn;

    Mode choose() override {
        return {.slot = Common::eFormationSlot::Dungeon,
                .hud = &CGUIBattleControl::GetInst(),
                .buffsFirst = true,
                .firstBattle = true};
    }

    void setUp() override {
        offerSkip();
        const auto& codes = battleLesson().MemFormation;
        for (int place = 0; place < 9; ++place)
            if (codes[place]) battle().MemBingo[Common::Ally].count(place);
        for (int place = 0; place < 9; ++place)
            if (codes[place])
                CCharMngr::GetInst().Create({.code = codes[place],
                                             .key = battleLesson().MemSerID[place],
                                             .place = place,
                                             .enchant = 40,
                                             .level = battleLesson().MemLv + 10});
        showAllies(false);
    }

    Routine opening() override {
        co_await CBattle_StartDunUI::Play();
        showAllies(true);
    }

    bool waveBegins() override {
        IntroTalk();
        return false;
    }

    // There is no way round this battle into the lobby, so the notice leads back to the title.
    void IntroTalk() {
        notBuiltYet("the first battle");
        battleLesson().TutorialState = Common::BattleTutorial::eINTRO_TALK;
        MemLoadLv = Common::eBattleProc::Intro_Talk1;
        lastNotice(1843, 93050, 1844, [] {
            battleLesson().TutorialState = Common::BattleTutorial::eEND_TUTORIAL;
            CPopupManager::GetInst().ClosePopup();
            server().Logout();
        });
    }

    void Update() override {
        IFrameBattle::Update();
        if (!battleLesson().runs() || !(player().Tutorial & seen)) return;
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load, false,
                                                    Common::eSceneEffectType::FideInOut, 0, 0);
        battleLesson().TutorialState = Common::BattleTutorial::eEND_TUTORIAL;
    }

    static void tellServer() {
        server().SendTutorial(seen);
        roster().SetFormation(Common::eFormationSlot::Dungeon, {Define::FRIEND});
    }

    Routine win() override { return lose(); }
    Routine lose() override {
        hud().hide();
        hud().hideBars();
        overlay().showTopBar(false);
        windows().ClouseWindow("CGUIHelp");
        CSceneLoadingManager::GetInst().FadeOutStart_W(Common::eSceneEffectType::FideInOut, 2);
        co_await until{
            [] { return CSceneLoadingManager::GetInst().GetFadeState() == Common::eFadeID::FI_FadeOutComplate; }};
        tellServer();
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load, false,
                                                    Common::eSceneEffectType::NotFade);
    }

    bool cameBack(bool) override { return true; }  // nothing pauses it

    WayOut giveUp(bool) override {
        tellServer();
        return {Common::eReturnLobby::GoLobby};
    }

    void offerSkip() {
        MemSkipBtn = &Assets::builtin<Object>("Prefab/UIIntroSkip")->copy(*INGUIWinMgr::anchor(0, eSide::TopLeft));
        MemSkipBtn->show(false);
        MemSkipBtn->child("SkipBtn")->onClick([] { question(854, GetString(4924), 836, SkipOK); });  // skip this story?
    }

    // The frame leaves when the server has answered.
    static void SkipOK() {
        tellServer();
        if (auto* camera = director().MemCamChr.get())
            camera->object().place(camera->object().place() + vec3(10000, 0, 0));
        for (auto side : {eSide::Top, eSide::TopLeft, eSide::TopRight}) INGUIWinMgr::anchor(6, side)->show(false);
    }
};
}

void CFrameLoad_FirstBattle::addParty() {
    for (auto code : battleLesson().MemFormation) add(code);
}

void CFrameLoad_FirstBattle::enter() {
    frames().ChangeSceneClass<CFrameFirstBattle>(Common::eSceneID::Frame_Battle, true,
                                                 Common::eSceneEffectType::FideInOut, 0, 0);
}
