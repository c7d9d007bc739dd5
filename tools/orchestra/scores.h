#pragma once
#include <map>

#include "tools/orchestra/instruments.h"
#include "tools/pack/files.h"

// The notes that one instrument plays in a sound
struct Part {
    const Instrument* instrument;
    int line;  // in the sound's file
    float volume = 1;
    float noteLength = 1;   // in beats, of notes without a length
    float length = 0;       // in seconds, of the notes so far
    float strength = 0.7f;  // of the next notes
    int swellStart = -1;    // first note of the current crescendo or diminuendo; -1: none
    bool startsBar = true;  // the next note is the first of a bar
    bool held = false;      // the last note is held until the next one
    std::vector<Note> notes{};
};

// A sound effect or a piece of music. Its settings are explained in scores.cpp.
struct Sound {
    std::string name;
    std::string definition;  // its score and its instruments' definitions, to recognise changes
    path file;
    int line = 0;
    float loudness = 0.8f, tempo = 60, reverb = 0, takes = 1;
    float phrase = 0, rubato = 0;  // length of a phrase in beats (0: none), and how much slower its ends are
    bool loop = false;
    std::vector<Part> parts;
};

struct Scores {
    std::map<std::string, Instrument> instruments;  // the parts point to them
    std::vector<Sound> sounds;                      // each take is a separate sound
};

// Reads all files of a folder such as content/sounds. Errors in them go to reportError().
Scores readScores(const path& folder);
