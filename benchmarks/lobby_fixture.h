#pragma once
#include "app/frame_manager.h"
#include "app/time_manager.h"
#include "data/load.h"
#include "data/string_manager.h"
#include "engine/assets.h"
#include "engine/screen.h"
#include "engine/world.h"
#include "player/player_manager.h"
#include "tests/game/player.h"
#include "ui/window_manager.h"

// A player in the lobby, on a screen in memory.
class LobbyFixture {
protected:
    LobbyFixture() {
        Assets::setFolders({}, std::filesystem::temp_directory_path() / "hearthmarch-bench");
        loadData(Assets::contentFolder());
        Label::setTextSource(
            [](int id) { return std::pair(GetString(id), CStringManager::GetInst().GetStringSize(id)); });
        Screen::open({.window = false});
        World::reset();
        Assets::builtin<Object>("scenes/lobby")->child("UI Root")->copy(World::root());
        auto& fade = Assets::builtin<Object>("scenes/intro")->child("FadeInOut")->copy(World::root());
        fade.keepAcrossScenes();
        fade.show(false);
        CStringManager::GetInst().Init(Common::eStringType::ja);
        logIn();
        CPlayerManager::GetInst().MemOpenAttendce = false;
        frames().ChangeSceneID(Common::eSceneID::Frame_Lobby, false, Common::eSceneEffectType::NotFade, 0);
        while (frames().ChangingScene()) runFrame();
    }
    ~LobbyFixture() {
        frames().DestroyInst();
        World::reset();
        Screen::close();
    }

    static void runFrame(float seconds = 1 / 60.f) {
        windows().INGUIWinMgrUpdate();
        frames().UpdateFrame();
        CTimeManager::GetInst().Update();
        World::step(seconds);
    }
};
