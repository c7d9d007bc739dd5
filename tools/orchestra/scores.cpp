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
const std::map<std::string, float> levels{{"pp", 0.35f}, {"p", 0.47f}, {"mp", 0.59f},
                                          {"mf", 0.7f},  {"f", 0.84f}, {"ff", 1}};

float number(std::string_view word) {
    float value = 0;
    const auto end = word.data() + word.size() - word.ends_with('s');
    const auto [read, error] = std::from_chars(word.data(), end, value);
    if (error != std::errc() || read != end) throw Wrong{fmt::format("\"{}\" is no number", word)};
    return value;
}

// Splits a line into words, without its comment. A text in quotes is one word, which keeps only the first quote.
std::vector<std::string> split(const std::string& line) {
    std::istringstream all(line);
    std::vector<std::string> words;
    for (std::string word; all >> word && word[0] != '#'; words.push_back(word))
        if (std::string rest; word[0] == '"' && word.back() != '"' && std::getline(all, rest, '"'))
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
        *from = number(word.substr(0, dots));
        if (to) *to = dots == word.npos ? *from : number(word.substr(dots + 2));
    }
};

// Reads the settings of a line, such as "loud 0.5" or "lingers 16 0.04". All other words but the first go to `other`.
void facts(const std::vector<std::string>& words, const std::map<std::string, std::vector<Value>>& known,
           const std::function<void(const std::string&)>& other) {
    for (std::size_t i = 1; i < words.size(); ++i)
        if (const auto fact = known.find(words[i]); fact == known.end())
            other(words[i]);
        else
            for (auto& value : fact->second)
                ++i < words.size() ? value.read(words[i]) : throw Wrong{fact->first + " needs a number"};
}

void note(Voice& voice, float beat, std::string word) {
    const bool strong = word.ends_with('!'), brief = word.ends_with('\'');
    if (strong || brief) word.pop_back();
    const auto colon = word.find(':');
    const float secs = (colon == word.npos ? voice.each : number(word.substr(colon + 1))) * beat;
    const float accent = strong ? 1.25f : voice.bar ? 1.06f : 1;
    if (secs <= 0) throw Wrong{"\"" + word + "\" lasts no time"};
    std::istringstream all(word.substr(0, colon));
    for (std::string one; std::getline(all, one, '+');) {
        if (one == "-") continue;
        static const std::string names = "C D EF G A B";
        const auto tone = one.empty() ? names.npos : names.find(one[0]);
        const int sharp = one.size() == 3 ? (one[1] == '#') - (one[1] == 'b') : 0;
        if (tone == names.npos || one[0] == ' ' || one.size() < 2 || one.size() - 2 != std::size_t(std::abs(sharp)) ||
            !std::isdigit(one.back()))
            throw Wrong{"\"" + word + "\" is no note"};
        voice.notes.push_back({.at = voice.now,
                               .secs = brief ? secs * 0.4f : secs,
                               .pitch = static_cast<float>(int(tone) + sharp - 9 + 12 * (one.back() - '4')),
                               .strong = voice.strong * accent,
                               .tied = voice.tied && !strong && !voice.bar});
    }
    voice.now += secs;
    voice.tied = word[0] != '-' && !brief;
    voice.bar = false;
}

void level(Voice& voice, float to) {
    if (voice.swells >= 0 && std::size_t(voice.swells) < voice.notes.size()) {
        const float from = voice.strong, begin = voice.notes[voice.swells].at;
        const auto now = [&](float at) { return std::lerp(from, to, (at - begin) / (voice.now - begin)) / from; };
        for (auto i = std::size_t(voice.swells); i < voice.notes.size(); ++i) {
            auto& note = voice.notes[i];
            note.strong *= now(note.at);
            note.grows = std::pow(now(note.at + note.secs) / now(note.at), 2.f);
        }
    }
    voice.swells = -1;
    voice.strong = to;
}

void notes(Voice& voice, float beat, std::vector<std::string> words) {
    int times = 1;
    if (!words.empty() && words.back()[0] == '*') {
        times = static_cast<int>(number(words.back().substr(1)));
        words.pop_back();
    }
    while (times-- > 0) {
        voice.bar = true;
        for (auto& word : words)
            if (const auto known = levels.find(word); known != levels.end())
                level(voice, known->second);
            else if (word == "<" || word == ">")
                voice.swells = static_cast<int>(voice.notes.size());
            else if (word == "|")
                voice.bar = true;
            else
                note(voice, beat, word);
    }
}

class Reader {
public:
    std::map<std::string, Instrument> instruments;
    std::vector<Sound> sounds;

    void read(const path& file, void (Reader::*line)(int depth, const std::vector<std::string>&)) {
        std::istringstream all(readFile(file));
        here_ = {file, 0};
        while (std::getline(all, text_)) try {
                ++here_.second;
                if (const auto words = split(text_); !words.empty())
                    (this->*line)(static_cast<int>(text_.find_first_not_of(' ')), words);
            } catch (const Wrong& wrong) {
                complain(file, here_.second, wrong.reason);
            }
    }

    void instrument(int, const std::vector<std::string>& words) {
        auto& made = instruments[words[0]];
        made.written += text_;
        facts(words,
              {{"key", {made.key}},
               {"attack", {made.attack}},
               {"slow", {made.slow}},
               {"strum", {made.strum}},
               {"fade", {made.fade}},
               {"ring", {made.ring}},
               {"slide", {made.slide}},
               {"wobble", {made.wobble}},
               {"dark", {made.dark}},
               {"thin", {made.thin}},
               {"pan", {made.pan}},
               {"players", {made.players}},
               {"loud", {made.loud}}},
              [&](auto& word) { made.sounds(word); });
        if (made.sound.empty() && !made.recording && !made.noise) throw Wrong{words[0] + " makes no sound"};
        if (!made.recording) return;
        const auto& samples = made.recording->samples;  // a changed recording counts as a change, too
        const std::string_view bytes(reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof samples[0]);
        made.written += fmt::format(" {}", std::hash<std::string_view>()(bytes));
    }

