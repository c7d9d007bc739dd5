// Reads the scores of the game's sounds, content/sounds/*.txt. Their form:
//
//   Uisound/click  loud 0.4            a sound: its name among the built-in sounds, and settings
//     bell  C6:0.1 E6:0.1              a voice: its instrument and notes; all voices start together
//   Uisound/swing  takes 3             adds "swing 2", a whole tone higher, and "swing 3", a whole tone lower; the game
//                                      plays them in turn
//   Main  tempo 96  loop  hall 0.4     96 beats a minute, repeated endlessly, with the reverberation of a hall
//   Town  lingers 16 0.04              phrases of 16 beats, which are 4 % slower at their ends, and softer
//     flute  loud 0.5  each 0.5        volume; length in beats of notes without a length
//       E5:2 G5 A5 | B5:3 -  *2        further notes: ":2" is a length in beats, "-" a rest, "*2" plays the line twice
//       C4+E4+G4:4                     a chord; bars start at "|" and at the start of a line
//       p E5:2 G5 < A5 B5:3 f D5       volume from here on: pp p mp mf f ff; "<" or ">": gradually to the next one
//       A4! B4' C5:2                   an accented note, and a short one
//
// instruments.txt defines the instruments, voices.txt what the soldiers say; both explain their own form.
#include "tools/orchestra/scores.h"

#include <fmt/core.h>

#include <charconv>
#include <functional>
#include <set>
#include <sstream>

namespace {
const std::map<std::string, float> dynamics{{"pp", 0.35f}, {"p", 0.47f}, {"mp", 0.59f},
                                            {"mf", 0.7f},  {"f", 0.84f}, {"ff", 1}};

float parseNumber(std::string_view word) {
    float value = 0;
    const auto end = word.data() + word.size() - word.ends_with('s');
    const auto [read, error] = std::from_chars(word.data(), end, value);
    if (error != std::errc() || read != end) throw ScoreError{fmt::format("\"{}\" is no number", word)};
    return value;
}

// Splits a line into words, without its comment. A text in quotes is one word, which keeps only the first quote.
std::vector<std::string> splitWords(const std::string& line) {
    std::istringstream stream(line);
    std::vector<std::string> words;
    for (std::string word; stream >> word && word[0] != '#'; words.push_back(word))
        if (std::string rest; word[0] == '"' && word.back() != '"' && std::getline(stream, rest, '"'))
            word += rest;
        else if (word[0] == '"')
            word.pop_back();
    return words;
}

struct Value {
    float *from, *to = nullptr;
    Value(float& one) : from(&one) {}
    Value(Range& range) : from(&range.from), to(&range.to) {}

