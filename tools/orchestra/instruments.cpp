#include "tools/orchestra/instruments.h"

#include <fluidsynth.h>
#include <fmt/core.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <numbers>
#include <stdexcept>

namespace {
constexpr float twoPi = 2 * std::numbers::pi_v<float>;
constexpr auto soundFontFile = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";

// Plays the presets (recorded instruments) of the sound font. It renders one note at a time, so that a note's samples
// never depend on the other notes.
class SoundFont {
public:
    // Returns one of four synthesisers, which can work in parallel. A preset always gets the same one, since loading it
    // takes up to a second.
    static SoundFont& of(const std::string& preset) {
        static SoundFont fonts[4];
        return fonts[std::hash<std::string>()(preset) % std::size(fonts)];
    }
    SoundFont() {
        for (int level = 0; level < FLUID_DBG; ++level) fluid_set_log_function(level, nullptr, nullptr);
        fluid_settings_setint(settings_.get(), "synth.dynamic-sample-loading", 1);
        fluid_settings_setint(settings_.get(), "synth.midi-channels", 256);
        fluid_settings_setint(settings_.get(), "synth.polyphony", 32);
        fluid_settings_setint(settings_.get(), "synth.reverb.active", 0);
        fluid_settings_setint(settings_.get(), "synth.chorus.active", 0);
        fluid_settings_setnum(settings_.get(), "synth.sample-rate", sampleRate);
        fluid_settings_setnum(settings_.get(), "synth.gain", 8);
        synth_.reset(new_fluid_synth(settings_.get()));
        id_ = fluid_synth_sfload(synth_.get(), soundFontFile, 0);
        auto* font = fluid_synth_get_sfont_by_id(synth_.get(), id_);
        if (!font) throw std::runtime_error(fmt::format("{} is missing: tools/setup installs it", soundFontFile));
        fluid_sfont_iteration_start(font);
        while (auto* preset = fluid_sfont_iteration_next(font))
            presets_.try_emplace(fluid_preset_get_name(preset), fluid_preset_get_banknum(preset),
                                 fluid_preset_get_num(preset));
    }

    bool has(const std::string& preset) const { return presets_.contains(preset); }
    std::string names() const {  // of all presets, for an error message
        std::string all;
        for (auto& [name, number] : presets_)
            if (!name.ends_with("Expr.")) all += (all.empty() ? "" : ", ") + name;  // a duplicate for wind controllers
        return all;
    }

