#include "sound.h"

#include <SDL.h>
#include <SDL_mixer.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <array>
#include <atomic>
#include <cstring>

#include "assets.h"
#include "clock.h"
#include "log.h"
#include "world.h"

namespace {
bool deviceReady = false;
int deviceSession = 0;        // grows each time the device is opened, which makes old channels invalid
constexpr int channels = 24;  // more than the sources that the game has

// Target volume of the music on each channel, for the thread that plays it
std::array<std::atomic<float>, channels> musicVolume;

int mixerVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

// Opens the audio device on a thread of its own, since the sound server may be slow or stuck. Nothing is played until
// `deviceReady` is set. After losing its server, SDL may never look for it again, so its audio system is restarted.
void openDevice() {
    const auto run = [](void*) {
        Mix_CloseAudio();
        for (int pause = 1000;; pause *= 2) {
            if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
            if (Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0) break;
            Log::note("there is no sound, since the audio device can't be opened: {}", Mix_GetError());
            if (!deviceSession) return 0;  // there was none when the game started: gives up
            SDL_Delay(pause);
        }
        Mix_AllocateChannels(channels);
        World::post([] {
            deviceReady = true;
            ++deviceSession;
            // Keeps the driver: another one would take the sound card from a server that is restarting.
            SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
        });
        return 0;
    };
    SDL_DetachThread(SDL_CreateThread(run, "sound", nullptr));
}

void reopenLostDevice() {
    constexpr SDL_AudioDeviceID ours = 2;  // the first one opened; SDL reserves 1 for older programs
    if (!deviceReady || SDL_GetAudioDeviceStatus(ours) != SDL_AUDIO_STOPPED) return;
    deviceReady = false;
    Mix_HaltChannel(-1);
    openDevice();
}

// Plays a chunk on a free channel, at this volume from its first sample on. Returns -1 if all channels are taken.
int startChannel(Mix_Chunk& chunk, int repeats, float volume) {
    const int channel = Mix_GroupAvailable(-1);
    if (channel < 0) return -1;
    Mix_UnregisterAllEffects(channel);  // a fade that was added just when the last sound ended
    Mix_Volume(channel, mixerVolume(volume));
    return Mix_PlayChannel(channel, &chunk, repeats);
}

// Fades a channel out sample by sample. A cut would be heard as a click, and SDL_mixer's own fade, in steps, as ticks.
constexpr int fadeOutMs = 300;
void endChannel(int channel) {
    const auto fade = [](int, void* into, int size, void* user) {
        auto& gain = *static_cast<float*>(user);
        auto* samples = static_cast<std::int16_t*>(into);
        for (int i = 0; i < size / 2; ++i) {
            samples[i] = static_cast<std::int16_t>(static_cast<float>(samples[i]) * gain * gain);
            if (i % 2) gain = std::max(gain - 1000.f / (fadeOutMs * 44100), 0.f);
        }
    };
    const auto done = [](int, void* user) { delete static_cast<float*>(user); };
    Mix_RegisterEffect(channel, fade, done, new float(1));
    Mix_ExpireChannel(channel, fadeOutMs + 100);
}
}

struct SoundClip::Loaded {
    std::vector<std::uint8_t> bytes;  // empty if the samples already fit the device
    Mix_Chunk chunk{};
};

// Reads an Ogg Vorbis file that lies in memory.
class SoundClip::Music {
public:
    explicit Music(const std::string& bytes) : bytes_(bytes) {
        const auto read = [](void* into, std::size_t size, std::size_t count, void* user) {
            auto& music = *static_cast<Music*>(user);
            const auto some = std::min(size * count, music.bytes_.size() - music.at_);
            std::memcpy(into, music.bytes_.data() + music.at_, some);
            music.at_ += some;
            return some / size;
        };
        const auto seek = [](void* user, ogg_int64_t by, int from) {
            auto& music = *static_cast<Music*>(user);
            const auto size = static_cast<ogg_int64_t>(music.bytes_.size());
            by += from == SEEK_CUR ? static_cast<ogg_int64_t>(music.at_) : from == SEEK_END ? size : 0;
            if (by < 0 || by > size) return -1;
            music.at_ = static_cast<std::size_t>(by);
            return 0;
        };
        const auto tell = [](void* user) { return static_cast<long>(static_cast<Music*>(user)->at_); };
        if (ov_open_callbacks(this, &file_, nullptr, 0, {read, seek, nullptr, tell}) != 0) return;
        const auto* is = ov_info(&file_, -1);
        if (is->channels == 2 && is->rate == 44100) length = std::max<std::int64_t>(ov_pcm_total(&file_, -1), 0);
    }
    Music(const Music&) = delete;
    ~Music() { ov_clear(&file_); }

