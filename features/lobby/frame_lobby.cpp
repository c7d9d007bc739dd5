#include "features/lobby/frame_lobby.h"

#include "app/build_setting.h"
#include "app/sound_manager.h"
#include "app/time_manager.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "engine/world.h"
#include "features/arena/panther_manager.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/lobby/event_stack.h"
#include "features/lobby/lobby_manager.h"
#include "features/lobby/lobby_windows.h"
#include "features/lobby/scene_story.h"
#include "features/social/chat_manager.h"
#include "player/game_setting_mgr.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/loading_windows.h"
#include "ui/window_manager.h"

static const FrameClass<CFrameLobby> known{Common::eSceneID::Frame_Lobby};

namespace {
void showProgress(float part) {
    if (auto* loading = windows().find<CGUILoading_BG>("CGUILoading_BG"); loading && loading->MemWin)
        loading->progress(part);
}

constexpr SceneStory story{"CGUITutorial_story_2"};
}

void CFrameLobby::Initialize() {
    dungeonRun().DungeonGuildRaid = DUNGEON_TYPE::none;
    CPlayerManager::GetInst().MemNextKeyTime = (serverNow() + std::chrono::minutes(10)).ticks;
    battle().MemIntroBattle = false;
    CGameSettingMgr::GameGraohicSetting();
    World::light({225, 225, 225});

    for (auto& one : lobbyWindows) {
        windows().Create(one.ClassName, one.AssetName, one.CamIndex, one.Side, Common::eWinType::BackGroundWin, true);
        windows().OpenWindow(one.ClassName);
    }
    if (auto* cheat = World::root().child("UI Root/Camera_1/Anchor-Center/Cheat")) {
        cheat->onClick(CheatDelegate);
        cheat->show(CBuildSettingManger::GetInst().GetBuildType() != Common::eBuildType::Live);
    }

    // The windows of the previous scene are forgotten, or the back key would try to close them. A message that the
    // player is still reading stays.
    std::erase_if(windows().MemOpenList, [](auto& name) { return name != "CPopup"; });
    INGUIEventStack::GetInst().ChackLobbyOpenStack();

    FModManager::GetInst().PlaySoundBgm("F_Lobby", 0.7f);
    chat().MemChatMode = CChatManager::normal;
    ownItems().DeleteFriendItem();
    showProgress(0.9f);
    chat().InitDisplayWin();
}

bool CFrameLobby::AfterLoad() {
    showProgress(1);
    return !windows().waiting();
}

// Updates at once, so that the first automatic popup is already open when the loading screen disappears.
void CFrameLobby::FadeInEnd() {
    story.onSceneLoaded();
    Update();
}

void CFrameLobby::Update() {
    if (!story.IsTutoStoryFadeOut()) return;
    INGUIEventStack::GetInst().Update();
    hall().Update();
}

void CFrameLobby::Release() {
    CLoadAssetBundle::GetInstance().DestroyAsset("lobbybgui");
    chat().CloseDisplay();
    windows().SceneWindowClear();
    CLobbyManager::GetInst().LobbyReset();
    CCharMngr::GetInst().DeleteUnusingCharAsset();
}

void CFrameLobby::Destroy() { roster().DestroyInst(); }

void CFrameLobby::CheatDelegate() { windows().OpenWindow("CGUICheatManager"); }
