#include "app/sound_manager.h"

namespace {
// Lets the clips of a window play sounds: "at 0.3s Sound 6025".
class ClipSounds : public Component {
    void awake() override { answers("Sound", &ClipSounds::Sound); }
    void Sound(std::uint32_t code) { FModManager::GetInst().PlaySoundUI(code); }
};

const ComponentClass<ClipSounds> known{"ClipSounds"};
}
