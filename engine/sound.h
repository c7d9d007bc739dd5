#pragma once
#include "object.h"

// A sound's samples, mono or stereo. Music has none: it is decoded while it plays.
struct SoundClip {
    int rate = 44100, channels = 1;  // rate: samples per second
    std::vector<std::int16_t> samples;
    float secs() const { return static_cast<float>(length_) / static_cast<float>(rate); }

    // Reads the left channel of a WAV file, or an Ogg Vorbis file as the packer makes it. Null if it is neither.
    static std::unique_ptr<SoundClip> read(const std::string& file);
    SoundClip() = default;
    SoundClip(const SoundClip&) = delete;
    ~SoundClip();

private:
    friend class Source;
    struct Loaded;
    class Music;
    std::int64_t length_ = 0;                 // in samples per channel
    std::string music_;                       // the bytes of its file, if it is music
    mutable std::unique_ptr<Loaded> loaded_;  // converted for the audio device
};

// The audio device. Until open() has found one, and whenever it is gone, sounds take their usual time in silence.
namespace Sound {
void open();
void close();
}

// Plays one sound at a time.
class Source : public Component {
public:
    ~Source() override { stop(); }
    void play(std::shared_ptr<const SoundClip> clip, float volume = 1, bool loop = false);
    void play() { play(clip_, volume_, loop_); }  // repeats the last sound from the start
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
    void playMusic();
    bool isAudible() const;
    std::shared_ptr<const SoundClip> clip_;
    float volume_ = 1;
    bool loop_ = false;
    double endsAt_ = 0;
    int channel_ = -1, deviceSession_ = 0;
};
