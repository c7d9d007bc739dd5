// A small synthesiser: content/sounds/*.txt become the sounds that the game plays.
//
//   Uisound/click  loud 0.4            a sound: its name among the built-in sounds, then facts
//     bell  C6:0.1 E6:0.1              a voice: its instrument and notes; all voices begin together
//   Main  tempo 96  loop  echo 0.3s 0.25
//     flute  loud 0.5  each 0.5        how loud it is; how many beats a note lasts that does not say
//       E5:2 G5 A5 | B5:3 -  *2        notes go on below: a length in beats, "-" a pause, *2 this line twice
//       C4+E4+G4:4                     notes at once; "|" is for the reader
//
// content/sounds/instruments.txt has a line for each instrument: its name, its wave (sine triangle square saw noise),
// and facts: ring 3.5 2 (metal: a ratio and how much), attack 0.01s, fade 0.5s (else it holds its notes), slide -12
// (half tones, until it has faded), dark 800 (no tones above), wobble 0.01, loud 0.5.
#include <fmt/core.h>

#include <charconv>
#include <future>
#include <numbers>
#include <sstream>

#include "tools/pack/pack.h"

namespace {
constexpr float turn = 2 * std::numbers::pi_v<float>;

// From where a wave stands in its period, 0 to 1.
using Wave = float (*)(float part);
const std::map<std::string, Wave> waves{
    {"sine", [](float part) { return std::sin(turn * part); }},
    {"triangle", [](float part) { return 4 * std::abs(part - 0.5f) - 1; }},
    {"square", [](float part) { return part < 0.5f ? 0.7f : -0.7f; }},
    {"saw", [](float part) { return 1 - 2 * part; }},
    {"noise", nullptr},
};

struct Instrument {
    Wave wave = nullptr;
    float ratio = 0, metal = 0, attack = 0.004f, fade = 0, slide = 0, dark = 0, wobble = 0, loud = 1;
};
struct Note {
    float at, secs, pitch;  // pitch in half tones from A4
};
struct Voice {
    const Instrument* instrument;
    float loud = 1, each = 1, now = 0;
    std::vector<Note> notes;
};
struct Sound {
    std::string name;
    path file;
    int line = 0;
    float loud = 0.8f, tempo = 60, delay = 0, echo = 0;
    bool loop = false;
    std::vector<Voice> voices;
};

struct Wrong {
    std::string reason;
};

float number(const std::string& word) {
    float value = 0;
    const auto end = word.data() + word.size() - word.ends_with('s');
    const auto [read, error] = std::from_chars(word.data(), end, value);
    if (error != std::errc() || read != end) throw Wrong{"\"" + word + "\" is no number"};
    return value;
}

std::vector<std::string> split(const std::string& line) {
    std::istringstream all(line);
    std::vector<std::string> words;
    for (std::string word; all >> word && word[0] != '#';) words.push_back(word);
    return words;
}

// Reads "word 1 2" facts from a line; what it does not know is given to `other`.
void facts(const std::vector<std::string>& words, const std::map<std::string, std::vector<float*>>& known,
           const std::function<void(const std::string&)>& other) {
    for (std::size_t i = 1; i < words.size(); ++i)
        if (const auto fact = known.find(words[i]); fact == known.end())
            other(words[i]);
        else
            for (float* value : fact->second)
                *value = ++i < words.size() ? number(words[i]) : throw Wrong{fact->first + " needs a number"};
}

void note(Voice& voice, float beat, const std::string& word) {
    const auto colon = word.find(':');
    const float secs = (colon == word.npos ? voice.each : number(word.substr(colon + 1))) * beat;
    std::istringstream all(word.substr(0, colon));
    for (std::string one; std::getline(all, one, '+');) {
        if (one == "-") continue;
        static const std::string names = "C D EF G A B";
        const auto tone = one.empty() ? names.npos : names.find(one[0]);
        const int sharp = one.size() == 3 ? (one[1] == '#') - (one[1] == 'b') : 0;
        if (tone == names.npos || one[0] == ' ' || one.size() < 2 || one.size() - 2 != std::size_t(std::abs(sharp)) ||
            !std::isdigit(one.back()))
            throw Wrong{"\"" + word + "\" is no note"};
        voice.notes.push_back({voice.now, secs, static_cast<float>(int(tone) + sharp - 9 + 12 * (one.back() - '4'))});
    }
    voice.now += secs;
}

void notes(Voice& voice, float beat, std::vector<std::string> words) {
    int times = 1;
    if (!words.empty() && words.back()[0] == '*') {
        times = static_cast<int>(number(words.back().substr(1)));
        words.pop_back();
    }
    while (times-- > 0)
        for (auto& word : words)
            if (word != "|") note(voice, beat, word);
}

class Reader {
public:
    std::map<std::string, Instrument> instruments;
    std::vector<Sound> sounds;