    // Renders a note that is held for heldSecs and ends by itself, or after maxSecs. `pitchBend` returns the difference
    // to the note's pitch, in semitones, t seconds after its start.
    Samples render(const Instrument& instrument, const Note& note, float heldSecs, float maxSecs,
                   const std::function<float(float t)>& pitchBend) {
        const std::lock_guard lock(mutex_);
        constexpr int block = 64;      // samples that the synthesiser renders at once; notes start between blocks
        constexpr int bendRange = 24;  // semitones, up and down
        auto* synth = synth_.get();
        const auto [entry, isNew] = channels_.try_emplace(instrument.preset, static_cast<int>(channels_.size()));
        const int channel = entry->second;
        if (isNew) {
            const auto [bank, number] = presets_.at(instrument.preset);
            fluid_synth_program_select(synth, channel, id_, bank, number);
            fluid_synth_pitch_wheel_sens(synth, channel, bendRange);
        }
        const int key =
            instrument.key > 0 ? static_cast<int>(instrument.key) : static_cast<int>(std::lround(69 + note.pitch));
        fluid_synth_set_gen(synth, channel, GEN_COARSETUNE, instrument.key > 0 ? note.pitch + 9 : 0);
        const int velocity = std::clamp(static_cast<int>(note.strength * 127), 1, 127);
        const auto stopNote = [&] {
            float discarded[block];
            fluid_synth_write_float(synth, block, discarded, 0, 1, discarded, 0, 1);
            fluid_synth_all_sounds_off(synth, channel);
            fluid_synth_write_float(synth, block, discarded, 0, 1, discarded, 0, 1);
        };
        // The first block of a note still has the volume of the note before. So the note is started twice, and the
        // first start is discarded.
        fluid_synth_noteon(synth, channel, key, velocity);
        stopNote();
        fluid_synth_noteon(synth, channel, key, velocity);
        Samples samples;
        const auto maxSamples = static_cast<std::size_t>(maxSecs * sampleRate);
        samples.reserve(maxSamples);
        while (samples.size() + block <= maxSamples && fluid_synth_get_active_voice_count(synth)) {
            const float t = static_cast<float>(samples.size()) / sampleRate;
            if (t >= heldSecs) fluid_synth_noteoff(synth, channel, key);
            const int wheel = std::clamp(static_cast<int>(8192 + pitchBend(t) * 8192 / bendRange), 0, 16383);
            if (wheel != std::exchange(wheel_, wheel)) fluid_synth_pitch_bend(synth, channel, wheel);
            samples.resize(samples.size() + block);
            auto* target = samples[samples.size() - block].data();
            fluid_synth_write_float(synth, block, target, 0, 2, target, 1, 2);
        }
        stopNote();
        if (std::exchange(wheel_, 8192) != 8192) fluid_synth_pitch_bend(synth, channel, 8192);
        return samples;
    }

private:
    template <auto free>
    struct Free {
        void operator()(auto* object) const { free(object); }
    };
    std::unique_ptr<fluid_settings_t, Free<delete_fluid_settings>> settings_{new_fluid_settings()};
    std::unique_ptr<fluid_synth_t, Free<delete_fluid_synth>> synth_;
    std::mutex mutex_;
    int id_ = 0, wheel_ = 8192;                           // of the font; position of the pitch wheel, 8192: centre
    std::map<std::string, std::pair<int, int>> presets_;  // bank and number of each preset
    std::map<std::string, int> channels_;                 // the MIDI channel of each preset that has been played
};

std::shared_ptr<const Recording> loadRecording(const std::string& file) {
    static const std::filesystem::path folder = "/usr/share/sonic-pi/samples";
    SF_INFO info{};
    auto* handle = sf_open((folder / file).c_str(), SFM_READ, &info);
    if (!handle) throw ScoreError{fmt::format("can't read {}: {}", (folder / file).string(), sf_strerror(nullptr))};
    std::vector<float> frames(info.frames * info.channels);
    auto recording = std::make_shared<Recording>();
    recording->rate = info.samplerate;
    recording->samples.resize(sf_readf_float(handle, frames.data(), info.frames));
    sf_close(handle);
    for (std::size_t i = 0; i < recording->samples.size(); ++i)
        recording->samples[i] = {frames[i * info.channels], frames[(i + 1) * info.channels - 1]};
    return recording;
}

// Returns the value at a position between two samples, on a smooth curve through all samples.
std::array<float, 2> interpolate(const Samples& samples, double position) {
    const auto i = static_cast<std::size_t>(position);
    const auto t = static_cast<float>(position - static_cast<double>(i));
    std::array<float, 2> out{};
    if (i + 2 < samples.size())
        for (int side = 0; side < 2; ++side) {
            const float a = samples[i - (i > 0)][side], b = samples[i][side], c = samples[i + 1][side],
                        d = samples[i + 2][side];
            out[side] = b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
        }
    return out;
}

// Turns a note of a single player into that of a section, whose players are never quite together: those further to the
// sides are heard later, and the pitch of each player drifts a little.
Samples playAsSection(const Samples& single, int players) {
    Samples section(single.size() + sampleRate / 50);
    for (int k = 0; k < players; ++k) {
        const float side = 2 * float(k) / float(players - 1) - 1;
        const float sides[] = {std::min(1 - side, 1.f), std::min(1 + side, 1.f)};
        for (std::size_t i = 0; i < section.size(); ++i) {
            const float drift = std::sin(twoPi * (0.55f + 0.13f * float(k)) * float(i) / sampleRate + 2.4f * float(k));
            const double delay = sampleRate * (0.009f * std::abs(side) + 0.002f * (1 + drift));
            const auto value = interpolate(single, std::max(double(i) - delay, 0.0));
            for (int channel = 0; channel < 2; ++channel)
                section[i][channel] += value[channel] * sides[channel] / std::sqrt(float(players));
        }
    }
    return section;
}

// Renders one note of an instrument: its source, then the filters, then the volume.
class NoteRenderer {
public:
    NoteRenderer(const Instrument& instrument, const Note& note) : instrument_(instrument), note_(note) {}

    // Plays the sound font, the recording or noise at the note's pitch.
    Samples renderSource() const {
        if (instrument_.recording) return renderRecording(*instrument_.recording);
        if (instrument_.noise) return renderNoise();
        return SoundFont::of(instrument_.preset)
            .render(instrument_, note_, fadesByItself_ ? totalSecs_ : note_.secs, totalSecs_,
                    [this](float t) { return pitchBend(t); });
    }

    void applyFilters(Samples& samples) const {
        const Range &lowpass = instrument_.lowpass, &highpass = instrument_.highpass;
        // Softly played instruments have fewer high overtones.
        const float softness = instrument_.preset.empty() ? 0 : std::max(1 - note_.strength / 0.7f, 0.f);
        const float softCutoff = 1320 * std::exp2(note_.pitch / 12) + 500;
        std::array<Filter, 2> lows, highs, softs;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            const float progress = float(i) / sampleRate / changeSecs_;
            for (int side = 0; side < 2; ++side) {
                float& sample = samples[i][side];
                if (softness > 0) sample = std::lerp(sample, softs[side].low(sample, softCutoff), softness);
                if (lowpass.from > 0) sample = lows[side].low(sample, lowpass.at(progress));
                if (highpass.from > 0) sample = highs[side].high(sample, highpass.at(progress));
            }
        }
    }

