// Synthesises the voices of soldiers, which speak syllables without meaning. Vocal cords and breath produce the sound,
// and the resonances of the mouth shape it into letters.
#include <fmt/core.h>

#include <map>
#include <numeric>
#include <utility>

#include "tools/orchestra/instruments.h"

namespace {
constexpr float twoPi = 2 * std::numbers::pi_v<float>;

struct Letter {
    std::array<float, 3> resonances;  // the first three of a man's mouth, in Hz; 0: those of the next letter
    std::array<float, 3> volumes;     // of vocal cords, breath and hiss
    float hissFrequency;              // in Hz
    float secs;                       // length; spell() scales all letters to the length of the sound
    float pause = 0;                  // seconds before the letter, in which the mouth is closed
    float effort = 0;                 // 0.5; 1 for a capital letter; 0 for the breath after the word
};
const std::map<char, Letter> letters{
    {'a', {{780, 1250, 2550}, {1}, 0, 0.13f}},       {'e', {{530, 1800, 2500}, {1}, 0, 0.12f}},
    {'i', {{290, 2100, 2750}, {1}, 0, 0.12f}},       {'o', {{530, 950, 2600}, {1}, 0, 0.13f}},
    {'u', {{370, 950, 2500}, {1}, 0, 0.13f}},        {'y', {{270, 2100, 2800}, {0.5f}, 0, 0.05f}},
    {'w', {{310, 700, 2400}, {0.5f}, 0, 0.05f}},     {'l', {{360, 1250, 2800}, {0.5f}, 0, 0.05f}},
    {'r', {{420, 1200, 1700}, {0.7f}, 0, 0.07f}},    {'m', {{270, 1050, 2250}, {0.5f}, 0, 0.09f}},
    {'n', {{270, 1550, 2500}, {0.5f}, 0, 0.08f}},    {'h', {{}, {0, 1.5f}, 0, 0.07f}},
    {'f', {{}, {0, 1, 0.6f}, 3500, 0.06f}},          {'s', {{}, {0, 0, 0.4f}, 5000, 0.07f}},
    {'t', {{}, {0, 0.2f, 1}, 4200, 0.025f, 0.03f}},  {'k', {{}, {0, 0.3f, 1}, 2000, 0.03f, 0.03f}},
    {'p', {{}, {0, 0.4f, 0.6f}, 900, 0.02f, 0.03f}}, {'-', {{}, {}, 0, 0.05f}},
};

// A resonance. It needs double: with up to thirty in a row, the rounding of float would be audible.
struct Resonance {
    double a1 = 0, a2 = 0, last = 0, beforeLast = 0;
    void tune(float frequency, float bandwidth) {
        a2 = std::exp(-twoPi * bandwidth / sampleRate);
        a1 = 2 * std::sqrt(a2) * std::cos(twoPi * std::min(frequency / sampleRate, 0.45f));
    }
    double filter(double in) {
        const double out = (1 - a1 + a2) * in + a1 * last - a2 * beforeLast;
        beforeLast = std::exchange(last, out);
        return out;
    }
};

// Moves a value towards its target, one sample further; `secs` is the time constant.
void approach(float& value, float target, float secs) { value += (target - value) / std::max(secs * sampleRate, 1.f); }

struct Noise {
    std::uint32_t state;
    float operator()() { return float(state = state * 1664525 + 1013904223) / 2147483648.f - 1; }
};

// Returns the letters of a word, `secs` seconds long in total, and 0.1 seconds of breath after them.
std::vector<Letter> spell(const std::string& word, float secs) {
    std::vector<Letter> result;
    std::array<float, 3> lastResonances{500, 1500, 2500};
    float unscaledSecs = 0;
    for (char c : word) {
        const auto found = letters.find(static_cast<char>(std::tolower(c)));
        if (found == letters.end()) {
            std::string known;
            for (auto& entry : letters) known += entry.first;
            throw ScoreError{fmt::format("a voice can't say \"{}\", only the letters {}", c, known)};
        }
        auto& letter = result.emplace_back(found->second);
        letter.effort = std::isupper(c) ? 1 : 0.5f;
        letter.secs *= std::isupper(c) ? 1.4f : 1;
        if (letter.resonances[0] > 0) lastResonances = letter.resonances;
        unscaledSecs += letter.secs + letter.pause;
    }
    result.push_back({lastResonances, {0, 0.1f}, 0, 0.1f * unscaledSecs / secs});
    for (auto i = result.size() - 1; i-- > 0;)
        if (result[i].resonances[0] == 0) result[i].resonances = result[i + 1].resonances;
    for (auto& letter : result) {
        letter.secs = letter.secs * secs / unscaledSecs;
        letter.pause = letter.pause * secs / unscaledSecs;
    }
    return result;
}

// Returns the pitch in Hz at a position in the word, from 0 to 1.
float pitchAt(const std::vector<float>& pitch, float position) {
    const float index = std::min(position, 0.999f) * float(pitch.size() - 1), fraction = index - std::floor(index);
    const auto from = pitch.begin() + std::ptrdiff_t(index);
    return std::lerp(*from, *std::min(from + 1, pitch.end() - 1), fraction * fraction * (3 - 2 * fraction));
}

// Vocal cords let air through in pulses, which vary slightly. In a shout they close earlier and faster.
class VocalCords {
public:
    VocalCords(const Voice& voice, Noise& noise)
        : voice_(voice), noise_(noise), highestPitch_(std::ranges::max(voice.pitch)) {}

