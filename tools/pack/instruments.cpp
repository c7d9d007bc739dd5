#include "tools/pack/instruments.h"

#include <fluidsynth.h>
#include <fmt/core.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

namespace {
constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr auto fontFile = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";

// Plays the recorded instruments of the sound font, one note at a time: so each sounds the same, whatever is played
// beside it. Each thread has one of its own.
class Font {
public:
    static Font& mine() {
        thread_local Font font;
        return font;
    }
    Font() {
        for (int level = 0; level < FLUID_DBG; ++level) fluid_set_log_function(level, nullptr, nullptr);
        fluid_settings_setint(settings_.get(), "synth.dynamic-sample-loading", 1);
        fluid_settings_setint(settings_.get(), "synth.midi-channels", 256);
        fluid_settings_setint(settings_.get(), "synth.reverb.active", 0);
        fluid_settings_setint(settings_.get(), "synth.chorus.active", 0);
        fluid_settings_setnum(settings_.get(), "synth.sample-rate", sampleRate);
        fluid_settings_setnum(settings_.get(), "synth.gain", 1);
        synth_.reset(new_fluid_synth(settings_.get()));
        id_ = fluid_synth_sfload(synth_.get(), fontFile, 0);
        auto* font = fluid_synth_get_sfont_by_id(synth_.get(), id_);
        if (!font) throw Wrong{fmt::format("{} is missing: tools/setup installs it", fontFile)};
        fluid_sfont_iteration_start(font);
        while (auto* one = fluid_sfont_iteration_next(font))
            sounds_.try_emplace(fluid_preset_get_name(one), fluid_preset_get_banknum(one), fluid_preset_get_num(one));
    }

    bool has(const std::string& sound) const { return sounds_.contains(sound); }

    Samples play(const Instrument& how, const Note& note, float held, float length) {
        constexpr int block = 64;  // the synthesiser's own: a note begins with the next one
        constexpr int bendable = 24;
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
        // Its first block still has the loudness of what was played before; so it is played twice.
        fluid_synth_noteon(synth, channel, key, strength);
        silence();
        fluid_synth_noteon(synth, channel, key, strength);
        const auto samples = static_cast<std::size_t>(length * sampleRate);
        std::vector<float> left(samples + block), right(samples + block);
        for (std::size_t at = 0; at < samples && fluid_synth_get_active_voice_count(synth); at += block) {
            const float t = static_cast<float>(at) / sampleRate;
            if (t >= held) fluid_synth_noteoff(synth, channel, key);
            const float bend = how.slide * std::min(t / held, 1.f) + how.wobble * std::sin(turn * 5.5f * t);
            fluid_synth_pitch_bend(synth, channel, std::clamp(int(8192 + bend * 8192 / bendable), 0, 16383));
            fluid_synth_write_float(synth, block, &left[at], 0, 1, &right[at], 0, 1);
        }
        silence();
        Samples both(samples);
        for (std::size_t i = 0; i < samples; ++i) both[i] = {left[i], right[i]};
        return both;
    }

private:
    template <auto free>
    struct Free {
        void operator()(auto* it) const { free(it); }
    };
    std::unique_ptr<fluid_settings_t, Free<delete_fluid_settings>> settings_{new_fluid_settings()};
    std::unique_ptr<fluid_synth_t, Free<delete_fluid_synth>> synth_;
    int id_ = 0;
    std::map<std::string, std::pair<int, int>> sounds_;
    std::map<std::string, int> channels_;
};

std::shared_ptr<Samples> recorded(const std::string& file) {
    SF_INFO is{};
    auto* opened = sf_open(file.c_str(), SFM_READ, &is);
    if (!opened) throw Wrong{"there is no recording " + file};
    std::vector<float> all(is.frames * is.channels);
    const auto frames = static_cast<std::size_t>(sf_readf_float(opened, all.data(), is.frames));
    sf_close(opened);
    const double step = double(is.samplerate) / sampleRate;
    auto samples = std::make_shared<Samples>();
    for (double at = 0; at + 1 < double(frames); at += step)
        for (int side = 0; auto& sample : samples->emplace_back()) {
            const auto* here = &all[std::size_t(at) * is.channels + std::min(side++, is.channels - 1)];
            sample = std::lerp(here[0], here[is.channels], float(at - std::floor(at)));
        }
    return samples;
}
}

void Instrument::sounds(const std::string& word) {
    if (word[0] == '"') {
        sound = word.substr(1);
        if (!Font::mine().has(sound)) throw Wrong{"the font has no " + word + "\""};
    } else if (word.find('.') != word.npos) {
        recording = recorded(word);
    } else if (word == "sine" || word == "noise") {
        sound = word;
    } else {
        throw Wrong{"\"" + word + "\" is no wave"};
    }
}

Samples Instrument::play(const Note& note) const {
    const bool rings = fade > 0 || ring > 0 || key > 0 || recording;
    const float length = fade > 0 ? fade * 1.5f : note.secs + (ring > 0 ? ring : rings ? 4 : 1);
    const float held = rings ? length : note.secs, bent = fade > 0 ? fade : note.secs;
    const bool wave = !recording && (sound == "sine" || sound == "noise");
    Samples all;
    if (!recording && !wave) {
        all = Font::mine().play(*this, note, held, length);
    } else {
        std::uint32_t noise = 1;
        double at = 0;
        for (float t = 0; t < length; t += 1.f / sampleRate) {
            const float bend = slide * std::min(t / bent, 1.f) + wobble * std::sin(turn * 5.5f * t);
            auto& [left, right] = all.emplace_back();
            if (recording) {
                if (at + 1 >= double(recording->size())) break;
                const auto* here = &(*recording)[std::size_t(at)];
                const auto part = float(at - std::floor(at));
                left = std::lerp(here[0][0], here[1][0], part) * note.strong * note.strong;
                right = std::lerp(here[0][1], here[1][1], part) * note.strong * note.strong;
                at += std::exp2((note.pitch + 9 + bend) / 12);
            } else {
                noise = noise * 1664525 + 1013904223;
                at += 440 * std::exp2((note.pitch + bend) / 12) / sampleRate;
                left = sound == "noise" ? float(noise) / 2147483648.f - 1 : std::sin(turn * float(at - std::floor(at)));
                left *= note.strong * note.strong;
                right = left;
            }
        }
    }
    std::array<Filter, 2> lows, highs;
    const float sides[] = {std::min(1 - pan, 1.f), std::min(1 + pan, 1.f)};
    for (std::size_t i = 0; i < all.size(); ++i) {
        const float t = float(i) / sampleRate, over = t - note.secs;
        float now = loud * std::min({attack > 0 ? t / attack : 1.f, (length - t) * 100, 1.f});
        if (fade > 0) now *= std::exp(-5 * t / fade);
        if (fade <= 0 && over > 0 && (ring > 0 || wave)) now *= std::exp(-5 * over / (ring > 0 ? ring : 0.3f));
        for (int side = 0; side < 2; ++side) {
            float& sample = all[i][side];
            if (dark.from > 0) sample = lows[side].low(sample, dark.at(t / bent));
            if (thin.from > 0) sample = highs[side].high(sample, thin.at(t / bent));
            sample *= now * sides[side];
        }
    }
    return all;
}
