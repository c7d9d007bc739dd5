#include "features/shop/summon/media_player_mngr.h"

#include "app/sound_manager.h"
#include "engine/animator.h"
#include "engine/world.h"
#include "player/game_setting_mgr.h"
#include "ui/window_manager.h"

namespace {
constexpr auto movieWindow = "CGUISummon_Movie";

// Takes the tap that skips a movie. However it goes, the movie goes with it.
class CGUISummon_Movie : public INGUIWin {
    void Init() override { closeOn(at("Col")); }

    // A movie has no sound of its own: a clip of its name plays along.
    void Open(const Value& movie) override { Ref<Animator>(at(""))->play(movie.get<std::string>()); }

    // The result shows itself at once: after the back key, its own turn in this frame is over.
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
    Ref<Label>(MemMedia->at("Hint"))->say(96400);  // tap to skip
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
