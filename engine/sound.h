#pragma once
#include "object.h"

// A sound's samples, of one channel.
struct SoundClip {
    int rate = 44100;  // samples a second
    std::vector<std::int16_t> samples;
    float secs() const { return static_cast<float>(samples.size()) / static_cast<float>(rate); }

    static std::unique_ptr<SoundClip> read(const std::string& wav);  // the left channel; null when it is no WAV file
    SoundClip() = default;
    SoundClip(const SoundClip&) = delete;
    ~SoundClip();

private:
    friend class Source;
    struct Loaded;
    mutable std::unique_ptr<Loaded> loaded_;  // as the device wants it
};

// The player's loudspeaker. Until open() has found one, and while it is away, all sounds last as long as ever, in
// silence.
namespace Sound {
void open();
void close();
}

// Plays one sound at a time.
class Source : public Component {
public:
    ~Source() override { stop(); }
    void play(std::shared_ptr<const SoundClip> clip, float volume = 1, bool loop = false);
    void play() { play(clip_, volume_, loop_); }  // the same again, from its start
    void stop();
    bool playing() const;
    void volume(float volume);
    float volume() const { return volume_; }
    const SoundClip* clip() const { return clip_.get(); }

protected:
    void update() override;
    void paused(bool on) override;
    std::unique_ptr<Component> clone() const override { return std::make_unique<Source>(); }

private:
    bool heard() const;
    std::shared_ptr<const SoundClip> clip_;
    float volume_ = 1;
    bool loop_ = false;
    double ends_ = 0;
    int channel_ = -1, opened_ = 0;
};
