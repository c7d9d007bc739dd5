#include "sound.h"

#include <SDL_mixer.h>

#include "assets.h"
#include "clock.h"
#include "log.h"

namespace {
bool device = false;
constexpr int channels = 24;  // more than the sources that the game has
}

struct SoundClip::Loaded {
    std::vector<std::uint8_t> bytes;
    Mix_Chunk chunk{};
};

SoundClip::~SoundClip() {
    if (loaded_ && device)
        for (int i = 0; i < channels; ++i)
            if (Mix_GetChunk(i) == &loaded_->chunk) Mix_HaltChannel(i);
}

std::unique_ptr<SoundClip> SoundClip::read(const std::string& wav) {
    SDL_AudioSpec is;
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(wav.data(), static_cast<int>(wav.size())), 1, &is, &bytes, &size))
        return nullptr;
    SDL_AudioCVT to;
    auto clip = std::make_unique<SoundClip>();
    clip->rate = is.freq;
    const bool known = is.freq > 0 && is.channels > 0 &&
                       SDL_BuildAudioCVT(&to, is.format, is.channels, is.freq, AUDIO_S16SYS, is.channels, is.freq) >= 0;
    if (known) {
        std::vector<std::uint8_t> room(std::size_t(size) * std::max(to.len_mult, 1));
        std::copy_n(bytes, size, room.data());
        to.buf = room.data();
        to.len = to.len_cvt = static_cast<int>(size);
        if (to.needed) SDL_ConvertAudio(&to);
        const auto* samples = reinterpret_cast<const std::int16_t*>(room.data());
        for (int i = 0; i + is.channels <= to.len_cvt / 2; i += is.channels) clip->samples.push_back(samples[i]);
    }
    SDL_FreeWAV(bytes);
    return clip->samples.empty() ? nullptr : std::move(clip);
}

std::shared_ptr<SoundClip> AssetKind<SoundClip>::make(const std::string& name, const std::string& bytes) {
    std::shared_ptr<SoundClip> clip = SoundClip::read(bytes);
    if (!clip) Log::error("sound {} is damaged", name);
    return clip;
}

void Sound::open() {
    if (device) return;
    device = Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
    if (device)
        Mix_AllocateChannels(channels);
    else
        Log::note("there is no sound: {}", Mix_GetError());
}

void Sound::close() {
    if (std::exchange(device, false)) Mix_CloseAudio();
}

void Source::play(std::shared_ptr<const SoundClip> clip, float volume, bool loop) {
    stop();
    clip_ = std::move(clip);
    volume_ = volume;
    loop_ = loop;
    if (!clip_) return;
    ends_ = Clock::realNow() + clip_->secs();
    if (!device) return;
    if (!clip_->loaded_) {
        SDL_AudioCVT to;
        if (SDL_BuildAudioCVT(&to, AUDIO_S16SYS, 1, clip_->rate, AUDIO_S16SYS, 2, 44100) < 0) return;
        auto loaded = std::make_unique<SoundClip::Loaded>();
        const auto size = clip_->samples.size() * 2;
        loaded->bytes.resize(size * std::max(to.len_mult, 1));
        std::memcpy(loaded->bytes.data(), clip_->samples.data(), size);
        to.buf = loaded->bytes.data();
        to.len = to.len_cvt = static_cast<int>(size);
        if (to.needed) SDL_ConvertAudio(&to);
        loaded->chunk = {0, to.buf, static_cast<Uint32>(to.len_cvt), MIX_MAX_VOLUME};
        clip_->loaded_ = std::move(loaded);
    }
    channel_ = Mix_PlayChannel(-1, &clip_->loaded_->chunk, loop ? -1 : 0);
    this->volume(volume);
}

// Dies away within a moment, as a cut is heard as a click; but what has only just begun was never to be heard.
void Source::stop() {
    constexpr int milliseconds = 300;
    const bool begun = clip_ && ends_ != Clock::realNow() + clip_->secs();
    if (heard()) begun ? Mix_FadeOutChannel(channel_, milliseconds) : Mix_HaltChannel(channel_);
    channel_ = -1;
    ends_ = 0;
}

// A channel that fell silent may play for another source.
bool Source::heard() const { return device && channel_ >= 0 && playing(); }
bool Source::playing() const { return ends_ > 0 && (loop_ || Clock::realNow() < ends_); }

void Source::volume(float volume) {
    volume_ = volume;
    if (heard()) Mix_Volume(channel_, static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

void Source::paused(bool on) {
    if (heard()) on ? Mix_Pause(channel_) : Mix_Resume(channel_);
}
