#pragma once
#include <vector>

#include "engine/widgets.h"

// The crusade's three puzzles, which count from 1. Which pieces are uncovered is remembered on this device only.
namespace Puzzles {
std::vector<int> uncover(int kind, int owned);  // by chance, until there are as many as owned; gives the new ones
int uncovered(int kind);                        // a bit a piece

bool anyNew();  // since the puzzles' own window was last looked at
void seen();    // it is
}

// What a puzzle brings, below its nine covers, and how many pieces are owned. "include puzzle" makes its parent one.
class PuzzlePicture : public Piece {
public:
    PuzzlePicture() = default;
    PuzzlePicture(Ref<Object> object) { put(std::move(object)); }
    void set(int kind, int owned, bool flash = true);  // uncovers what is new

private:
    Ref<Picture> picture = at("Picture"), title = at("Title");
    Ref<Label> count = at("Count");
    Pieces<Piece, 9> covers = at("Cover{}"), flashes = at("Flash{}");
};