    void read(std::string_view word) const {
        const auto dots = to ? word.find("..") : word.npos;
        *from = parseNumber(word.substr(0, dots));
        if (to) *to = dots == word.npos ? *from : parseNumber(word.substr(dots + 2));
    }
};

// Reads the settings of a line, such as "loud 0.5" or "lingers 16 0.04". All other words but the first go to `other`.
void readSettings(const std::vector<std::string>& words, const std::map<std::string, std::vector<Value>>& settings,
                  const std::function<void(const std::string&)>& other) {
    for (std::size_t i = 1; i < words.size(); ++i)
        if (const auto setting = settings.find(words[i]); setting == settings.end())
            other(words[i]);
        else
            for (auto& value : setting->second)
                ++i < words.size() ? value.read(words[i]) : throw ScoreError{setting->first + " needs a number"};
}

// Reads a single note, a chord or a rest, such as "C4+E4:2".
void readChord(Voice& voice, float beat, std::string word) {
    const bool accented = word.ends_with('!'), isShort = word.ends_with('\'');
    if (accented || isShort) word.pop_back();
    const auto colon = word.find(':');
    const float secs = (colon == word.npos ? voice.each : parseNumber(word.substr(colon + 1))) * beat;
    const float accent = accented ? 1.25f : voice.startsBar ? 1.06f : 1;
    if (secs <= 0) throw ScoreError{"\"" + word + "\" lasts no time"};
    std::istringstream chord(word.substr(0, colon));
    for (std::string name; std::getline(chord, name, '+');) {
        if (name == "-") continue;
        static const std::string scale = "C D EF G A B";
        const auto semitone = name.empty() ? scale.npos : scale.find(name[0]);
        const int sharp = name.size() == 3 ? (name[1] == '#') - (name[1] == 'b') : 0;
        if (semitone == scale.npos || name[0] == ' ' || name.size() < 2 ||
            name.size() - 2 != std::size_t(std::abs(sharp)) || !std::isdigit(name.back()))
            throw ScoreError{"\"" + word + "\" is no note"};
        voice.notes.push_back({.start = voice.length,
                               .secs = isShort ? secs * 0.4f : secs,
                               .pitch = static_cast<float>(int(semitone) + sharp - 9 + 12 * (name.back() - '4')),
                               .strength = voice.strength * accent,
                               .tied = voice.held && !accented && !voice.startsBar});
    }
    voice.length += secs;
    voice.held = word[0] != '-' && !isShort;
    voice.startsBar = false;
}

// Sets how hard the next notes are played. This ends a crescendo or diminuendo, whose notes get their strength here.
void setStrength(Voice& voice, float strength) {
    if (voice.swellStart >= 0 && std::size_t(voice.swellStart) < voice.notes.size()) {
        const float before = voice.strength, start = voice.notes[voice.swellStart].start;
        const auto factor = [&](float time) {
            return std::lerp(before, strength, (time - start) / (voice.length - start)) / before;
        };
        for (auto i = std::size_t(voice.swellStart); i < voice.notes.size(); ++i) {
            auto& note = voice.notes[i];
            note.strength *= factor(note.start);
            note.endVolume = std::pow(factor(note.start + note.secs) / factor(note.start), 2.f);
        }
    }
    voice.swellStart = -1;
    voice.strength = strength;
}

void readNotes(Voice& voice, float beat, std::vector<std::string> words) {
    int times = 1;
    if (!words.empty() && words.back()[0] == '*') {
        times = static_cast<int>(parseNumber(words.back().substr(1)));
        words.pop_back();
    }
    while (times-- > 0) {
        voice.startsBar = true;
        for (auto& word : words)
            if (const auto dynamic = dynamics.find(word); dynamic != dynamics.end())
                setStrength(voice, dynamic->second);
            else if (word == "<" || word == ">")
                voice.swellStart = static_cast<int>(voice.notes.size());
            else if (word == "|")
                voice.startsBar = true;
            else
                readChord(voice, beat, word);
    }
}

class Reader {
public:
    std::map<std::string, Instrument> instruments;
    std::vector<Sound> sounds;

    void read(const path& file, void (Reader::*readLine)(int depth, const std::vector<std::string>&)) {
        std::istringstream stream(readFile(file));
        position_ = {file, 0};
        while (std::getline(stream, line_)) try {
                ++position_.second;
                if (const auto words = splitWords(line_); !words.empty())
                    (this->*readLine)(static_cast<int>(line_.find_first_not_of(' ')), words);
            } catch (const ScoreError& error) {
                reportError(file, position_.second, error.reason);
            }
    }

    void readInstrument(int, const std::vector<std::string>& words) {
        auto& instrument = instruments[words[0]];
        instrument.definition += line_;
        readSettings(words,
                     {{"key", {instrument.key}},
                      {"attack", {instrument.attack}},
                      {"slow", {instrument.slow}},
                      {"strum", {instrument.strum}},
                      {"fade", {instrument.fade}},
                      {"ring", {instrument.ring}},
                      {"slide", {instrument.slide}},
                      {"wobble", {instrument.wobble}},
                      {"dark", {instrument.dark}},
                      {"thin", {instrument.thin}},
                      {"pan", {instrument.pan}},
                      {"players", {instrument.players}},
                      {"loud", {instrument.loud}}},
                     [&](auto& word) { instrument.setSource(word); });
        if (instrument.preset.empty() && !instrument.recording && !instrument.noise)
            throw ScoreError{words[0] + " makes no sound"};
        if (!instrument.recording) return;
        const auto& samples = instrument.recording->samples;  // a changed recording counts as a change, too
        const std::string_view bytes(reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof samples[0]);
        instrument.definition += fmt::format(" {}", std::hash<std::string_view>()(bytes));
    }

    void readSound(int depth, const std::vector<std::string>& words) {
        if (depth == 0) {
            auto& sound = sounds.emplace_back();
            sound.name = words[0];
            sound.definition = line_;
            std::tie(sound.file, sound.line) = position_;
            readSettings(
                words,
                {{"loud", {sound.loud}},
                 {"tempo", {sound.tempo}},
                 {"hall", {sound.hall}},
                 {"takes", {sound.takes}},
                 {"lingers", {sound.phrase, sound.lingers}}},
                [&](auto& word) { word == "loop" ? void(sound.loop = true) : throw ScoreError{"\"" + word + "\"?"}; });
            return;
        }
        if (sounds.empty()) throw ScoreError{"this belongs to no sound"};
        auto& sound = sounds.back();
        sound.definition += '\n' + line_;
        const float beat = 60 / sound.tempo;
        if (const auto found = instruments.find(words[0]); found != instruments.end()) {
            sound.definition += found->second.definition;
            auto& voice = sound.voices.emplace_back(&found->second);
            std::vector<std::string> rest;
            readSettings(words, {{"loud", {voice.loud}}, {"each", {voice.each}}},
                         [&](auto& word) { rest.push_back(word); });
            readNotes(voice, beat, rest);
        } else if (sound.voices.empty() || depth < 4) {
            throw ScoreError{"there is no instrument " + words[0]};
        } else {
            readNotes(sound.voices.back(), beat, words);
        }
    }

