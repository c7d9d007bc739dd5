#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <numbers>
#include <string>
#include <utility>
#include <vector>

// Left and right
using Samples = std::vector<std::array<float, 2>>;
constexpr int sampleRate = 44100;  // as it is played: another one would leave a tick where music begins again

struct Wrong {
    std::string reason;
};

// From the beginning of a note to its end
struct Range {
    float from = 0, to = 0;
    float at(float part) const { return from + (to - from) * std::min(part, 1.f); }
};

struct Note {
    float at, secs, pitch;  // pitch in half tones from A4
    float strong = 0.7f;    // how hard it is played, 0 to 1
    float grows = 1;        // how much louder it ends than it begins
    float part = 1;         // of its loudness: nobody plays each alike
    bool tied = false;      // to the one before
};

struct Recording {
    double rate;
    Samples samples;
};

// content/sounds/instruments.txt tells what the words mean.
struct Instrument {
    std::string sound;    // its name in the font
    std::string written;  // all that the scores say of it
    std::shared_ptr<const Recording> recording;
    bool noise = false;
    float key = 0, attack = 0, slow = 0, strum = 0, fade = 0, ring = 0, slide = 0, wobble = 0, loud = 1, pan = 0;
    float players = 1;
    Range dark, thin;

    void sounds(const std::string& word);  // a name in quotes, a recording's file or noise
    Samples play(const Note& note) const;  // by itself
};

// Lets only what is lower, or higher, than a tone through.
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

// Who speaks without words; tools/orchestra/throat.cpp knows the letters.
struct Throat {
    std::vector<float> pitch;  // from beginning to end, in Hz
    float lasts = 0.5f, size = 1, breath = 0.25f, gruff = 0, soft = 0, rattle = 0, shaky = 0;

    Samples speak(const std::string& word, int take) const;  // never twice alike
};

// Puts what is played into a hall; what goes round begins with what its end left sounding.
void hall(Samples& all, float much, bool round);

std::string vorbis(const Samples& all);  // as an Ogg file
