#pragma once
#include "engine/singleton.h"

// Plays music and sounds by their codes in the sound table.
class FModManager : public CSingleton<FModManager> {
public:
    void PlaySoundUI(int /*code*/) {}
    void BGMOption(bool /*on*/) {}  // whether the player wants to hear music, and effects
    void EffectOption(bool /*on*/) {}
};
