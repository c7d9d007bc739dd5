#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <numbers>
#include <string>
#include <utility>
#include <vector>

// Stereo: each sample has a left and a right value.
using Samples = std::vector<std::array<float, 2>>;
constexpr int sampleRate = 44100;  // that of the game's output: converting it would leave a click where music loops

struct Wrong {
    std::string reason;
};

// A value that changes steadily from the start of a note to its end
struct Range {
    float from = 0, to = 0;
    float at(float part) const { return from + (to - from) * std::min(part, 1.f); }
};

struct Note {
    float at, secs, pitch;  // start and length in seconds; semitones above A4
    float strong = 0.7f;    // how hard it is played, 0 to 1
    float grows = 1;        // volume at its end, relative to its start
    float part = 1;         // volume factor: no musician plays all notes alike
    bool tied = false;      // continues from the previous note without a new attack
};

struct Recording {
    double rate;
    Samples samples;
};

// The settings are explained in content/sounds/instruments.txt.
struct Instrument {
    std::string sound;    // preset of the sound font; empty for recordings and noise
    std::string written;  // its definition in the scores, to recognise changes
    std::shared_ptr<const Recording> recording;
    bool noise = false;
    float key = 0, attack = 0, slow = 0, strum = 0, fade = 0, ring = 0, slide = 0, wobble = 0, loud = 1, pan = 0;
    float players = 1;
    Range dark, thin;

    void sounds(const std::string& word);  // sets the source: a preset (after a quote), a recording's file or "noise"
    Samples play(const Note& note) const;  // renders a single note
};

// A low-pass or high-pass filter; `tone` is its cutoff in Hz. Each signal needs its own filter, which keeps its state.
class Filter {
public:
    float low(float in, float tone) { return split(in, tone)[0]; }
    float high(float in, float tone) { return split(in, tone)[1]; }

private:
    std::array<float, 2> split(float in, float tone) {
        constexpr float wide = std::numbers::sqrt2_v<float>;
        if (tone != std::exchange(tone_, tone)) {
            step_ = std::tan(std::numbers::pi_v<float> * std::min(tone / sampleRate, 0.45f));
            part_ = 1 / (1 + step_ * (step_ + wide));
        }
        const float band = (first_ + step_ * (in - second_)) * part_;
        const float low = second_ + step_ * band;
        first_ = 2 * band - first_;
        second_ = 2 * low - second_;
        return {low, in - wide * band - low};
    }
    float tone_ = 0, step_ = 0, part_ = 0, first_ = 0, second_ = 0;
};

// A voice that speaks syllables without meaning. The settings are explained in content/sounds/voices.txt.
struct Throat {
    std::vector<float> pitch;  // in Hz, evenly spaced from the start of a word to its end
    float lasts = 0.5f, size = 1, breath = 0.25f, gruff = 0, soft = 0, rattle = 0, shaky = 0;

    Samples speak(const std::string& word, int take) const;  // take: 1 to 3, each with a different intonation
};

// Adds the reverberation of a hall. If the samples are a loop, the reverberation of its end continues at its start;
// otherwise they become longer.
void hall(Samples& all, float much, bool round);

std::string vorbis(const Samples& all);  // returns the contents of an Ogg Vorbis file