    // Reads the next samples. After the end come the first ones again if `loop` is set, else silence.
    void read(void* into, int size, bool loop) {
        auto* to = static_cast<char*>(into);
        for (bool again = false; size > 0;) {
            const auto some = ov_read(&file_, to, size, SDL_BYTEORDER == SDL_BIG_ENDIAN, 2, 1, nullptr);
            if (some > 0) {
                to += some;
                size -= static_cast<int>(some);
                again = false;
            } else if (some != OV_HOLE && (!loop || std::exchange(again, true) || ov_pcm_seek(&file_, 0) != 0)) {
                std::memset(to, 0, std::exchange(size, 0));
            }
        }
    }

    std::int64_t length = 0;  // 0 if it isn't music as the packer makes it

private:
    const std::string& bytes_;
    std::size_t at_ = 0;
    OggVorbis_File file_{};
};

SoundClip::~SoundClip() {
    if (loaded_ && deviceReady)
        for (int i = 0; i < ::channels; ++i)  // the device's channels, not the clip's
            if (Mix_GetChunk(i) == &loaded_->chunk) Mix_HaltChannel(i);
}

namespace {
// Reads the left channel of a WAV file into the clip. If the file is damaged, the clip stays empty.
void readWav(const std::string& file, SoundClip& clip) {
    SDL_AudioSpec is;
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1, &is, &bytes, &size)) return;
    SDL_AudioCVT to;
    clip.rate = is.freq;
    const bool valid = is.freq > 0 && is.channels > 0 &&
                       SDL_BuildAudioCVT(&to, is.format, is.channels, is.freq, AUDIO_S16SYS, is.channels, is.freq) >= 0;
    if (auto* buffer = valid ? SDL_realloc(bytes, std::size_t(size) * std::max(to.len_mult, 1)) : nullptr) {
        to.buf = bytes = static_cast<Uint8*>(buffer);
        to.len = to.len_cvt = static_cast<int>(size);
        if (to.needed) SDL_ConvertAudio(&to);
        const auto* samples = reinterpret_cast<const std::int16_t*>(bytes);
        clip.samples.resize(to.len_cvt / 2 / is.channels);
        for (std::size_t i = 0; i < clip.samples.size(); ++i) clip.samples[i] = samples[i * is.channels];
    }
    SDL_FreeWAV(bytes);
}
}

std::unique_ptr<SoundClip> SoundClip::read(const std::string& file) {
    auto clip = std::make_unique<SoundClip>();
    if (file.starts_with("OggS")) {
        constexpr int longestInMemory = 10 * 44100;  // longer files are music, which is decoded while it plays
        Music music(file);
        clip->channels = 2;
        clip->length_ = music.length;
        if (music.length > longestInMemory) {
            clip->music_ = file;
        } else {
            clip->samples.resize(music.length * 2);
            music.read(clip->samples.data(), static_cast<int>(music.length * 4), false);
        }
        return music.length ? std::move(clip) : nullptr;
    }
    readWav(file, *clip);
    clip->length_ = static_cast<std::int64_t>(clip->samples.size());
    return clip->samples.empty() ? nullptr : std::move(clip);
}

std::shared_ptr<SoundClip> AssetKind<SoundClip>::make(const std::string& name, const std::string& bytes) {
    std::shared_ptr<SoundClip> clip = SoundClip::read(bytes);
    if (!clip) Log::error("the sound {} is damaged", name);
    return clip;
}

void Sound::open() {
    openDevice();
    World::everyFrame(World::Phase::early, reopenLostDevice);
}

// Fades all sounds out. The device stays open until the program ends: a stuck sound server would hold up its closing.
void Sound::close() {
    if (!std::exchange(deviceReady, false)) return;
    for (int i = 0; i < channels; ++i)
        if (Mix_Playing(i)) endChannel(i);
    if (Mix_Playing(-1)) SDL_Delay(fadeOutMs);
    Mix_HaltChannel(-1);
}

