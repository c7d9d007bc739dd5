#include "features/special/puzzles.h"

#include <bit>

#include "data/crusade.h"
#include "engine/prefs.h"
#include "engine/random.h"
#include "net/server_manager.h"

namespace {
std::string keyOf(int kind) { return server().GetAccountID() + "_Pz" + std::to_string(kind); }
std::string seenKeyOf(int kind) { return keyOf(kind) + "_Popup"; }
}

int Puzzles::uncovered(int kind) { return Prefs::get(keyOf(kind), 0); }

// If fewer pieces are owned than uncovered, the puzzle has been exchanged, perhaps on another device: it is covered
// again.
std::vector<int> Puzzles::uncover(int kind, int owned) {
    if (std::popcount(static_cast<unsigned>(uncovered(kind))) > owned) Prefs::set(keyOf(kind), 0);
    int mask = uncovered(kind);
    const auto fresh = Crusade::reveal(mask, owned, [](int below) { return Random::integer(0, below); });
    for (const int piece : fresh) mask |= 1 << piece;
    if (!fresh.empty()) Prefs::set(keyOf(kind), mask);
    return fresh;
}

bool Puzzles::anyNew() {
    for (int kind = 1; kind <= std::ssize(Crusade::puzzles); ++kind)
        if (uncovered(kind) != Prefs::get(seenKeyOf(kind), 0)) return true;
    return false;
}

void Puzzles::markSeen() {
    for (int kind = 1; kind <= std::ssize(Crusade::puzzles); ++kind) Prefs::set(seenKeyOf(kind), uncovered(kind));
}

void PuzzlePicture::set(int kind, int owned, bool flash) {
    const auto& puzzle = Crusade::puzzles.at(kind - 1);
    picture->cell(puzzle.picture);
    title->cell(puzzle.title);
    count->text("[B5FF61]", owned, "[A19B97]/", Crusade::pieces);
    const auto fresh = Puzzles::uncover(kind, owned);
    const int mask = Puzzles::uncovered(kind);
    for (int piece = 0; piece < Crusade::pieces; ++piece) {
        covers[piece].show(!(mask >> piece & 1));
        flashes[piece].show(flash && std::ranges::count(fresh, piece) > 0);
    }
}
