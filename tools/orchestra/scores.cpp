// Reads the scores of the game's sounds, content/sounds/*.txt. Their form:
//
//   Uisound/click  loudness 0.4        a sound: its name among the built-in sounds, and settings
//     harp  C6:0.1 E6:0.1              a part: its instrument and notes; all parts of a sound start together
//   Uisound/swing  takes 3             adds "swing 2", a whole tone higher, and "swing 3", a whole tone lower; the game
//                                      plays them in turn
//   Main  tempo 96  loop  reverb 0.4   96 beats a minute (without a tempo: 60), repeated endlessly, with the
//                                      reverberation of a hall
//   Town  rubato 16 0.04               phrases of 16 beats, which are 4 % slower at their ends, and softer
//     flute  volume 0.5                volume relative to the other parts
//     harp  noteLength 0.5             length in beats of notes without a length (without this setting: 1)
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

// Where a setting's value is stored: a number, or a range such as "300..2000"
struct Value {
    float *from, *to = nullptr;  // to: null for a number
    Value(float& number) : from(&number) {}
    Value(Range& range) : from(&range.from), to(&range.to) {}

    void read(std::string_view word) const {
        const auto dots = to ? word.find("..") : word.npos;
        *from = parseNumber(word.substr(0, dots));
        if (to) *to = dots == word.npos ? *from : parseNumber(word.substr(dots + 2));
    }
};

// Reads the settings of a line, such as "volume 0.5" or "rubato 16 0.04". `other` gets all other words, except the
// line's first one.
void readSettings(const std::vector<std::string>& words, const std::map<std::string, std::vector<Value>>& settings,
                  const std::function<void(const std::string&)>& other) {
    for (std::size_t i = 1; i < words.size(); ++i)
        if (const auto setting = settings.find(words[i]); setting == settings.end())
            other(words[i]);
        else
            for (auto& value : setting->second)
                ++i < words.size() ? value.read(words[i])
                                   : throw ScoreError{"\"" + setting->first + "\" needs a number after it"};
}

// Reads a single note, a chord or a rest, such as "C4+E4:2". `beat` is the length of a beat in seconds.
void readChord(Part& part, float beat, std::string word) {
    const bool accented = word.ends_with('!'), isShort = word.ends_with('\'');
    if (accented || isShort) word.pop_back();
    const auto colon = word.find(':');
    const float secs = (colon == word.npos ? part.noteLength : parseNumber(word.substr(colon + 1))) * beat;
    const float accent = accented ? 1.25f : part.startsBar ? 1.06f : 1;
    if (secs <= 0) throw ScoreError{"the length of \"" + word + "\" must be above 0"};
    std::istringstream chord(word.substr(0, colon));
    for (std::string name; std::getline(chord, name, '+');) {
        if (name == "-") continue;
        static const std::string scale = "C D EF G A B";
        const auto semitone = name.empty() ? scale.npos : scale.find(name[0]);
        const int sharp = name.size() == 3 ? (name[1] == '#') - (name[1] == 'b') : 0;
        if (semitone == scale.npos || name[0] == ' ' || name.size() < 2 ||
            name.size() - 2 != std::size_t(std::abs(sharp)) || !std::isdigit(name.back()))
            throw ScoreError{"\"" + word + "\" is no note; notes look like C4, F#5, Bb3:2 or C4+E4"};
        part.notes.push_back({.start = part.length,
                              .secs = isShort ? secs * 0.4f : secs,
                              .pitch = static_cast<float>(int(semitone) + sharp - 9 + 12 * (name.back() - '4')),
                              .strength = part.strength * accent,
                              .tied = part.held && !accented && !part.startsBar});
    }
    part.length += secs;
    part.held = word[0] != '-' && !isShort;
    part.startsBar = false;
}

// Sets how hard the next notes are played. This ends a crescendo or diminuendo, whose notes get their strength here.
void setStrength(Part& part, float strength) {
    if (part.swellStart >= 0 && std::size_t(part.swellStart) < part.notes.size()) {
        const float before = part.strength, start = part.notes[part.swellStart].start;
        const auto factor = [&](float time) {
            return std::lerp(before, strength, (time - start) / (part.length - start)) / before;
        };
        for (auto i = std::size_t(part.swellStart); i < part.notes.size(); ++i) {
            auto& note = part.notes[i];
            note.strength *= factor(note.start);
            note.endVolume = std::pow(factor(note.start + note.secs) / factor(note.start), 2.f);
        }
    }
    part.swellStart = -1;
    part.strength = strength;
}

