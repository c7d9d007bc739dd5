#pragma once
#include <map>

#include "tools/orchestra/instruments.h"
#include "tools/pack/files.h"

// One instrument's part in a sound
struct Voice {
    explicit Voice(const Instrument* instrument) : instrument(instrument) {}
    const Instrument* instrument;
    float loud = 1;
    float each = 1;         // default length of a note, in beats
    float length = 0;       // in seconds, of the notes so far
    float strength = 0.7f;  // of the next notes
    int swellStart = -1;    // first note of the current crescendo or diminuendo; -1: none
    bool startsBar = true;  // the next note is the first of a bar
    bool held = false;      // the last note is held until the next one
    std::vector<Note> notes;
};
struct Sound {
    std::string name;
    std::string definition;  // its score and its instruments' definitions, to recognise changes
    path file;
    int line = 0;
    float loud = 0.8f, tempo = 60, hall = 0, phrase = 0, lingers = 0, takes = 1;
    bool loop = false;
    std::vector<Voice> voices;
};

struct Scores {
    std::map<std::string, Instrument> instruments;  // the voices point to them
    std::vector<Sound> sounds;                      // each take is a separate sound
};
Scores readScores(const path& folder);  // errors go to reportError()
