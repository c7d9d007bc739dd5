#pragma once
#include <map>

#include "tools/orchestra/instruments.h"
#include "tools/pack/files.h"

struct Voice {
    explicit Voice(const Instrument* instrument) : instrument(instrument) {}
    const Instrument* instrument;
    float loud = 1, each = 1, now = 0, strong = 0.7f;
    int swells = -1;                // since which note
    bool bar = true, tied = false;  // one begins; a note has just ended
    std::vector<Note> notes;
};
struct Sound {
    std::string name, written;  // all that the scores say of it
    path file;
    int line = 0;
    float loud = 0.8f, tempo = 60, hall = 0, phrase = 0, lingers = 0, takes = 1;
    bool loop = false;
    std::vector<Voice> voices;
};

struct Scores {
    std::map<std::string, Instrument> instruments;  // the sounds' voices point at them
    std::vector<Sound> sounds;                      // each take is one
};
Scores readScores(const path& folder);  // what is wrong has been complained of
