// Turns the scores into sound files. This takes much longer than all other packing, so it is a separate program, which
// renders only the sounds that have changed.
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
// Returns a voice's notes as a musician plays them: slightly uneven, connected to the next note, and softer at the end
// of a phrase.
std::vector<Note> played(const Sound& sound, const Voice& voice) {
    auto notes = voice.notes;
    const float phrase = sound.phrase * 60 / sound.tempo / (2 * std::numbers::pi_v<float>);
    const float slow = voice.instrument->slow;
    float middle = 0, chord = -1, late = 0;
    for (auto& note : notes) middle += note.pitch / static_cast<float>(notes.size());
    std::uint32_t chance = 1;
    for (auto& note : notes) {
        late = note.at == chord ? late + voice.instrument->strum : 0;
        chord = note.at;
        const float uneven = std::min(0.008f, note.secs / 20);
        const auto next = std::ranges::lower_bound(voice.notes, note.at + note.secs - 0.001f, {}, &Note::at);
        if (next == voice.notes.end() || next->at > note.at + note.secs + 0.001f) {
            if (note.secs > 0.3f) note.grows *= 0.6f;
        } else if (slow > 0 || next->pitch != note.pitch) {
            // A note that isn't tied, such as the first of a bar, needs a new bow stroke or breath: a short gap.
            const float apart = next->tied ? 0 : std::min(0.12f, note.secs / 4);
            note.secs += 0.02f - slow - apart;
            if (note.secs > 0.3f) note.grows *= 0.75f;
        }
        note.secs += 2 * slow;
        chance = chance * 1664525 + 1013904223;
        note.part = 0.9f + 0.2f * static_cast<float>(chance >> 8 & 255) / 255;
        // In music, high notes are played harder. The middle of a phrase is louder and faster than its ends.
        if (sound.loop) note.strong *= 1 + 0.01f * std::clamp(note.pitch - middle, -8.f, 8.f);
        if (phrase > 0) note.part *= 1 - 2 * sound.lingers * std::cos(note.at / phrase + 0.4f);
        if (phrase > 0) note.at += sound.lingers * phrase * std::sin(note.at / phrase + 0.4f);
        note.at += uneven * float(chance >> 8) / float(1 << 24) + late - slow;
    }
    return notes;
}

// Returns how loud samples are to the ear: on average, or in their loudest 0.2 seconds.
float heard(const Samples& all, bool whole) {
    constexpr std::size_t moment = sampleRate / 100;
    std::array<std::array<Filter, 2>, 2> filters;
    std::vector<double> power(all.size() / moment + 21);
    for (std::size_t i = 0; i < all.size(); ++i)
        for (int side = 0; side < 2; ++side) {
            auto& [deep, bright] = filters[side];
            const float body = deep.high(all[i][side], 38), weighed = body + 0.58f * bright.high(body, 1500);
            power[i / moment] += weighed * weighed / 2;
        }
    if (whole) return static_cast<float>(std::sqrt(std::reduce(power.begin(), power.end()) / double(all.size())));
    double most = 0;
    for (auto i = power.begin(); i + 20 <= power.end(); ++i) most = std::max(most, std::reduce(i, i + 20));
    return static_cast<float>(std::sqrt(most / (20 * moment)));
}

// Returns a volume factor for a note. In the sound font, neighbouring notes of an instrument differ in loudness; this
// removes most of the difference.
float evens(const Instrument& instrument, float pitch) {
    static std::mutex writing;
    static std::map<std::pair<std::string, float>, float> known;
    if (instrument.sound.empty() || instrument.key > 0) return 1;
    const auto level = [&](float pitch) {
        const std::pair key{instrument.sound, pitch};
        std::unique_lock lock(writing);
        if (const auto found = known.find(key); found != known.end()) return found->second;
        lock.unlock();
        Instrument plain;
        plain.sound = instrument.sound;
        const float now = std::log(std::max(heard(plain.play({0, 0.5f, pitch}), false), 1e-3f));
        lock.lock();
        return known[key] = now;
    };
    const float around = (level(pitch - 4) + level(pitch - 2) + level(pitch + 2) + level(pitch + 4)) / 4;
    return std::exp(0.6f * std::clamp(around - level(pitch), -1.f, 1.f));
}

// Makes up for the dull and thin recordings: raises everything above 4.5 kHz and below 110 Hz by 4 dB, and widens the
// stereo image. The filters first hear the end of the samples, so that a loop stays seamless.
void balance(Samples& all) {
    for (int side = 0; side < 2; ++side) {
        Filter body, deep;
        const auto more = [&](float now) { return 0.6f * (now - body.low(now, 4500) + deep.low(now, 110)); };
        for (auto i = all.size() - std::min<std::size_t>(all.size(), sampleRate / 10); i < all.size(); ++i)
            more(all[i][side]);
        for (auto& both : all) both[side] += more(both[side]);
    }
    for (auto& [left, right] : all) {
        const float apart = (left - right) / 8;
        left += apart;
        right -= apart;
    }
}

