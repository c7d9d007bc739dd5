#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <vector>

#include "protocol/records.h"

// Rules of the crusade, shared by its windows and the server. Each day of the week has a stage, and each stage a reward
// box.
namespace Crusade {
using DateTime = ServerNet::Protocol::Tcp::DateTime;

constexpr int stages = 7;
constexpr std::uint32_t firstStage = 5000001;

// Number of stages won and boxes opened this week: the last digits of the codes.
struct Progress {
    int won = 0, opened = 0;
    Progress() = default;
    Progress(const ServerNet::Protocol::Tcp::SBurningCrusade& record)
        : won(record.dungeoncode % 10), opened(record.boxcode % 10) {}
};
int stagesOpen(DateTime now);  // 1 on Monday to 7 on Sunday

// Why a stage can't be fought or its box can't be opened. The values are the ids of the texts that tell the player.
enum class Obstacle {
    none,
    won = 4051,     // the stage has already been won
    stageBefore,    // the previous stage must be won first
    boxBefore,      // the previous stage's box must be opened first
    dayNotReached,  // the stage opens on a later day of the week
    boxOpened,      // the box has already been opened
    boxNotEarned    // the box's stage hasn't been won
};
// Stages and boxes are counted from 0.
Obstacle stageObstacle(int stage, Progress progress, DateTime now);
Obstacle boxObstacle(int box, Progress progress, DateTime now);

int healingPrice(int healingsBefore);  // in Aurel light

// The three puzzles, whose pieces the player wins.
struct Puzzle {
    int picture;           // icon number
    int title;             // text id
    std::uint32_t reward;  // key of the mail reward table
};
constexpr std::array<Puzzle, 3> puzzles{{{5, 67, 31011}, {65, 68, 31012}, {18, 69, 31013}}};
constexpr int pieces = 9;  // of each puzzle

// Returns which pieces to uncover so that `count` are visible. `mask` has a bit for each piece that is visible already.
// dice(n) returns a random number from 0 to n − 1.
std::vector<int> reveal(int mask, int count, const std::function<int(int)>& dice);
}
