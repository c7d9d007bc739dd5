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
constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr auto fontFile = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";

// Plays the recorded instruments of the sound font. It plays one note at a time, so that a note's samples never depend
// on the other notes.
class Font {
public:
    // Returns one of four synthesisers, which work in parallel. A preset always gets the same one, since loading it
    // takes up to a second.
    static Font& of(const std::string& sound) {
        static Font all[4];
        return all[std::hash<std::string>()(sound) % std::size(all)];
    }
    Font() {
        for (int level = 0; level < FLUID_DBG; ++level) fluid_set_log_function(level, nullptr, nullptr);
        fluid_settings_setint(settings_.get(), "synth.dynamic-sample-loading", 1);
        fluid_settings_setint(settings_.get(), "synth.midi-channels", 256);
        fluid_settings_setint(settings_.get(), "synth.polyphony", 32);
        fluid_settings_setint(settings_.get(), "synth.reverb.active", 0);
        fluid_settings_setint(settings_.get(), "synth.chorus.active", 0);
        fluid_settings_setnum(settings_.get(), "synth.sample-rate", sampleRate);
        fluid_settings_setnum(settings_.get(), "synth.gain", 8);
        synth_.reset(new_fluid_synth(settings_.get()));
        id_ = fluid_synth_sfload(synth_.get(), fontFile, 0);
        auto* font = fluid_synth_get_sfont_by_id(synth_.get(), id_);
        if (!font) throw std::runtime_error(fmt::format("{} is missing: tools/setup installs it", fontFile));
        fluid_sfont_iteration_start(font);
        while (auto* one = fluid_sfont_iteration_next(font))
            sounds_.try_emplace(fluid_preset_get_name(one), fluid_preset_get_banknum(one), fluid_preset_get_num(one));
    }

    bool has(const std::string& sound) const { return sounds_.contains(sound); }
    std::string names() const {
        std::string all;
        for (auto& [name, place] : sounds_)
            if (!name.ends_with("Expr.")) all += (all.empty() ? "" : ", ") + name;  // a duplicate for wind controllers
        return all;
    }

    Samples play(const Instrument& how, const Note& note, float held, float length,
                 const std::function<float(float t)>& bend) {
        const std::lock_guard alone(playing_);
        constexpr int block = 64;     // samples that the synthesiser renders at once; notes start between blocks
        constexpr int bendable = 24;  // semitones, up and down
        auto* synth = synth_.get();
        const auto [known, fresh] = channels_.try_emplace(how.sound, static_cast<int>(channels_.size()));
        const int channel = known->second;
        if (fresh) {
            const auto [bank, number] = sounds_.at(how.sound);
            fluid_synth_program_select(synth, channel, id_, bank, number);
            fluid_synth_pitch_wheel_sens(synth, channel, bendable);
        }
        const int key = how.key > 0 ? static_cast<int>(how.key) : static_cast<int>(std::lround(69 + note.pitch));
        fluid_synth_set_gen(synth, channel, GEN_COARSETUNE, how.key > 0 ? note.pitch + 9 : 0);
        const int strength = std::clamp(static_cast<int>(note.strong * 127), 1, 127);
        const auto silence = [&] {
            float rest[block];
            fluid_synth_write_float(synth, block, rest, 0, 1, rest, 0, 1);
            fluid_synth_all_sounds_off(synth, channel);
            fluid_synth_write_float(synth, block, rest, 0, 1, rest, 0, 1);
        };
        // The first block of a note still has the volume of the note before. So the note is started twice, and the
        // first start is discarded.
        fluid_synth_noteon(synth, channel, key, strength);
        silence();
        fluid_synth_noteon(synth, channel, key, strength);
        Samples all;
        const auto most = static_cast<std::size_t>(length * sampleRate);
        all.reserve(most);
        while (all.size() + block <= most && fluid_synth_get_active_voice_count(synth)) {
            const float t = static_cast<float>(all.size()) / sampleRate;
            if (t >= held) fluid_synth_noteoff(synth, channel, key);
            const int bent = std::clamp(static_cast<int>(8192 + bend(t) * 8192 / bendable), 0, 16383);
            if (bent != std::exchange(bent_, bent)) fluid_synth_pitch_bend(synth, channel, bent);
            all.resize(all.size() + block);
            auto* into = all[all.size() - block].data();
            fluid_synth_write_float(synth, block, into, 0, 2, into, 1, 2);
        }
        silence();
        if (std::exchange(bent_, 8192) != 8192) fluid_synth_pitch_bend(synth, channel, 8192);
        return all;
    }

private:
    template <auto free>
    struct Free {
        void operator()(auto* it) const { free(it); }
    };
    std::unique_ptr<fluid_settings_t, Free<delete_fluid_settings>> settings_{new_fluid_settings()};
    std::unique_ptr<fluid_synth_t, Free<delete_fluid_synth>> synth_;
    std::mutex playing_;
    int id_ = 0, bent_ = 8192;
    std::map<std::string, std::pair<int, int>> sounds_;
    std::map<std::string, int> channels_;
};

std::shared_ptr<const Recording> recorded(const std::string& file) {
    static const std::filesystem::path all = "/usr/share/sonic-pi/samples";
    SF_INFO is{};
    auto* opened = sf_open((all / file).c_str(), SFM_READ, &is);
    if (!opened) throw Wrong{"there is no recording " + (all / file).string()};
    std::vector<float> frames(is.frames * is.channels);
    auto made = std::make_shared<Recording>();
    made->rate = is.samplerate;
    made->samples.resize(sf_readf_float(opened, frames.data(), is.frames));
    sf_close(opened);
    for (std::size_t i = 0; i < made->samples.size(); ++i)
        made->samples[i] = {frames[i * is.channels], frames[(i + 1) * is.channels - 1]};
    return made;
}