// Mixes all voices of a sound. Notes that outlast the end of a loop continue at its start.
Samples mix(const Sound& sound) {
    float length = 0;
    for (auto& voice : sound.voices) length = std::max(length, voice.now);
    const auto round = sound.loop ? static_cast<std::size_t>(length * sampleRate) : 0;
    Samples all(round);
    for (auto& voice : sound.voices) {
        std::map<std::tuple<float, float, float, float, bool>, Samples> known;  // most notes occur many times
        for (auto& note : played(sound, voice)) {
            auto& samples = known[{note.pitch, note.secs, note.strong, note.grows, note.tied}];
            if (samples.empty()) {
                samples = voice.instrument->play(note);
                const float even = evens(*voice.instrument, note.pitch);
                for (auto& both : samples)
                    for (float& sample : both) sample *= even;
            }
            const float begin = round ? std::fmod(note.at + length, length) : std::max(note.at, 0.f);
            auto at = static_cast<std::size_t>(begin * sampleRate);
            if (!round && all.size() < at + samples.size()) all.resize(at + samples.size());
            for (auto [left, right] : samples) {
                if (at == all.size()) at = 0;
                all[at][0] += voice.loud * note.part * left;
                all[at++][1] += voice.loud * note.part * right;
            }
        }
    }
    return all;
}

// Scales samples to a loudness (see heard). Peaks are compressed, so that a single drum beat doesn't force everything
// else to be softer.
void setLoudness(Samples& all, float loud, bool whole) {
    constexpr float soft = 0.7f, most = 0.98f;
    const float scale = loud / std::max(heard(all, whole), 1e-6f);
    for (auto& both : all)
        for (float& sample : both)
            if (const float much = std::abs(sample *= scale); much > soft)
                sample *= (soft + (most - soft) * std::tanh((much - soft) / (most - soft))) / much;
}

// Cuts off the end of the reverberation. It can't be heard beside music, but would take up one of the few channels for
// effects.
void endSoon(Samples& all) {
    while (!all.empty() && std::abs(all.back()[0]) + std::abs(all.back()[1]) < 0.015f) all.pop_back();
    const auto fades = std::min<std::size_t>(all.size() / 4, sampleRate / 10);
    for (std::size_t i = 0; i < fades; ++i)
        for (float& sample : all[all.size() - 1 - i]) sample *= static_cast<float>(i) / static_cast<float>(fades);
}

std::string render(const Sound& sound) {
    auto all = mix(sound);
    if (sound.hall > 0) hall(all, sound.hall, sound.loop);
    if (sound.loop) balance(all);
    setLoudness(all, sound.loud * (sound.loop ? 0.2f : 0.35f), sound.loop);
    if (!sound.loop) endSoon(all);
    return vorbis(all);
}

// Renders the sounds that have changed, and deletes the files of those that no longer exist. `.known` contains a hash
// for each file, of this program, the sound's score and the file itself. If the hash is still the same, the file stays.
void play(std::vector<Sound>& sounds, const path& target) {
    const path known = target / ".known";
    std::istringstream last(readFile(known));
    const std::set<std::string> before{std::istream_iterator<std::string>(last), {}};
    const std::hash<std::string> number;
    const auto program = number(readFile("/proc/self/exe"));
    std::set<path> all;
    std::string numbers;
    std::mutex writing;
    const auto one = [&](const Sound& sound) {
        const auto file = target / (sound.loop ? "music" : "effects") / (sound.name + ".ogg");
        const auto made = fmt::format("{} {}\n{}\n", program, sound.name, sound.written);
        auto bytes = readFile(file);
        if (!before.contains(std::to_string(number(made + bytes)))) writeFile(file, bytes = render(sound));
        const std::lock_guard alone(writing);
        all.insert(file);
        numbers += fmt::format("{}\n", number(made + bytes));
    };

    std::ranges::stable_partition(sounds, &Sound::loop);  // music first, since it takes longest
    std::vector<std::future<void>> players;
    std::atomic<std::size_t> next = 0;
    for (auto cores = std::max(std::thread::hardware_concurrency(), 1u); cores > 0; --cores)
        players.push_back(std::async(std::launch::async, [&] {
            for (std::size_t i; (i = next++) < sounds.size();) one(sounds[i]);
        }));
    for (auto& player : players) player.get();
    for (auto& file : files(target))
        if (!all.contains(file)) remove(file);
    writeFile(known, numbers);
}
}

int main(int count, char** words) {
    if (count != 3) {
        fmt::print(stderr, "orchestra SCORES TARGET\n");
        return 2;
    }
    try {
        auto scores = readScores(words[1]);
        if (complained()) return 1;
        play(scores.sounds, words[2]);
    } catch (const std::exception& fault) {
        fmt::print(stderr, "{}\n", fault.what());
        return 1;
    }
}
