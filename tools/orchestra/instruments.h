#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <numbers>
#include <string>
#include <utility>
#include <vector>

// Stereo samples: the left and the right value of each
using Samples = std::vector<std::array<float, 2>>;
constexpr int sampleRate = 44100;  // the same as the game's output: converting would cause a click where music loops

// An error in a line of a score. The reader of the file adds the file and the line.
struct ScoreError {
    std::string reason;
};

// A value that changes steadily from the start of a note to its end
struct Range {
    float from = 0, to = 0;
    float at(float progress) const { return from + (to - from) * std::min(progress, 1.f); }
};

struct Note {
    float start, secs, pitch;  // start and length in seconds; pitch in semitones above A4
    float strength = 0.7f;     // how hard it is played: 0.7 is mf, 1 is ff
    float endVolume = 1;       // volume at its end, relative to its start
    float volume = 1;          // a factor, which varies slightly from note to note, as when a musician plays
    bool tied = false;         // continues from the previous note without a new attack
};

struct Recording {
    double rate;  // samples per second
    Samples samples;
};

// The settings are explained in content/sounds/instruments.txt.
struct Instrument {
    std::string preset;      // of the sound font; empty for recordings and noise
    std::string definition;  // the lines that define it, and a hash of any recorded file, to recognise changes
    std::shared_ptr<const Recording> recording;  // or null
    bool noise = false;
    float key = 0, attack = 0, early = 0, strum = 0, decay = 0, release = 0, slide = 0, vibrato = 0, volume = 1;
    float pan = 0, players = 1;
    Range lowpass, highpass;

    void setSource(const std::string& word);  // a preset (after a quote), a recording's file or "noise"
    Samples render(const Note& note) const;
};

// A low-pass or high-pass filter; the cutoff is in Hz. Each signal needs its own filter, which keeps its state.
class Filter {
public:
    float low(float in, float cutoff) { return split(in, cutoff)[0]; }
    float high(float in, float cutoff) { return split(in, cutoff)[1]; }

private:
    std::array<float, 2> split(float in, float cutoff) {
        constexpr float damping = std::numbers::sqrt2_v<float>;
        if (cutoff != std::exchange(cutoff_, cutoff)) {
            warped_ = std::tan(std::numbers::pi_v<float> * std::min(cutoff / sampleRate, 0.45f));
            scale_ = 1 / (1 + warped_ * (warped_ + damping));
        }
        const float band = (bandState_ + warped_ * (in - lowState_)) * scale_;
        const float low = lowState_ + warped_ * band;
        bandState_ = 2 * band - bandState_;
        lowState_ = 2 * low - lowState_;
        return {low, in - damping * band - low};
    }
    float cutoff_ = 0, warped_ = 0, scale_ = 0, bandState_ = 0, lowState_ = 0;
};

// A voice that speaks syllables without meaning. The settings are explained in content/sounds/voices.txt.
struct Voice {
    std::vector<float> pitch;  // in Hz, evenly spaced from the start of a word to its end
    float length = 0.5f, size = 1, breath = 0.25f, roughness = 0, mellow = 0, rattle = 0, tremble = 0;

    Samples speak(const std::string& word, int take) const;  // take: 1 to 3, each with a different intonation
};

// Adds the reverberation of a hall. If the samples are a loop, the reverberation of its end continues at its start;
// otherwise they become longer.
void addReverb(Samples& samples, float level, bool isLoop);

std::string encodeVorbis(const Samples& samples);  // returns the contents of an Ogg Vorbis file