    void read(const path& file, void (Reader::*line)(int depth, const std::vector<std::string>&)) {
        std::istringstream all(readFile(file));
        std::string text;
        here_ = {file, 0};
        while (std::getline(all, text)) try {
                ++here_.second;
                if (const auto words = split(text); !words.empty())
                    (this->*line)(static_cast<int>(text.find_first_not_of(' ')), words);
            } catch (const Wrong& wrong) {
                complain(file, here_.second, wrong.reason);
            }
    }

    void instrument(int, const std::vector<std::string>& words) {
        auto& made = instruments[words[0]];
        facts(words,
              {{"ring", {&made.ratio, &made.metal}},
               {"attack", {&made.attack}},
               {"fade", {&made.fade}},
               {"slide", {&made.slide}},
               {"dark", {&made.dark}},
               {"wobble", {&made.wobble}},
               {"loud", {&made.loud}}},
              [&](auto& wave) {
                  if (!waves.contains(wave)) throw Wrong{"\"" + wave + "\" is no wave"};
                  made.wave = waves.at(wave);
              });
    }

    void sound(int depth, const std::vector<std::string>& words) {
        if (depth == 0) {
            auto& made = sounds.emplace_back();
            made.name = words[0];
            std::tie(made.file, made.line) = here_;
            facts(words, {{"loud", {&made.loud}}, {"tempo", {&made.tempo}}, {"echo", {&made.delay, &made.echo}}},
                  [&](auto& word) { word == "loop" ? void(made.loop = true) : throw Wrong{"\"" + word + "\"?"}; });
            return;
        }
        if (sounds.empty()) throw Wrong{"this belongs to no sound"};
        auto& sound = sounds.back();
        const float beat = 60 / sound.tempo;
        if (const auto known = instruments.find(words[0]); known != instruments.end()) {
            auto& voice = sound.voices.emplace_back(Voice{&known->second, 1, 1, 0, {}});
            std::vector<std::string> rest;
            facts(words, {{"loud", {&voice.loud}}, {"each", {&voice.each}}}, [&](auto& word) { rest.push_back(word); });
            notes(voice, beat, rest);
        } else if (sound.voices.empty() || depth < 4) {
            throw Wrong{"there is no instrument " + words[0]};
        } else {
            notes(sound.voices.back(), beat, words);
        }
    }

