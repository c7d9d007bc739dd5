#include "features/shop/summon/media_player_mngr.h"

#include "app/sound_manager.h"
#include "engine/animator.h"
#include "engine/world.h"
#include "player/game_setting_mgr.h"
#include "ui/window_manager.h"

namespace {
constexpr auto movieWindow = "CGUISummon_Movie";

// Covers the screen during a movie: a tap skips it. However this window is closed, the movie stops.
class CGUISummon_Movie : public INGUIWin {
    void Init() override { closeOn(at("Col")); }

    // Movies have no sound, so a clip with the movie's name plays the sounds.
    void Open(const Value& movie) override { Ref<Animator>(at(""))->play(movie.get<std::string>()); }

    // The window with the result shows its content in its first update after the movie. After the back key, the next
    // regular update comes a frame too late, so the window is updated here.
    void Close() override {
        stop();
        if (auto* result = windows().top()) result->Update();
    }
    void Destroy() override { stop(); }

    static void stop() {
        if (auto& movies = CMediaPlayerMngr::GetInst(); movies.IsPlay()) movies.Stop();
    }
};
const WindowClass<CGUISummon_Movie> known{movieWindow};
}

void CMediaPlayerMngr::Init() {
    MemMedia = Ref<Object>(World::root().child("FadeInOut/Camera/Movie"));
    if (MemMedia) MemMedia->onEnd([] { GetInst().OnEnd(); });
}

void CMediaPlayerMngr::Load(const std::string& name) {
    if (!MemMedia) return;
    MembPlay = true;
    MemMedia->show();
    MemMedia->play(name);
    Ref<Label>(MemMedia->at("Hint"))->showText(96400);  // tap to skip
    windows().OpenWindow(movieWindow, name);
    FModManager::GetInst().BGMOption(false);
}

void CMediaPlayerMngr::OnEnd() {
    MembPlay = false;
    windows().ClouseWindow(movieWindow);
    CGameSettingMgr::GameOptionSetting(Common::eGameSettingType::eBgSound);
}

void CMediaPlayerMngr::Stop() {
    UnLoad();
    if (MembPlay) OnEnd();
}

void CMediaPlayerMngr::UnLoad() {
    if (!MemMedia) return;
    MemMedia->release();
    MemMedia->show(false);
}
