// Soldiers speak syllables without meaning. Vocal cords and breath produce the sound, and the resonances of the mouth
// shape it into letters.
#include <fmt/core.h>

#include <map>
#include <numeric>
#include <utility>

#include "tools/orchestra/instruments.h"

namespace {
constexpr float turn = 2 * std::numbers::pi_v<float>;

// tones: the first three resonances of a man's mouth in Hz, 0: those of the next letter; air: volumes of voice, breath
// and hiss; hiss: its resonance in Hz; secs: length, relative to the other letters; shut: how long the mouth is closed
// before; effort: 0.5, or 1 for a capital letter
struct Letter {
    std::array<float, 3> tones, air;
    float hiss, secs, shut = 0, effort = 0;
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
struct Hollow {
    double swings = 0, fades = 0, last = 0, before = 0;
    void tune(float tone, float wide) {
        fades = std::exp(-turn * wide / sampleRate);
        swings = 2 * std::sqrt(fades) * std::cos(turn * std::min(tone / sampleRate, 0.45f));
    }
    double ring(double in) {
        const double now = (1 - swings + fades) * in + swings * last - fades * before;
        before = std::exchange(last, now);
        return now;
    }
};

void follow(float& value, float to, float secs) { value += (to - value) / std::max(secs * sampleRate, 1.f); }

struct Noise {
    std::uint32_t last;
    float operator()() { return float(last = last * 1664525 + 1013904223) / 2147483648.f - 1; }
};

// Returns the letters of a word, `lasts` seconds long in total, and 0.1 seconds of breath after them.
std::vector<Letter> spell(const std::string& word, float lasts) {
    std::vector<Letter> said;
    std::array<float, 3> shape{500, 1500, 2500};
    float length = 0;
    for (char c : word) {
        const auto known = letters.find(static_cast<char>(std::tolower(c)));
        if (known == letters.end()) throw Wrong{fmt::format("nobody here can say \"{}\"", c)};
        auto& letter = said.emplace_back(known->second);
        letter.effort = std::isupper(c) ? 1 : 0.5f;
        letter.secs *= std::isupper(c) ? 1.4f : 1;
        if (letter.tones[0] > 0) shape = letter.tones;
        length += letter.secs + letter.shut;
    }
    said.push_back({shape, {0, 0.1f}, 0, 0.1f * length / lasts});
    for (auto i = said.size() - 1; i-- > 0;)
        if (said[i].tones[0] == 0) said[i].tones = said[i + 1].tones;
    for (auto& letter : said) {
        letter.secs = letter.secs * lasts / length;
        letter.shut = letter.shut * lasts / length;
    }
    return said;
}

// Returns the pitch in Hz at a position in the word, from 0 to 1.
float tune(const std::vector<float>& pitch, float way) {
    const float at = std::min(way, 0.999f) * float(pitch.size() - 1), part = at - std::floor(at);
    const auto here = pitch.begin() + std::ptrdiff_t(at);
    return std::lerp(*here, *std::min(here + 1, pitch.end() - 1), part * part * (3 - 2 * part));
}

// Vocal cords let air through in pulses, which vary slightly. In a shout they close earlier and faster.
class Cords {
public:
    Cords(const Throat& whose, Noise& chance) : whose_(whose), chance_(chance), top_(std::ranges::max(whose.pitch)) {}

    float puff = 0, voice = 0;  // the current flow of air, and the sound that its changes make

    void next(float tone, float effort, float t) {
        constexpr int parts = 4;  // steps in each sample; with fewer, high voices would be out of tune
        const float last = std::exchange(puff, 0);
        for (int i = 0; i < parts; ++i) {
            phase_ += tone * (1 + uneven_) / sampleRate / parts;
            if (phase_ >= 1) another(t);
            const float open = std::min(phase_ / (0.8f - 0.25f * effort), 1.f);
            puff += 9.5f * open * open * open * (1 - open) / parts;
        }
        follow(voice, strong_ * (puff - last) * sampleRate / top_, whose_.soft * 5e-4f);
    }

private:
    void another(float t) {
        phase_ -= 1;
        odd_ = !odd_;
        uneven_ = (0.01f + 0.06f * whose_.gruff) * chance_();
        strong_ = 1 + 0.05f * chance_() - (odd_ ? whose_.gruff * (0.6f + 0.3f * chance_()) : 0);
        if (whose_.rattle > 0) strong_ *= 0.55f + 0.45f * std::sin(turn * whose_.rattle * t);
    }