void readNotes(Part& part, float beat, std::vector<std::string> words) {
    int times = 1;
    if (!words.empty() && words.back()[0] == '*') {
        times = static_cast<int>(parseNumber(words.back().substr(1)));
        words.pop_back();
    }
    while (times-- > 0) {
        part.startsBar = true;
        for (auto& word : words)
            if (const auto dynamic = dynamics.find(word); dynamic != dynamics.end())
                setStrength(part, dynamic->second);
            else if (word == "<" || word == ">")
                part.swellStart = static_cast<int>(part.notes.size());
            else if (word == "|")
                part.startsBar = true;
            else
                readChord(part, beat, word);
    }
}

class Reader {
public:
    std::map<std::string, Instrument> instruments;
    std::vector<Sound> sounds;

    // Calls readLine for each line that isn't empty, and reports its errors. `depth` is the line's indentation.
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

    // Reads a line of instruments.txt.
    void readInstrument(int, const std::vector<std::string>& words) {
        auto& instrument = instruments[words[0]];
        instrument.definition += line_;
        readSettings(words,
                     {{"key", {instrument.key}},
                      {"attack", {instrument.attack}},
                      {"early", {instrument.early}},
                      {"strum", {instrument.strum}},
                      {"decay", {instrument.decay}},
                      {"release", {instrument.release}},
                      {"slide", {instrument.slide}},
                      {"vibrato", {instrument.vibrato}},
                      {"lowpass", {instrument.lowpass}},
                      {"highpass", {instrument.highpass}},
                      {"volume", {instrument.volume}},
                      {"pan", {instrument.pan}},
                      {"players", {instrument.players}}},
                     [&](auto& word) { instrument.setSource(word); });
        if (instrument.preset.empty() && !instrument.recording && !instrument.noise)
            throw ScoreError{words[0] + " makes no sound; name an instrument of the sound font, a recording or noise"};
        if (!instrument.recording) return;
        const auto& samples = instrument.recording->samples;
        const std::string_view bytes(reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof samples[0]);
        instrument.definition += fmt::format(" {}", std::hash<std::string_view>()(bytes));
    }

    // Reads a line of a score: a sound (depth 0), a part (2) or further notes of the part (4).
    void readSound(int depth, const std::vector<std::string>& words) {
        if (depth == 0) {
            auto& sound = sounds.emplace_back();
            sound.name = words[0];
            sound.definition = line_;
            std::tie(sound.file, sound.line) = position_;
            readSettings(words,
                         {{"loudness", {sound.loudness}},
                          {"tempo", {sound.tempo}},
                          {"reverb", {sound.reverb}},
                          {"takes", {sound.takes}},
                          {"rubato", {sound.phrase, sound.rubato}}},
                         [&](auto& word) {
                             if (word != "loop")
                                 throw ScoreError{"a sound has no setting \"" + word +
                                                  "\", only loudness, tempo, reverb, takes, rubato and loop"};
                             sound.loop = true;
                         });
            if (sound.tempo <= 0) {
                sound.tempo = 60;  // so that the lengths of the notes aren't reported, too
                throw ScoreError{"the tempo must be above 0"};
            }
            return;
        }
        if (sounds.empty()) throw ScoreError{"this line is indented, but there is no sound above it"};
        auto& sound = sounds.back();
        sound.definition += '\n' + line_;
        const float beat = 60 / sound.tempo;
        if (const auto found = instruments.find(words[0]); found != instruments.end()) {
            sound.definition += found->second.definition;
            auto& part = sound.parts.emplace_back(Part{.instrument = &found->second, .line = position_.second});
            std::vector<std::string> notes;
            readSettings(words, {{"volume", {part.volume}}, {"noteLength", {part.noteLength}}},
                         [&](auto& word) { notes.push_back(word); });
            readNotes(part, beat, notes);
        } else if (sound.parts.empty() || depth < 4) {
            throw ScoreError{"there is no instrument " + words[0] + " in instruments.txt"};
        } else {
            readNotes(sound.parts.back(), beat, words);
        }
    }