// Returns the value at a position between two samples, on a cubic curve through the four nearest ones.
std::array<float, 2> curve(const Samples& all, double at) {
    const auto i = static_cast<std::size_t>(at);
    const auto t = static_cast<float>(at - static_cast<double>(i));
    std::array<float, 2> out{};
    if (i + 2 < all.size())
        for (int side = 0; side < 2; ++side) {
            const float a = all[i - (i > 0)][side], b = all[i][side], c = all[i + 1][side], d = all[i + 2][side];
            out[side] = b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
        }
    return out;
}

// Turns a single player into a section, whose players are never quite together: those further to the sides are heard
// later, and each one's pitch drifts a little.
Samples together(const Samples& one, int players) {
    Samples all(one.size() + sampleRate / 50);
    for (int who = 0; who < players; ++who) {
        const float side = 2 * float(who) / float(players - 1) - 1;
        const float sides[] = {std::min(1 - side, 1.f), std::min(1 + side, 1.f)};
        for (std::size_t i = 0; i < all.size(); ++i) {
            const float strays =
                std::sin(turn * (0.55f + 0.13f * float(who)) * float(i) / sampleRate + 2.4f * float(who));
            const double late = sampleRate * (0.009f * std::abs(side) + 0.002f * (1 + strays));
            const auto heard = curve(one, std::max(double(i) - late, 0.0));
            for (int k = 0; k < 2; ++k) all[i][k] += heard[k] * sides[k] / std::sqrt(float(players));
        }
    }
    return all;
}
}

void Instrument::sounds(const std::string& word) {
    if (word[0] == '"') {
        sound = word.substr(1);
        if (auto& font = Font::of(sound); !font.has(sound))
            throw Wrong{fmt::format("the font has no {}\", but {}", word, font.names())};
    } else if (word.find('.') != word.npos) {
        recording = recorded(word);
    } else if (word == "noise") {
        noise = true;
    } else {
        throw Wrong{'"' + word + "\"?"};
    }
}

Samples Instrument::play(const Note& note) const {
    const bool rings = fade > 0 || ring > 0 || key > 0 || recording;
    const float after = ring > 0 ? ring : rings ? 4 : noise ? 0.3f : 1;
    const float length = fade > 0 ? fade * 1.5f : note.secs + after;
    const float shaped = fade > 0 ? fade : note.secs;  // seconds in which pitch and filters change
    // Held notes of the font repeat a fifth of a second. Small changes of pitch and volume make them sound less steady,
    // as breath and bow do.
    const float alive = rings || sound.empty() ? 0 : 1;
    const auto sways = [&](float t) {
        return alive * (std::sin(5.1f * t + note.pitch) + std::sin(12.7f * t - note.pitch));
    };
    const auto bend = [&](float t) {
        const float sings = alive > 0 ? std::clamp((t - 0.25f) / 0.4f, 0.f, 1.f) : 1;  // held notes wobble only later
        return slide * std::min(t / shaped, 1.f) + sings * wobble * std::sin(turn * 5.5f * t) + 0.03f * sways(t);
    };
    Samples all;
    if (!recording && !noise) {
        all = Font::of(sound).play(*this, note, rings ? length : note.secs, length, bend);
    } else {
        all.resize(static_cast<std::size_t>(length * sampleRate));
        const double step = recording ? recording->rate * std::exp2(0.75) / sampleRate : 0;
        std::uint32_t chance = 1;
        double at = 0;
        for (std::size_t i = 0; i < all.size(); ++i) {
            if (recording && at >= static_cast<double>(recording->samples.size())) all.resize(i + 1);  // ends the loop
            chance = chance * 1664525 + 1013904223;
            if (recording)
                all[i] = curve(recording->samples, at);
            else
                all[i].fill(float(chance) / 2147483648.f - 1);
            at += step * std::exp2((note.pitch + bend(float(i) / sampleRate)) / 12);
        }
    }

    const float begins = std::max(attack, note.tied && !rings ? 0.03f : 0), hard = std::pow(note.strong / 0.7f, 2.f);
    const float dying = fade > 0 ? fade : ring > 0 || noise ? after : 0;  // seconds; 0: as recorded
    const float ebb = dying > 0 ? std::exp(-5 / (dying * sampleRate)) : 1;
    const float sides[] = {std::min(1 - pan, 1.f), std::min(1 + pan, 1.f)};
    // Softly played instruments have fewer high overtones.
    const float soft = sound.empty() ? 0 : std::max(1 - note.strong / 0.7f, 0.f);
    const float dull = 1320 * std::exp2(note.pitch / 12) + 500;
    std::array<Filter, 2> lows, highs, softs;
    float left = loud * (recording || noise ? hard : 1), breath = 1;
    for (std::size_t i = 0; i < all.size(); ++i) {
        const float t = float(i) / sampleRate;
        if (i % 64 == 0) breath = 1 + 0.04f * sways(t + 1);
        if (fade > 0 || t > note.secs) left *= ebb;
        const float now = left * breath * std::lerp(1.f, note.grows, std::min(t / note.secs, 1.f)) *
                          std::min({begins > 0 ? t / begins : 1, (length - t) * 100, 1.f});
        for (int side = 0; side < 2; ++side) {
            float& sample = all[i][side];
            if (soft > 0) sample = std::lerp(sample, softs[side].low(sample, dull), soft);
            if (dark.from > 0) sample = lows[side].low(sample, dark.at(t / shaped));
            if (thin.from > 0) sample = highs[side].high(sample, thin.at(t / shaped));
            sample *= now * sides[side];
        }
    }
    return players < 2 ? all : together(all, static_cast<int>(players));
}