    const Throat& whose_;
    Noise& chance_;
    const float top_;
    float phase_ = 1, uneven_ = 0, strong_ = 0;
    bool odd_ = false;
};

// A row of resonances. Letters set the first three. The larger the mouth, the more of them lie below 10 kHz.
class Mouth {
public:
    explicit Mouth(float size) : size_(size), hollows_(std::max(static_cast<int>(11 * size), 3)) {}

    // Moves the resonances towards those of a letter; `secs` is the time constant. In a shout the mouth is wider open.
    void shape(const Letter& letter, float effort, float tone, float secs) {
        for (std::size_t k = 0; k < hollows_.size(); ++k) {
            auto& [hollow, aim, now] = hollows_[k];
            float to = k < 3 ? letter.tones[k] : 500 + 1000 * float(k);
            if (k == 0) to *= 0.9f + 0.2f * effort;
            follow(aim, to, secs);
            follow(now, aim, secs);
            const float rings = now / size_;
            hollow.tune(std::max(rings, tone), 80 / size_ + rings * rings / 90000);
        }
    }
    double ring(double sound) {
        for (auto& one : hollows_) sound = one.hollow.ring(sound);
        return sound;
    }

private:
    struct Part {
        Hollow hollow;
        float aim = 0, now = 0;
    };
    float size_;
    std::vector<Part> hollows_;
};
}

Samples Throat::speak(const std::string& word, int take) const {
    if (word.empty() || pitch.empty() || std::min({size, lasts, std::ranges::min(pitch)}) <= 0 || lasts > 5)
        throw Wrong{"who speaks needs a word, its pitch, a size, and up to 5 s"};
    Noise chance{7 * static_cast<std::uint32_t>(take)};
    Cords cords(*this, chance);
    Mouth mouth(size);
    Hollow teeth;
    Filter edge, near, hiss;
    const float middle = std::reduce(pitch.begin(), pitch.end()) / float(pitch.size());
    const float mood = std::array{1.f, 1.2f, 0.8f}.at(take - 1);  // how far the pitch rises and falls
    float t = 0, end = 0, effort = 0.4f, strays = 0;
    std::array<float, 3> air{};
    Samples samples;
    for (auto& letter : spell(word, lasts)) {
        const float opens = end + letter.shut;
        if (letter.hiss > 0) teeth.tune(letter.hiss / size, 1200);
        for (end = opens + letter.secs; t < end; t += 1.f / sampleRate) {
            for (int k = 0; k < 3; ++k)
                follow(air[k], t < opens ? 0 : letter.air[k], k == 2 ? 0.004f : t < lasts ? 0.015f : 0.03f);
            follow(effort, letter.effort * (1 - 0.3f * t / lasts), 0.03f);
            const float shakes = shaky * std::sin(turn * 5.3f * t);
            const float tone = middle * std::pow(tune(pitch, t / lasts) / middle, mood) * (0.8f + 0.2f * mood) *
                               (1 + 0.03f * strays + 0.05f * shakes);
            cords.next(tone, effort, t);
            const float sharp = cords.voice + 3.5f * effort * (1 - soft) * edge.high(cords.voice, 1200);
            const float clear = sharp + 1.2f * (1 - soft) * near.high(sharp, 2500);  // as if standing close by
            const float wind = chance(), airy = std::min(breath + 0.15f * (1 - effort), 1.f);
            const float whisper = 8 * airy * std::lerp(0.3f + 2 * cords.puff, 1.f, breath) * wind;

            double sound = air[0] * std::lerp(clear, whisper, airy) + air[1] * wind;
            sound *= (0.3f + effort) * (1 + 0.2f * strays + 0.3f * shakes);
            if (constexpr int seldom = 32; samples.size() % seldom == 0) {
                follow(strays, 8 * chance(), 0.06f / seldom);
                mouth.shape(letter, effort, tone, t > 0 ? 0.015f / seldom : 0);
            }
            sound = mouth.ring(sound);
            sound += 3 * air[2] * letter.effort * teeth.ring(wind) +
                     4 * air[0] * effort * effort * (1 - airy) * cords.puff * hiss.high(wind, 4500);
            sound *= std::min((lasts + 0.1f - t) / 0.05f, 1.f);
            samples.push_back({float(sound), float(sound)});
        }
    }
    return samples;
}