    // All voices of a sound that loops come round together.
    void check() const {
        for (auto& sound : sounds)
            for (auto& voice : sound.voices)
                if (sound.loop && std::abs(voice.now - sound.voices[0].now) > 0.001f)
                    complain(sound.file, sound.line,
                             fmt::format("voice {} has {:.2f} beats, the first {:.2f}", &voice - &sound.voices[0] + 1,
                                         voice.now * sound.tempo / 60, sound.voices[0].now * sound.tempo / 60));
    }

private:
    std::pair<path, int> here_;
};

// A note by itself
std::vector<float> play(const Instrument& how, const Note& note, int rate) {
    const float length = how.fade > 0 ? how.fade * 1.5f : note.secs + 0.3f;
    const float tone = 440 * std::exp2(note.pitch / 12), step = 1.f / static_cast<float>(rate);
    const float smooth = how.dark > 0 ? 1 - std::exp(-turn * how.dark * step) : 1;
    std::uint32_t noise = 1;
    float phase = 0, heard = 0;
    std::vector<float> samples;
    for (float t = 0; t < length; t += step) {
        float loud = std::min(t / how.attack, 1.f) * how.loud;
        if (how.fade > 0)
            loud *= std::exp(-5 * t / how.fade);
        else if (t > note.secs)
            loud *= std::exp(-15 * (t - note.secs));
        const float bend = how.slide * std::min(t / (how.fade > 0 ? how.fade : note.secs), 1.f);
        phase += tone * step * std::exp2(bend / 12) * (1 + how.wobble * std::sin(turn * 5.5f * t));
        const float metal = how.metal * std::exp(-6 * t / length) * std::sin(turn * phase * how.ratio) / turn;
        const float part = phase + metal;
        noise = noise * 1664525 + 1013904223;
        const float wave = how.wave ? how.wave(part - std::floor(part)) : float(noise) / 2147483648.f - 1;
        heard += smooth * (wave - heard);
        samples.push_back(heard * loud * std::min((length - t) * 100, 1.f));
    }
    return samples;
}

std::string wav(const std::vector<float>& samples, int rate) {
    std::string bytes;
    const auto whole = [&](std::uint32_t value, int size) {
        for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> 8 * i);
    };
    const auto size = static_cast<std::uint32_t>(samples.size() * 2);
    bytes += "RIFF";
    whole(size + 36, 4);
    bytes += "WAVEfmt ";
    whole(16, 4);
    whole(1, 2);
    whole(1, 2);
    whole(rate, 4);
    whole(rate * 2, 4);
    whole(2, 2);
    whole(16, 2);
    bytes += "data";
    whole(size, 4);
    for (float sample : samples) whole(static_cast<std::uint32_t>(std::lround(sample * 32767)), 2);
    return bytes;
}

std::string render(const Sound& sound) {
    constexpr int rate = 44100;  // as it is played: another one would leave a tick where music begins again
    float length = 0, tail = 0;
    for (auto& voice : sound.voices) {
        length = std::max(length, voice.now);
        for (auto& note : voice.notes)
            tail = std::max(tail, note.at + std::max(note.secs + 0.3f, voice.instrument->fade * 1.5f));
    }
    // What loops is played twice, and the second time kept: it begins with what the first left sounding.
    const auto round = static_cast<std::size_t>(length * static_cast<float>(rate));
    std::vector<float> all(sound.loop ? 2 * round : std::size_t((tail + 4 * sound.delay) * static_cast<float>(rate)));
    for (auto& voice : sound.voices) {
        std::map<std::pair<float, float>, std::vector<float>> known;  // most notes come again and again
        for (auto& note : voice.notes) {
            auto& samples = known[{note.pitch, note.secs}];
            if (samples.empty()) samples = play(*voice.instrument, note, rate);
            for (int i = 0; i <= sound.loop; ++i) {
                auto at = std::size_t(note.at * rate) + i * round;
                for (std::size_t k = 0; k < samples.size() && at < all.size(); ++k)
                    all[at++] += voice.loud * samples[k];
            }
        }
    }
    const auto delay = static_cast<std::size_t>(sound.delay * static_cast<float>(rate));
    for (auto i = delay; delay && i < all.size(); ++i) all[i] += sound.echo * all[i - delay];
    if (sound.loop) all.erase(all.begin(), all.begin() + static_cast<std::ptrdiff_t>(round));
    float most = 0;
    for (float sample : all) most = std::max(most, std::abs(sample));
    for (float& sample : all) sample *= sound.loud / std::max(most, 1e-6f);
    while (!sound.loop && !all.empty() && std::abs(all.back()) < 0.001f) all.pop_back();
    return wav(all, rate);
}
}

void packSounds(const path& content, Bundles& bundles) {
    const auto folder = content / "sounds";
    if (!exists(folder)) return;
    Reader reader;
    reader.read(folder / "instruments.txt", &Reader::instrument);
    for (auto& file : files(folder))
        if (file.stem() != "instruments") reader.read(file, &Reader::sound);
    reader.check();
    std::vector<std::future<std::string>> rendered;
    for (auto& sound : reader.sounds) rendered.push_back(std::async(std::launch::async, render, std::cref(sound)));
    for (std::size_t i = 0; i < rendered.size(); ++i) {
        const auto& sound = reader.sounds[i];
        bundles.add(sound.loop ? "" : "builtin", "Sound/" + sound.name + ".wav", rendered[i].get());
    }
}
