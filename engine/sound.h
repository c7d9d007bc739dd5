#pragma once
#include "object.h"

// A sound's samples.
struct SoundClip;

// Plays one sound at a time. Music plays on a source of its own, the rest share eight.
class Source : public Component {
public:
    void play(const SoundClip* clip, float volume = 1, bool loop = false);
    void stop();
    bool playing() const;
    void volume(float volume);
    float volume() const { return volume_; }
    const SoundClip* clip() const { return clip_; }

protected:
    void destroyed() override { stop(); }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Source>(); }

private:
    const SoundClip* clip_ = nullptr;
    float volume_ = 1;
    int channel_ = -1;
};
