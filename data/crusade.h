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

// Why a stage can't be fought or its box can't be opened. The values are text ids. Stages and boxes count from 0.
enum class Obstacle { none, won = 4051, stageBefore, boxBefore, dayNotReached, boxOpened, boxNotEarned };
Obstacle stageObstacle(int stage, Progress progress, DateTime now);
Obstacle boxObstacle(int box, Progress progress, DateTime now);

int healingPrice(int healingsBefore);  // in Aurel light

// The three puzzles. Their rewards are sent by mail.
struct Puzzle {
    int picture, title;
    std::uint32_t reward;
};
constexpr std::array<Puzzle, 3> puzzles{{{5, 67, 31011}, {65, 68, 31012}, {18, 69, 31013}}};
constexpr int pieces = 9;

// Returns which pieces to uncover so that `count` are visible. `mask` has a bit for each piece that already is. dice(n)
// returns a random number from 0 to n − 1.
std::vector<int> reveal(int mask, int count, const std::function<int(int)>& dice);
}