    float airflow = 0, sound = 0;  // the current flow of air, and the sound that its changes make

    void advance(float pitch, float effort, float t) {
        constexpr int steps = 4;  // for each sample; with fewer, high voices would be out of tune
        const float last = std::exchange(airflow, 0);
        for (int i = 0; i < steps; ++i) {
            phase_ += pitch * (1 + jitter_) / sampleRate / steps;
            if (phase_ >= 1) startPulse(t);
            const float opening = std::min(phase_ / (0.8f - 0.25f * effort), 1.f);
            airflow += 9.5f * opening * opening * opening * (1 - opening) / steps;
        }
        approach(sound, strength_ * (airflow - last) * sampleRate / highestPitch_, voice_.mellow * 5e-4f);
    }

private:
    void startPulse(float t) {
        phase_ -= 1;
        isOdd_ = !isOdd_;
        jitter_ = (0.01f + 0.06f * voice_.roughness) * noise_();
        strength_ = 1 + 0.05f * noise_() - (isOdd_ ? voice_.roughness * (0.6f + 0.3f * noise_()) : 0);
        if (voice_.rattle > 0) strength_ *= 0.55f + 0.45f * std::sin(twoPi * voice_.rattle * t);
    }

    const Voice& voice_;
    Noise& noise_;
    const float highestPitch_;
    float phase_ = 1, jitter_ = 0, strength_ = 0;
    bool isOdd_ = false;
};

// The resonances of a mouth, which filter a sound one after the other. Letters set the first three. The larger the
// mouth, the more of them lie below 11 kHz.
class Mouth {
public:
    explicit Mouth(float size) : size_(size), resonances_(std::max(static_cast<int>(11 * size), 3)) {}

    // Moves the resonances towards those of a letter; `secs` is the time constant. In a shout the mouth is wider open.
    void moveTowards(const Letter& letter, float effort, float pitch, float secs) {
        for (std::size_t k = 0; k < resonances_.size(); ++k) {
            auto& [filter, target, current] = resonances_[k];
            float goal = k < 3 ? letter.resonances[k] : 500 + 1000 * float(k);
            if (k == 0) goal *= 0.9f + 0.2f * effort;
            approach(target, goal, secs);
            approach(current, target, secs);
            const float frequency = current / size_;
            filter.tune(std::max(frequency, pitch), 80 / size_ + frequency * frequency / 90000);
        }
    }
    double filter(double sound) {
        for (auto& resonance : resonances_) sound = resonance.filter.filter(sound);
        return sound;
    }

private:
    struct MovingResonance {
        Resonance filter;
        float target = 0, current = 0;  // frequency in Hz, for a mouth of size 1
    };
    float size_;
    std::vector<MovingResonance> resonances_;
};
}