void Source::play(std::shared_ptr<const SoundClip> clip, float volume, bool loop) {
    stop();
    clip_ = std::move(clip);
    volume_ = volume;
    loop_ = loop;
    if (!clip_) return;
    endsAt_ = Clock::realNow() + clip_->secs();
    if (!deviceReady) return;
    deviceSession_ = deviceSession;
    if (!clip_->music_.empty()) return playMusic();
    if (!clip_->loaded_) {
        SDL_AudioCVT to;
        if (SDL_BuildAudioCVT(&to, AUDIO_S16SYS, clip_->channels, clip_->rate, AUDIO_S16SYS, 2, 44100) < 0) return;
        auto loaded = std::make_unique<SoundClip::Loaded>();
        to.buf = reinterpret_cast<Uint8*>(const_cast<std::int16_t*>(clip_->samples.data()));  // only read
        to.len = to.len_cvt = static_cast<int>(clip_->samples.size() * 2);
        if (to.needed) {
            loaded->bytes.resize(std::size_t(to.len) * to.len_mult);
            std::copy_n(to.buf, to.len, loaded->bytes.data());
            to.buf = loaded->bytes.data();
            SDL_ConvertAudio(&to);
        }
        loaded->chunk = {0, to.buf, static_cast<Uint32>(to.len_cvt), MIX_MAX_VOLUME};
        clip_->loaded_ = std::move(loaded);
    }
    channel_ = startChannel(clip_->loaded_->chunk, loop ? -1 : 0, volume);
}

// The channel plays silence, which is replaced by the music. The volume changes gradually: a step would be heard as a
// click. This includes the start, where looping music repeats the reverberation of its end.
void Source::playMusic() {
    struct Playing {
        std::shared_ptr<const SoundClip> clip;
        bool loop;
        float gain = 0;
        SoundClip::Music music{clip->music_};
    };
    static Uint8 silence[4096];
    static Mix_Chunk chunk{0, silence, sizeof silence, MIX_MAX_VOLUME};
    const int times = loop_ ? -1 : static_cast<int>(clip_->length_ * 4 / sizeof silence);
    channel_ = startChannel(chunk, times, 1);
    volume(volume_);
    const auto fill = [](int channel, void* into, int size, void* user) {
        auto& playing = *static_cast<Playing*>(user);
        playing.music.read(into, size, playing.loop);
        auto* samples = static_cast<std::int16_t*>(into);
        const float to = musicVolume[channel];
        for (int i = 0; i < size / 2; ++i) {
            playing.gain += (to - playing.gain) / 1000;
            samples[i] = static_cast<std::int16_t>(static_cast<float>(samples[i]) * playing.gain);
        }
    };
    const auto done = [](int, void* user) { delete static_cast<Playing*>(user); };
    auto playing = std::make_unique<Playing>(clip_, loop_);
    if (channel_ >= 0 && Mix_RegisterEffect(channel_, fill, done, playing.get())) playing.release();
}

// Starts a sound again that began while the device was missing, or that was cut off when the device went away.
void Source::update() {
    if (deviceReady && deviceSession_ != deviceSession && playing()) play();
}

// A sound that began in this frame is cut off; any other fades out.
void Source::stop() {
    const bool startedEarlier = clip_ && endsAt_ != Clock::realNow() + clip_->secs();
    if (isAudible()) startedEarlier ? endChannel(channel_) : static_cast<void>(Mix_HaltChannel(channel_));
    channel_ = -1;
    endsAt_ = 0;
}

// A channel that has fallen silent may play for another source, hence playing().
bool Source::isAudible() const { return deviceReady && deviceSession_ == deviceSession && channel_ >= 0 && playing(); }
bool Source::playing() const { return endsAt_ > 0 && (loop_ || Clock::realNow() < endsAt_); }

void Source::volume(float volume) {
    volume_ = volume;
    if (!isAudible()) return;
    if (clip_->music_.empty())
        Mix_Volume(channel_, mixerVolume(volume));
    else
        musicVolume[channel_] = std::clamp(volume, 0.f, 1.f);
}

void Source::paused(bool on) {
    if (isAudible()) on ? Mix_Pause(channel_) : Mix_Resume(channel_);
}