    void sound(int depth, const std::vector<std::string>& words) {
        if (depth == 0) {
            auto& made = sounds.emplace_back();
            made.name = words[0];
            made.written = text_;
            std::tie(made.file, made.line) = here_;
            facts(words,
                  {{"loud", {made.loud}},
                   {"tempo", {made.tempo}},
                   {"hall", {made.hall}},
                   {"takes", {made.takes}},
                   {"lingers", {made.phrase, made.lingers}}},
                  [&](auto& word) { word == "loop" ? void(made.loop = true) : throw Wrong{"\"" + word + "\"?"}; });
            return;
        }
        if (sounds.empty()) throw Wrong{"this belongs to no sound"};
        auto& sound = sounds.back();
        sound.written += '\n' + text_;
        const float beat = 60 / sound.tempo;
        if (const auto known = instruments.find(words[0]); known != instruments.end()) {
            sound.written += known->second.written;
            auto& voice = sound.voices.emplace_back(&known->second);
            std::vector<std::string> rest;
            facts(words, {{"loud", {voice.loud}}, {"each", {voice.each}}}, [&](auto& word) { rest.push_back(word); });
            notes(voice, beat, rest);
        } else if (sound.voices.empty() || depth < 4) {
            throw Wrong{"there is no instrument " + words[0]};
        } else {
            notes(sound.voices.back(), beat, words);
        }
    }

    void speech(int depth, const std::vector<std::string>& words) {
        if (depth == 0) throat_ = {};
        auto throat = throat_;
        std::string said;
        facts(words,
              {{"size", {throat.size}},
               {"breath", {throat.breath}},
               {"gruff", {throat.gruff}},
               {"soft", {throat.soft}},
               {"rattle", {throat.rattle}},
               {"shaky", {throat.shaky}},
               {"lasts", {throat.lasts}}},
              [&](auto& word) {
                  std::istringstream tones(word);
                  if (word[0] == '"')
                      said = word.substr(1);
                  else
                      for (std::string tone; std::getline(tones, tone, '.');)
                          if (!tone.empty()) throat.pitch.push_back(number(tone));
              });
        if (depth == 0) {
            throat_ = throat;
            speaker_ = text_;
            return;
        }
        for (int take = 1; take <= 3; ++take) {  // "voice_leaf 2" and "voice_leaf 3" differ in intonation
            const auto name = take == 1 ? words[0] : fmt::format("{} {}", words[0], take);
            auto& speaker = instruments[name];
            speaker.written = speaker_ + text_;
            speaker.recording = std::make_shared<Recording>(Recording{sampleRate, throat.speak(said, take)});
            auto& sound = sounds.emplace_back();
            sound.name = "Uisound/" + name;
            sound.written = speaker.written;
            sound.loud = 0.5f;
            sound.hall = 0.06f;
            note(sound.voices.emplace_back(&speaker), throat.lasts, "C4:1");
        }
    }

    // Reports sounds that can't be played. The voices of a loop must all have the same length.
    void check() {
        const auto wrong = [](const Sound& sound, const std::string& reason) {
            complain(sound.file, sound.line, reason);
        };
        std::set<std::string> names;
        for (auto& sound : sounds) {
            if (!names.insert(sound.name).second) wrong(sound, sound.name + " is there twice");
            if (sound.voices.empty()) wrong(sound, "nobody plays " + sound.name);
            for (auto& voice : sound.voices) {
                const auto number = &voice - &sound.voices[0] + 1;
                if (!(voice.now >= (sound.loop ? 1 : 0) && voice.now <= 600))
                    wrong(sound,
                          fmt::format("voice {} lasts {:.3g} s: up to 600, and 1 where it loops", number, voice.now));
                if (voice.swells >= 0) wrong(sound, fmt::format("voice {} swells to no end: p, mf, f ...", number));
                if (sound.loop && std::abs(voice.now - sound.voices[0].now) > 0.001f)
                    wrong(sound, fmt::format("voice {} has {:.2f} beats, the first {:.2f}", number,
                                             voice.now * sound.tempo / 60, sound.voices[0].now * sound.tempo / 60));
            }
        }
    }

private:
    std::pair<path, int> here_;
    std::string text_;
    Throat throat_;        // of the current speaker
    std::string speaker_;  // the line that defines it
};

// Adds the second and third takes of sounds, a whole tone higher and lower.
void addTakes(std::vector<Sound>& sounds) {
    for (auto i = sounds.size(); i-- > 0;)
        for (int take = 2; float(take) <= sounds[i].takes; ++take) {
            auto& made = sounds.emplace_back(sounds[i]);
            made.name += fmt::format(" {}", take);
            for (auto& voice : made.voices)
                for (auto& note : voice.notes) note.pitch += take % 2 ? -2 : 2;
        }
}
}

Scores readScores(const path& folder) {
    Reader reader;
    reader.read(folder / "instruments.txt", &Reader::instrument);
    reader.read(folder / "voices.txt", &Reader::speech);
    for (auto& file : files(folder))
        if (file.extension() == ".txt" && file.stem() != "instruments" && file.stem() != "voices")
            reader.read(file, &Reader::sound);
    reader.check();
    if (!complained()) addTakes(reader.sounds);
    return {std::move(reader.instruments), std::move(reader.sounds)};
}
