#pragma once
#include "app/frame_manager.h"
#include "app/time_manager.h"
#include "engine/prefs.h"
#include "engine/touch.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/lobby/event_stack.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "protocol/codec.h"
#include "tests/game/player.h"
#include "tests/game/scene.h"
#include "tutorial/feature_lessons.h"
#include "tutorial/window_lessons.h"
#include "ui/navi_popup_manager.h"

// A player who has logged in at noon on a Wednesday and is about to enter the lobby. The popup of the day's attendance
// and the lessons that start with a window are already done.
class Lobby : public Scene {
protected:
    Lobby() {
        Prefs::clear();
        Clock::date(std::chrono::sys_days(std::chrono::year(2024) / 5 / 1) + std::chrono::hours(12));
        clearManagers();
        CStringManager::GetInst().Init(Common::eStringType::ja);
        logIn();
        CPlayerManager::GetInst().CheckAttendance();
        windowLessons().TutorialSavePoint(Common::eTutorial::SiegeReady);
        CTutorialManager::GetInst().completeWindowLessons();
    }
    ~Lobby() override {
        frames().DestroyInst();
        clearManagers();
    }

    static DateTime now() { return serverNow(); }

    void enterLobby() {
        frames().ChangeSceneID(Common::eSceneID::Frame_Lobby, false, Common::eSceneEffectType::NotFade, 0, 0);
        for (int i = 0; i < 100 && frames().ChangingScene(); ++i) step();
        ASSERT_FALSE(frames().ChangingScene());
    }
    void step() {
        windows.INGUIWinMgrUpdate();
        frames().UpdateFrame();
        CTimeManager::GetInst().Update();
        World::step(1 / 30.f);
    }
    void advance(float seconds = 0.1f) {
        for (auto count = std::lround(seconds * 30); count > 0; --count) step();
    }

    // Returns the newest request of this type that waits for a response. Requires createConnection().
    template <class Request>
    static std::optional<Request> pendingRequest() {
        const auto found = server().MemDisconnectCheck.find(packetOf<Request>);
        if (found == server().MemDisconnectCheck.end()) return {};
        return decode<Request>(found->second.packets.back().substr(packetHead));
    }

    Ref<Object> at(const std::string& window, const std::string& path) { return windows.find(window)->at(path); }
    std::string text(const std::string& window, const std::string& path) {
        return Ref<Label>(at(window, path))->text();
    }
    bool isVisible(const std::string& window, const std::string& path) { return at(window, path)->visible(); }
    void tap(const std::string& window, const std::string& path) {
        EXPECT_TRUE(Touch::tap(*at(window, path))) << path << " is covered";
        advance();
    }

private:
    static void clearManagers() {
        CPlayerManager::GetInst().DestroyInst();
        INGUIEventStack::GetInst().DestroyInst();
        dungeons().DestroyInst();
        dungeonRun().DestroyInst();
        navi().DestroyInst();
    }
};
