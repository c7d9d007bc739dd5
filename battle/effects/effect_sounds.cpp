// Plays a sound when an effect's clip raises the event "efcSound".
#include "app/frame_manager.h"
#include "app/sound_manager.h"
#include "battle/engine/frame_battle.h"

namespace {
// Returns how many stars of the result screen may make a sound: after a dungeon, as many as the player has earned.
int earnedStars() {
    using enum Common::eSceneID;
    switch (frames().GetNowSceneID()) {
        case Frame_Battle: return IFrameBattle::current() ? IFrameBattle::current()->stars() : 0;
        case Frame_Warfare:
        case Frame_Arena: return 3;
        default: return 0;
    }
}

class CEffectSound : public Component {
    void awake() override { answers("efcSound", &CEffectSound::efcSound); }
    void efcSound(int code) {
        if (object().name() != "Star" || num < earnedStars()) FModManager::GetInst().PlaySoundEffect(code);
        ++num;
    }
    int num = 0;
};

class CEffectSoundName : public Component {
    void awake() override { answers("efcSound", &CEffectSoundName::efcSound); }
    void efcSound(const std::string& name) { FModManager::GetInst().PlaySndName(name); }
};

const ComponentClass<CEffectSound> byCode{"CEffectSound"};
const ComponentClass<CEffectSoundName> byName{"CEffectSoundName"}, ofTheIntro{"CEffectSoundIntro"};
}