    // Reads a line of voices.txt: a voice (depth 0) or one of its sounds. Its speech becomes the recording of an
    // instrument, which the sound plays.
    void readVoice(int depth, const std::vector<std::string>& words) {
        if (depth == 0) voice_ = {};
        auto voice = voice_;
        std::string text;
        readSettings(
            words,
            {{"size", {voice.size}},
             {"breath", {voice.breath}},
             {"roughness", {voice.roughness}},
             {"mellow", {voice.mellow}},
             {"rattle", {voice.rattle}},
             {"tremble", {voice.tremble}},
             {"length", {voice.length}}},
            [&](auto& word) {
                if (word[0] == '"')
                    text = word.substr(1);
                else if (std::isdigit(word[0]))
                    readPitch(voice, word);
                else
                    throw ScoreError{"a voice has no setting \"" + word + "\"; the start of this file lists them all"};
            });
        if (depth == 0) {
            voice_ = voice;
            voiceLine_ = line_;
            return;
        }
        for (int take = 1; take <= 3; ++take) {  // "voice_leaf 2" and "voice_leaf 3" differ in intonation
            const auto name = take == 1 ? words[0] : fmt::format("{} {}", words[0], take);
            auto& instrument = instruments[name];
            instrument.definition = voiceLine_ + line_;
            instrument.recording = std::make_shared<Recording>(Recording{sampleRate, voice.speak(text, take)});
            auto& sound = sounds.emplace_back();
            std::tie(sound.file, sound.line) = position_;
            sound.name = "Uisound/" + name;
            sound.definition = instrument.definition;
            sound.loudness = 0.5f;
            sound.reverb = 0.06f;
            auto& part = sound.parts.emplace_back(Part{.instrument = &instrument, .line = position_.second});
            readChord(part, voice.length, "C4:1");
        }
    }

    // Reports sounds that can't be played. All parts of a loop must have the same length.
    void check() {
        std::set<std::string> names;
        for (auto& sound : sounds) {
            const auto report = [&](int line, const std::string& reason) { reportError(sound.file, line, reason); };
            if (!names.insert(sound.name).second) report(sound.line, "there is another sound called " + sound.name);
            if (sound.parts.empty())
                report(sound.line, sound.name + " has no notes; add an indented line with an instrument and its notes");
            for (auto& part : sound.parts) {
                if (!(part.length <= 600))
                    report(part.line,
                           fmt::format("this part lasts {:.4g} s, but at most 600 s are allowed", part.length));
                if (sound.loop && part.length < 1)
                    report(part.line,
                           fmt::format("this part lasts {:.4g} s, but a loop needs at least 1 s", part.length));
                if (part.swellStart >= 0)
                    report(part.line,
                           "the last < or > of this part has no end; write the volume that it leads to after its "
                           "notes, such as mf");
                if (sound.loop && std::abs(part.length - sound.parts[0].length) > 0.001f)
                    report(part.line,
                           fmt::format("this part has {:.2f} beats, but the first part of the loop has {:.2f}; all "
                                       "must be equally long",
                                       part.length * sound.tempo / 60, sound.parts[0].length * sound.tempo / 60));
            }
        }
    }

private:
    // Reads the pitch of a voice, such as "250..420..300".
    static void readPitch(Voice& voice, const std::string& word) {
        std::istringstream stream(word);
        for (std::string frequency; std::getline(stream, frequency, '.');)
            if (!frequency.empty()) voice.pitch.push_back(parseNumber(frequency));
    }

    std::pair<path, int> position_;  // file and number of the current line
    std::string line_;
    Voice voice_;            // the current one of voices.txt
    std::string voiceLine_;  // the line that defines it
};

// Adds the second and third takes of sounds, a whole tone higher and lower.
void addTakes(std::vector<Sound>& sounds) {
    for (auto i = sounds.size(); i-- > 0;)
        for (int take = 2; float(take) <= sounds[i].takes; ++take) {
            auto& copy = sounds.emplace_back(sounds[i]);
            copy.name += fmt::format(" {}", take);
            for (auto& part : copy.parts)
                for (auto& note : part.notes) note.pitch += take % 2 ? -2 : 2;
        }
}
}

Scores readScores(const path& folder) {
    Reader reader;
    reader.read(folder / "instruments.txt", &Reader::readInstrument);
    reader.read(folder / "voices.txt", &Reader::readVoice);
    for (auto& file : files(folder))
        if (file.extension() == ".txt" && file.stem() != "instruments" && file.stem() != "voices")
            reader.read(file, &Reader::readSound);
    reader.check();
    if (!hasErrors()) addTakes(reader.sounds);
    return {std::move(reader.instruments), std::move(reader.sounds)};
}
