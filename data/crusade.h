#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <vector>

#include "protocol/records.h"

// What the crusade's windows and the server agree on. Its week has a stage for each day, and a box behind each stage.
namespace Crusade {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

constexpr int stages = 7;
constexpr std::uint32_t firstStage = 5000001;

// How many are won and opened this week; the codes end in their numbers.
struct Progress {
    int won = 0, opened = 0;
    Progress() = default;
    Progress(const ServerNet::Protocol::Tcp::SBurningCrusade& told)
        : won(told.dungeoncode % 10), opened(told.boxcode % 10) {}
};
int stagesOpen(DateTime now);  // Monday 1 to Sunday 7

// Why a stage, counted from 0, can't be fought, or its box not be opened. The numbers are those of the texts.
enum class Bar { none, won = 4051, stageBefore, boxBefore, dayToCome, boxOpened, boxToCome };
Bar barOfStage(int stage, Progress progress, DateTime now);
Bar barOfBox(int box, Progress progress, DateTime now);

int healingPrice(int healingsBefore);  // in Aurel light

// The three puzzles. What each brings comes by mail.
struct Puzzle {
    int picture, title;
    std::uint32_t reward;
};
constexpr std::array<Puzzle, 3> puzzles{{{5, 67, 31011}, {65, 68, 31012}, {18, 69, 31013}}};
constexpr int pieces = 9;

// Which pieces are uncovered now, when so many are owned: some of those that the mask (a bit each) still lacks. The
// dice give a number from 0 up to below the one that they are asked for.
std::vector<int> reveal(int mask, int count, const std::function<int(int)>& dice);
}