Samples Voice::speak(const std::string& word, int take) const {
    if (word.empty()) throw ScoreError{"the letters are missing; write them in quotes, such as \"hai-YAh\""};
    if (pitch.empty() || std::ranges::min(pitch) <= 0)
        throw ScoreError{"the pitch is missing or 0; write it in Hz, such as 250 or 250..420..300"};
    if (size <= 0) throw ScoreError{"the size must be above 0"};
    if (length <= 0 || length > 5) throw ScoreError{"the length must be above 0 and at most 5 s"};
    Noise noise{7 * static_cast<std::uint32_t>(take)};
    VocalCords cords(*this, noise);
    Mouth mouth(size);
    Resonance teeth;  // for the hiss of letters such as s
    Filter brightness, presence, hiss;
    const float meanPitch = std::reduce(pitch.begin(), pitch.end()) / float(pitch.size());
    const float intonation = std::array{1.f, 1.2f, 0.8f}.at(take - 1);  // how far the pitch rises and falls
    float t = 0, end = 0;  // seconds since the start of the word: now, and at the end of the letter
    float effort = 0.4f;   // of the speaker, from 0 to 1: a shout
    float drift = 0;       // a slow random change of pitch and volume
    std::array<float, 3> volumes{};
    Samples samples;
    for (auto& letter : spell(word, length)) {
        const float start = end + letter.pause;
        if (letter.hissFrequency > 0) teeth.tune(letter.hissFrequency / size, 1200);
        for (end = start + letter.secs; t < end; t += 1.f / sampleRate) {
            for (int k = 0; k < 3; ++k)
                approach(volumes[k], t < start ? 0 : letter.volumes[k], k == 2 ? 0.004f : t < length ? 0.015f : 0.03f);
            approach(effort, letter.effort * (1 - 0.3f * t / length), 0.03f);
            const float tremor = tremble * std::sin(twoPi * 5.3f * t);
            const float currentPitch = meanPitch * std::pow(pitchAt(pitch, t / length) / meanPitch, intonation) *
                                       (0.8f + 0.2f * intonation) * (1 + 0.03f * drift + 0.05f * tremor);
            cords.advance(currentPitch, effort, t);
            const float bright = cords.sound + 3.5f * effort * (1 - mellow) * brightness.high(cords.sound, 1200);
            const float present =
                bright + 1.2f * (1 - mellow) * presence.high(bright, 2500);  // as if standing close by
            const float breathNoise = noise(), breathiness = std::min(breath + 0.15f * (1 - effort), 1.f);
            const float whisper = 8 * breathiness * std::lerp(0.3f + 2 * cords.airflow, 1.f, breath) * breathNoise;

            double sound = volumes[0] * std::lerp(present, whisper, breathiness) + volumes[1] * breathNoise;
            sound *= (0.3f + effort) * (1 + 0.2f * drift + 0.3f * tremor);
            if (constexpr int interval = 32; samples.size() % interval == 0) {
                approach(drift, 8 * noise(), 0.06f / interval);
                mouth.moveTowards(letter, effort, currentPitch, t > 0 ? 0.015f / interval : 0);
            }
            sound = mouth.filter(sound);
            sound +=
                3 * volumes[2] * letter.effort * teeth.filter(breathNoise) +
                4 * volumes[0] * effort * effort * (1 - breathiness) * cords.airflow * hiss.high(breathNoise, 4500);
            sound *= std::min((length + 0.1f - t) / 0.05f, 1.f);
            samples.push_back({float(sound), float(sound)});
        }
    }
    return samples;
}
