// Soldiers speak without words: a throat hums, growls or whispers, and a mouth shapes it into letters.
#include <fmt/core.h>

#include <map>
#include <numeric>
#include <utility>

#include "tools/orchestra/instruments.h"

namespace {
constexpr float turn = 2 * std::numbers::pi_v<float>;

// Three tones that ring in a grown man's mouth (none: those of the next letter); how much voice, breath and hiss comes
// out, and the tone of the hiss; how many seconds it takes beside others, and how many the mouth is shut before.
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

// A hollow that rings at a tone; thirty in a row would make rounding heard.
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
}

Samples Throat::speak(const std::string& word, int take) const {
    if (word.empty() || pitch.empty() || std::min({size, lasts, std::ranges::min(pitch)}) <= 0 || lasts > 5)
        throw Wrong{"who speaks needs a word, its pitch, a size, and up to 5 s"};
    std::vector<Letter> said;
    std::array<float, 3> shape{500, 1500, 2500}, air{};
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
    said.push_back({shape, {0, 0.1f}, 0, 0.1f * length / lasts});  // breath that is left
    for (auto i = said.size() - 1; i-- > 0;)
        if (said[i].tones[0] == 0) said[i].tones = said[i + 1].tones;

    std::vector<Hollow> hollows(std::max(static_cast<int>(11 * size), 3));  // a long throat has more below 10 kHz
    std::vector<float> aims(hollows.size()), mouth(hollows.size());
    Hollow teeth;
    Filter edge, near, hiss;
    const float top = std::ranges::max(pitch), middle = std::reduce(pitch.begin(), pitch.end()) / float(pitch.size());
    const float mood = std::array{1.f, 1.2f, 0.8f}.at(take - 1);  // how far its tune goes up and down
    float t = 0, end = 0, phase = 1, uneven = 0, strong = 0, puff = 0, voice = 0, effort = 0.4f, strays = 0;
    bool odd = false;
    std::uint32_t noise = 7 * static_cast<std::uint32_t>(take);
    const auto chance = [&] { return float(noise = noise * 1664525 + 1013904223) / 2147483648.f - 1; };
    Samples samples;
    for (auto& letter : said) {
        const float opens = end + letter.shut * lasts / length;
        if (letter.hiss > 0) teeth.tune(letter.hiss / size, 1200);
        for (end = opens + letter.secs * lasts / length; t < end; t += 1.f / sampleRate) {
            for (int k = 0; k < 3; ++k)
                follow(air[k], t < opens ? 0 : letter.air[k], k == 2 ? 0.004f : t < lasts ? 0.015f : 0.03f);
            follow(effort, letter.effort * (1 - 0.3f * t / lasts), 0.03f);
            const float at = std::min(t / lasts, 0.999f) * float(pitch.size() - 1), part = at - std::floor(at);
            const auto here = pitch.begin() + std::ptrdiff_t(at);
            const float tune = std::lerp(*here, *std::min(here + 1, pitch.end() - 1), part * part * (3 - 2 * part));
            const float shakes = shaky * std::sin(turn * 5.3f * t);
            const float tone =
                middle * std::pow(tune / middle, mood) * (0.8f + 0.2f * mood) * (1 + 0.03f * strays + 0.05f * shakes);

            // The throat: puffs of air, no two alike, and wind. Who shouts shuts it sooner, and harder.
            constexpr int parts = 4;  // of a sample: high voices would else be out of tune
            const float last = std::exchange(puff, 0);
            for (int i = 0; i < parts; ++i) {
                phase += tone * (1 + uneven) / sampleRate / parts;
                if (phase >= 1) {
                    phase -= 1;
                    odd = !odd;
                    uneven = (0.01f + 0.06f * gruff) * chance();
                    strong = 1 + 0.05f * chance() - (odd ? gruff * (0.6f + 0.3f * chance()) : 0);
                    if (rattle > 0) strong *= 0.55f + 0.45f * std::sin(turn * rattle * t);
                }
                const float open = std::min(phase / (0.8f - 0.25f * effort), 1.f);
                puff += 9.5f * open * open * open * (1 - open) / parts;
            }
            follow(voice, strong * (puff - last) * sampleRate / top, soft * 5e-4f);
            const float sharp = voice + 3.5f * effort * (1 - soft) * edge.high(voice, 1200);
            const float clear = sharp + 1.2f * (1 - soft) * near.high(sharp, 2500);  // as one hears who stands close by
            const float wind = chance(), airy = std::min(breath + 0.15f * (1 - effort), 1.f);
            const float whisper = 8 * airy * std::lerp(0.3f + 2 * puff, 1.f, breath) * wind;

            double sound = air[0] * std::lerp(clear, whisper, airy) + air[1] * wind;
            sound *= (0.3f + effort) * (1 + 0.2f * strays + 0.3f * shakes);
            for (std::size_t k = 0; k < mouth.size(); ++k) {
                if (constexpr int seldom = 32; samples.size() % seldom == 0) {
                    if (k == 0) follow(strays, 8 * chance(), 0.06f / seldom);
                    float to = k < 3 ? letter.tones[k] : 500 + 1000 * float(k);
                    if (k == 0) to *= 0.9f + 0.2f * effort;  // who shouts opens the mouth wider
                    follow(aims[k], to, t > 0 ? 0.015f / seldom : 0);
                    follow(mouth[k], aims[k], t > 0 ? 0.015f / seldom : 0);
                    const float rings = mouth[k] / size;
                    hollows[k].tune(std::max(rings, tone), 80 / size + rings * rings / 90000);
                }
                sound = hollows[k].ring(sound);
            }
            sound += 3 * air[2] * letter.effort * teeth.ring(wind) +
                     4 * air[0] * effort * effort * (1 - airy) * puff * hiss.high(wind, 4500);
            sound *= std::min((lasts + 0.1f - t) / 0.05f, 1.f);
            samples.push_back({float(sound), float(sound)});
        }
    }
    return samples;
}