    // Applies the instrument's volume and position, and fades the note in and out.
    void applyVolume(Samples& samples) const {
        const bool fromFont = !instrument_.recording && !instrument_.noise;
        const float attackSecs = std::max(instrument_.attack, note_.tied && !fadesByItself_ ? 0.03f : 0);
        const float fadeSecs = instrument_.decay > 0                          ? instrument_.decay
                               : instrument_.release > 0 || instrument_.noise ? releaseSecs_
                                                                              : 0;  // 0: fades as recorded
        const float fadeFactor = fadeSecs > 0 ? std::exp(-5 / (fadeSecs * sampleRate)) : 1;
        const float sides[] = {std::min(1 - instrument_.pan, 1.f), std::min(1 + instrument_.pan, 1.f)};
        // The sound font itself plays strong notes louder.
        float level = instrument_.volume * (fromFont ? 1 : std::pow(note_.strength / 0.7f, 2.f)), unsteadyLevel = 1;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            const float t = float(i) / sampleRate;
            if (i % 64 == 0) unsteadyLevel = 1 + 0.04f * sway(t + 1);
            if (instrument_.decay > 0 || t > note_.secs) level *= fadeFactor;
            const float gain = level * unsteadyLevel * std::lerp(1.f, note_.endVolume, std::min(t / note_.secs, 1.f)) *
                               std::min({attackSecs > 0 ? t / attackSecs : 1, (totalSecs_ - t) * 100, 1.f});
            for (int side = 0; side < 2; ++side) samples[i][side] *= gain * sides[side];
        }
    }

private:
    // While a note is held, the sound font repeats 0.2 seconds of its recording. Small changes of pitch and volume make
    // this less audible, like those of a player's breath or bow.
    float sway(float t) const {
        return isHeld_ ? std::sin(5.1f * t + note_.pitch) + std::sin(12.7f * t - note_.pitch) : 0;
    }

    // Returns the difference to the note's pitch, in semitones, t seconds after its start.
    float pitchBend(float t) const {
        const float depth = isHeld_ ? std::clamp((t - 0.25f) / 0.4f, 0.f, 1.f) : 1;  // held notes start without vibrato
        return instrument_.slide * std::min(t / changeSecs_, 1.f) +
               depth * instrument_.vibrato * std::sin(twoPi * 5.5f * t) + 0.03f * sway(t);
    }

    Samples renderRecording(const Recording& recording) const {
        Samples samples(static_cast<std::size_t>(totalSecs_ * sampleRate));
        const double step = recording.rate * std::exp2(0.75) / sampleRate;  // so that C4 plays it unchanged
        double position = 0;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            if (position >= static_cast<double>(recording.samples.size())) {
                samples.resize(i + 1);
                break;
            }
            samples[i] = interpolate(recording.samples, position);
            position += step * std::exp2((note_.pitch + pitchBend(float(i) / sampleRate)) / 12);
        }
        return samples;
    }

    Samples renderNoise() const {
        Samples samples(static_cast<std::size_t>(totalSecs_ * sampleRate));
        std::uint32_t random = 1;
        for (auto& frame : samples) {
            random = random * 1664525 + 1013904223;
            frame.fill(float(random) / 2147483648.f - 1);
        }
        return samples;
    }

    const Instrument& instrument_;
    const Note& note_;
    const bool fadesByItself_ =
        instrument_.decay > 0 || instrument_.release > 0 || instrument_.key > 0 || instrument_.recording;
    const bool isHeld_ = !fadesByItself_ && !instrument_.preset.empty();  // by breath or bow
    const float releaseSecs_ = instrument_.release > 0 ? instrument_.release
                               : fadesByItself_        ? 4
                               : instrument_.noise     ? 0.3f
                                                       : 1;
    const float totalSecs_ = instrument_.decay > 0 ? instrument_.decay * 1.5f : note_.secs + releaseSecs_;
    // The time in which pitch and filters reach their final values
    const float changeSecs_ = instrument_.decay > 0 ? instrument_.decay : note_.secs;
};
}

void Instrument::setSource(const std::string& word) {
    if (word[0] == '"') {
        preset = word.substr(1);
        if (auto& font = SoundFont::of(preset); !font.has(preset))
            throw ScoreError{fmt::format("the font has no {}\"; its instruments are: {}", word, font.names())};
    } else if (word.find('.') != word.npos) {
        recording = loadRecording(word);
    } else if (word == "noise") {
        noise = true;
    } else {
        throw ScoreError{'"' + word + "\" is no setting and no source of a sound; the start of this file lists both"};
    }
}

Samples Instrument::render(const Note& note) const {
    const NoteRenderer renderer(*this, note);
    auto samples = renderer.renderSource();
    renderer.applyFilters(samples);
    renderer.applyVolume(samples);
    return players < 2 ? samples : playAsSection(samples, static_cast<int>(players));
}
