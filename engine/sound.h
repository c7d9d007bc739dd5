#pragma once
#include "object.h"

// A sound's samples, of one channel or two. Music has none: it is read while it plays.
struct SoundClip {
    int rate = 44100, channels = 1;  // samples a second
    std::vector<std::int16_t> samples;
    float secs() const { return static_cast<float>(length_) / static_cast<float>(rate); }

    // The left channel of a WAV file, or Ogg Vorbis as our packer makes it; null when the file is neither.
    static std::unique_ptr<SoundClip> read(const std::string& file);
    SoundClip() = default;
    SoundClip(const SoundClip&) = delete;
    ~SoundClip();

private:
    friend class Source;
    struct Loaded;
    class Music;
    std::int64_t length_ = 0;                 // in samples of a channel
    std::string music_;                       // its file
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
    void playMusic();
    bool heard() const;
    std::shared_ptr<const SoundClip> clip_;
    float volume_ = 1;
    bool loop_ = false;
    double ends_ = 0;
    int channel_ = -1, opened_ = 0;
};
