// The program "orchestra" turns scores into sound files. This takes much longer than packing everything else, so it
// isn't done by the packer, and only sounds that have changed are rendered again.
#include <fmt/core.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <future>
#include <iterator>
#include <map>
#include <mutex>
#include <numeric>
#include <set>
#include <sstream>
#include <thread>

#include "tools/orchestra/scores.h"

namespace {
// Returns the notes of a part as a musician plays them: slightly uneven, connected to the next note, and softer at the
// end of a phrase.
std::vector<Note> humanise(const Sound& sound, const Part& part) {
    auto notes = part.notes;
    // Within a phrase, volume and tempo follow a sine whose period is the phrase. 0: the sound has no phrases.
    const float secsPerRadian = sound.phrase * 60 / sound.tempo / (2 * std::numbers::pi_v<float>);
    const float early = part.instrument->early;
    float meanPitch = 0, chordStart = -1, delay = 0;
    for (auto& note : notes) meanPitch += note.pitch / static_cast<float>(notes.size());
    std::uint32_t random = 1;
    for (auto& note : notes) {
        delay = note.start == chordStart ? delay + part.instrument->strum : 0;
        chordStart = note.start;
        const float maxDelay = std::min(0.008f, note.secs / 20);
        const auto next = std::ranges::lower_bound(part.notes, note.start + note.secs - 0.001f, {}, &Note::start);
        if (next == part.notes.end() || next->start > note.start + note.secs + 0.001f) {
            if (note.secs > 0.3f) note.endVolume *= 0.6f;
        } else if (early > 0 || next->pitch != note.pitch) {
            // A note that isn't tied, such as the first of a bar, needs a new bow stroke or breath: a short gap.
            const float gap = next->tied ? 0 : std::min(0.12f, note.secs / 4);
            note.secs += 0.02f - early - gap;
            if (note.secs > 0.3f) note.endVolume *= 0.75f;
        }
        note.secs += 2 * early;
        random = random * 1664525 + 1013904223;
        note.volume = 0.9f + 0.2f * static_cast<float>(random >> 8 & 255) / 255;
        // In music, high notes are played harder. The middle of a phrase is louder and faster than its ends.
        if (sound.loop) note.strength *= 1 + 0.01f * std::clamp(note.pitch - meanPitch, -8.f, 8.f);
        if (secsPerRadian > 0) {
            const float angle = note.start / secsPerRadian + 0.4f;
            note.volume *= 1 - 2 * sound.rubato * std::cos(angle);
            note.start += sound.rubato * secsPerRadian * std::sin(angle);
        }
        note.start += maxDelay * float(random >> 8) / float(1 << 24) + delay - early;
    }
    return notes;
}

// Returns how loud samples are to the ear: on average, or in their loudest 0.2 seconds. The ear is more sensitive to
// high frequencies, so these count more.
float loudness(const Samples& samples, bool average) {
    constexpr std::size_t window = sampleRate / 100;
    std::array<std::array<Filter, 2>, 2> filters;
    std::vector<double> power(samples.size() / window + 21);
    for (std::size_t i = 0; i < samples.size(); ++i)
        for (int side = 0; side < 2; ++side) {
            auto& [rumble, treble] = filters[side];
            const float body = rumble.high(samples[i][side], 38), weighted = body + 0.58f * treble.high(body, 1500);
            power[i / window] += weighted * weighted / 2;
        }
    if (average) return static_cast<float>(std::sqrt(std::reduce(power.begin(), power.end()) / double(samples.size())));
    double loudest = 0;
    for (auto i = power.begin(); i + 20 <= power.end(); ++i) loudest = std::max(loudest, std::reduce(i, i + 20));
    return static_cast<float>(std::sqrt(loudest / (20 * window)));
}

// Returns a volume factor for a note. In the sound font, neighbouring notes of an instrument differ in loudness; this
// removes most of the difference.
float volumeCorrection(const Instrument& instrument, float pitch) {
    static std::mutex mutex;
    static std::map<std::pair<std::string, float>, float> levels;
    if (instrument.preset.empty() || instrument.key > 0) return 1;
    const auto level = [&](float pitch) {
        const std::pair key{instrument.preset, pitch};
        std::unique_lock lock(mutex);
        if (const auto entry = levels.find(key); entry != levels.end()) return entry->second;
        lock.unlock();
        Instrument plain;
        plain.preset = instrument.preset;
        const float result = std::log(std::max(loudness(plain.render({0, 0.5f, pitch}), false), 1e-3f));
        lock.lock();
        return levels[key] = result;
    };
    const float neighbours = (level(pitch - 4) + level(pitch - 2) + level(pitch + 2) + level(pitch + 4)) / 4;
    return std::exp(0.6f * std::clamp(neighbours - level(pitch), -1.f, 1.f));
}

// Makes up for the sound font's recordings, which lack treble and bass: raises everything above 4.5 kHz and below 110
// Hz by 4 dB, and widens the stereo image. The filters start with the end of the samples, so that a loop stays
// seamless.
void equalise(Samples& samples) {
    for (int side = 0; side < 2; ++side) {
        Filter belowTreble, bass;
        const auto boost = [&](float sample) {
            return 0.6f * (sample - belowTreble.low(sample, 4500) + bass.low(sample, 110));
        };
        for (auto i = samples.size() - std::min<std::size_t>(samples.size(), sampleRate / 10); i < samples.size(); ++i)
            boost(samples[i][side]);
        for (auto& frame : samples) frame[side] += boost(frame[side]);
    }
    for (auto& [left, right] : samples) {
        const float apart = (left - right) / 8;
        left += apart;
        right -= apart;
    }
}

// Mixes all parts of a sound. Notes that outlast the end of a loop continue at its start.
Samples mix(const Sound& sound) {
    float length = 0;
    for (auto& part : sound.parts) length = std::max(length, part.length);
    const auto loopLength = sound.loop ? static_cast<std::size_t>(length * sampleRate) : 0;
    Samples mixed(loopLength);
    for (auto& part : sound.parts) {
        std::map<std::tuple<float, float, float, float, bool>, Samples> rendered;  // most notes occur many times
        for (auto& note : humanise(sound, part)) {
            auto& samples = rendered[{note.pitch, note.secs, note.strength, note.endVolume, note.tied}];
            if (samples.empty()) {
                samples = part.instrument->render(note);
                const float correction = volumeCorrection(*part.instrument, note.pitch);
                for (auto& frame : samples)
                    for (float& sample : frame) sample *= correction;
            }
            const float startSecs = loopLength ? std::fmod(note.start + length, length) : std::max(note.start, 0.f);
            auto position = static_cast<std::size_t>(startSecs * sampleRate);
            if (!loopLength && mixed.size() < position + samples.size()) mixed.resize(position + samples.size());
            for (auto [left, right] : samples) {
                if (position == mixed.size()) position = 0;
                mixed[position][0] += part.volume * note.volume * left;
                mixed[position++][1] += part.volume * note.volume * right;
            }
        }
    }
    return mixed;
}

// Scales samples until loudness() returns about `target`. Peaks are compressed, so that a single drum beat doesn't
// force everything else to be softer.
void setLoudness(Samples& samples, float target, bool average) {
    constexpr float threshold = 0.7f, limit = 0.98f;
    const float scale = target / std::max(loudness(samples, average), 1e-6f);
    for (auto& frame : samples)
        for (float& sample : frame)
            if (const float peak = std::abs(sample *= scale); peak > threshold)
                sample *=
                    (threshold + (limit - threshold) * std::tanh((peak - threshold) / (limit - threshold))) / peak;
}

// Cuts off the end of the reverberation. It can't be heard beside music, but would take up one of the few channels for
// effects.
void trimEnd(Samples& samples) {
    while (!samples.empty() && std::abs(samples.back()[0]) + std::abs(samples.back()[1]) < 0.015f) samples.pop_back();
    const auto fadeLength = std::min<std::size_t>(samples.size() / 4, sampleRate / 10);
    for (std::size_t i = 0; i < fadeLength; ++i)
        for (float& sample : samples[samples.size() - 1 - i])
            sample *= static_cast<float>(i) / static_cast<float>(fadeLength);
}

// Returns the contents of the sound's file.
std::string render(const Sound& sound) {
    auto samples = mix(sound);
    if (sound.reverb > 0) addReverb(samples, sound.reverb, sound.loop);
    if (sound.loop) equalise(samples);
    setLoudness(samples, sound.loudness * (sound.loop ? 0.2f : 0.35f), sound.loop);
    if (!sound.loop) trimEnd(samples);
    return encodeVorbis(samples);
}

// Renders the sounds that have changed, and deletes files that belong to no sound. `.hashes` contains a hash for each
// sound, of this program, the sound's score and the sound's file. If the hash is still the same, the file stays.
void renderChanged(std::vector<Sound>& sounds, const path& folder) {
    const path hashFile = folder / ".hashes";
    std::istringstream stream(readFile(hashFile));
    const std::set<std::string> oldHashes{std::istream_iterator<std::string>(stream), {}};
    const std::hash<std::string> hash;
    const auto programHash = hash(readFile("/proc/self/exe"));
    std::set<path> current;
    std::string newHashes;
    std::mutex mutex;
    const auto update = [&](const Sound& sound) {
        const auto file = folder / (sound.loop ? "music" : "effects") / (sound.name + ".ogg");
        const auto source = fmt::format("{} {}\n{}\n", programHash, sound.name, sound.definition);
        auto bytes = readFile(file);
        if (!oldHashes.contains(std::to_string(hash(source + bytes)))) writeFile(file, bytes = render(sound));
        const std::lock_guard lock(mutex);
        current.insert(file);
        newHashes += fmt::format("{}\n", hash(source + bytes));
    };

    std::ranges::stable_partition(sounds, &Sound::loop);  // music first, since it takes longest
    std::vector<std::future<void>> workers;
    std::atomic<std::size_t> next = 0;
    for (auto cores = std::max(std::thread::hardware_concurrency(), 1u); cores > 0; --cores)
        workers.push_back(std::async(std::launch::async, [&] {
            for (std::size_t i; (i = next++) < sounds.size();) update(sounds[i]);
        }));
    for (auto& worker : workers) worker.get();
    for (auto& file : files(folder))
        if (!current.contains(file)) remove(file);
    writeFile(hashFile, newHashes);
}
}

int main(int argc, char** argv) {
    if (argc != 3) {
        fmt::print(
            stderr,
            "Usage: orchestra SCORES TARGET\n"
            "Renders the music and the sounds that the folder SCORES describes (see content/sounds) as Ogg Vorbis\n"
            "files in the folder TARGET. Deletes all other files in TARGET.\n");
        return 2;
    }
    try {
        auto scores = readScores(argv[1]);
        if (hasErrors()) return 1;
        if (scores.sounds.empty()) throw std::runtime_error(fmt::format("{} contains no scores (*.txt)", argv[1]));
        renderChanged(scores.sounds, argv[2]);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
