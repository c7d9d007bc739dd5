#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/singleton.h"
#include "engine/sound.h"

// Plays the background music and up to eight other sounds at once. A code is a key of the sound table.
class FModManager : public CSingleton<FModManager> {
public:
    // Music continues, also through scene changes, until other music starts.
    void PlaySoundBgm(const std::string& name, float volume);
    void BGMOption(bool on);
    void EffectOption(bool on) { m_EffectOption = on; }

    // Returns false if sounds are off. If all eight sources are busy, the sound is left out.
    bool PlaySoundEffect(std::uint32_t code);
    bool PlaySoundUI(std::uint32_t code);       // also false if it was played a moment ago
    void click();                               // the sound of a button, unless it has just played its own
    void PlaySndName(const std::string& name);  // a line of the prologue

    using Clip = std::shared_ptr<const SoundClip>;
    Clip LoadEffectSoundSet(std::uint32_t code);  // kept until the scene ends

    void PathSoundRelease() { MemPathSound.clear(); }  // frees the lines of the prologue
    void Release();                                    // called when the scene ends

private:
    Source& ensureSource(Ref<Source>& source, const std::string& name);
    Source* findIdleSource();
    void play(std::uint32_t code);

    Ref<Source> MemBGM, MemCreatedEffSound[8];
    std::map<std::uint32_t, Clip> MemSoundDictionary;
    std::map<std::string, Clip> MemPathSound;
    std::map<std::uint32_t, double> MemLastHeard;  // when each sound was last played
    bool m_BGMOption = true, m_EffectOption = true;
    std::uint32_t MemPrevKey = 0;  // the last sound that PlaySoundUI was asked for, and when
    double MemPrevKeyTime = 0;
};
