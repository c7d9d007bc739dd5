#pragma once
#include <vector>

#include "engine/widgets.h"

// The crusade's three puzzles, numbered from 1. Which pieces are uncovered is stored on this device only.
namespace Puzzles {
std::vector<int> uncover(int kind, int owned);  // uncovers random pieces, up to `owned`; returns the new ones
int uncovered(int kind);                        // one bit for each piece

bool anyNew();    // true: pieces have been uncovered since the last call of `markSeen`
void markSeen();  // called when the puzzles' window is opened
}

// A picture of a puzzle's reward under nine covers, and the number of pieces that the player owns. The layout's
// "include puzzle" adds these parts to the object that contains it.
class PuzzlePicture : public Piece {
public:
    PuzzlePicture() = default;
    PuzzlePicture(Ref<Object> object) { put(std::move(object)); }
    void set(int kind, int owned, bool flash = true);  // uncovers new pieces, which flash if `flash` is set

private:
    Ref<Picture> picture = at("Picture"), title = at("Title");
    Ref<Label> count = at("Count");
    Pieces<Piece, 9> covers = at("Cover{}"), flashes = at("Flash{}");
};