    void readSpeech(int depth, const std::vector<std::string>& words) {
        if (depth == 0) throat_ = {};
        auto throat = throat_;
        std::string word;
        readSettings(words,
                     {{"size", {throat.size}},
                      {"breath", {throat.breath}},
                      {"gruff", {throat.gruff}},
                      {"soft", {throat.soft}},
                      {"rattle", {throat.rattle}},
                      {"shaky", {throat.shaky}},
                      {"lasts", {throat.lasts}}},
                     [&](auto& token) {
                         std::istringstream tones(token);
                         if (token[0] == '"')
                             word = token.substr(1);
                         else
                             for (std::string tone; std::getline(tones, tone, '.');)
                                 if (!tone.empty()) throat.pitch.push_back(parseNumber(tone));
                     });
        if (depth == 0) {
            throat_ = throat;
            speakerLine_ = line_;
            return;
        }
        for (int take = 1; take <= 3; ++take) {  // "voice_leaf 2" and "voice_leaf 3" differ in intonation
            const auto name = take == 1 ? words[0] : fmt::format("{} {}", words[0], take);
            auto& instrument = instruments[name];
            instrument.definition = speakerLine_ + line_;
            instrument.recording = std::make_shared<Recording>(Recording{sampleRate, throat.speak(word, take)});
            auto& sound = sounds.emplace_back();
            sound.name = "Uisound/" + name;
            sound.definition = instrument.definition;
            sound.loud = 0.5f;
            sound.hall = 0.06f;
            readChord(sound.voices.emplace_back(&instrument), throat.lasts, "C4:1");
        }
    }

    // Reports sounds that can't be played. The voices of a loop must all have the same length.
    void check() {
        const auto report = [](const Sound& sound, const std::string& reason) {
            reportError(sound.file, sound.line, reason);
        };
        std::set<std::string> names;
        for (auto& sound : sounds) {
            if (!names.insert(sound.name).second) report(sound, sound.name + " is there twice");
            if (sound.voices.empty()) report(sound, "nobody plays " + sound.name);
            for (auto& voice : sound.voices) {
                const auto number = &voice - &sound.voices[0] + 1;
                if (!(voice.length >= (sound.loop ? 1 : 0) && voice.length <= 600))
                    report(sound, fmt::format("voice {} lasts {:.3g} s: up to 600, and 1 where it loops", number,
                                              voice.length));
                if (voice.swellStart >= 0)
                    report(sound, fmt::format("voice {} swells to no end: p, mf, f ...", number));
                if (sound.loop && std::abs(voice.length - sound.voices[0].length) > 0.001f)
                    report(sound,
                           fmt::format("voice {} has {:.2f} beats, the first {:.2f}", number,
                                       voice.length * sound.tempo / 60, sound.voices[0].length * sound.tempo / 60));
            }
        }
    }

private:
    std::pair<path, int> position_;
    std::string line_;
    Throat throat_;            // of the current speaker
    std::string speakerLine_;  // the line that defines it
};

// Adds the second and third takes of sounds, a whole tone higher and lower.
void addTakes(std::vector<Sound>& sounds) {
    for (auto i = sounds.size(); i-- > 0;)
        for (int take = 2; float(take) <= sounds[i].takes; ++take) {
            auto& copy = sounds.emplace_back(sounds[i]);
            copy.name += fmt::format(" {}", take);
            for (auto& voice : copy.voices)
                for (auto& note : voice.notes) note.pitch += take % 2 ? -2 : 2;
        }
}
}

Scores readScores(const path& folder) {
    Reader reader;
    reader.read(folder / "instruments.txt", &Reader::readInstrument);
    reader.read(folder / "voices.txt", &Reader::readSpeech);
    for (auto& file : files(folder))
        if (file.extension() == ".txt" && file.stem() != "instruments" && file.stem() != "voices")
            reader.read(file, &Reader::readSound);
    reader.check();
    if (!hasErrors()) addTakes(reader.sounds);
    return {std::move(reader.instruments), std::move(reader.sounds)};
}
