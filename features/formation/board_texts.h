#pragma once
#include <array>
#include <string>

#include "player/formation.h"

// Texts about formation boards.
namespace BoardTexts {
int levelOf(Common::eFormationTab board);
int nameOf(Common::eFormationTab board);                    // text id
std::string title(Common::eFormationTab board, int level);  // "Lv.3 Spearhead"
std::string title(Common::eFormationTab board);             // at the player's level

// The name of a stat such as "Att"; empty if no board raises it. The text ids of the first eight stats start at
// `first`.
constexpr int statNames = 195;
std::string GetOptionName(std::string_view type, int first = statNames);

struct Bonus {
    std::string_view type;
    std::string value;  // in percent: "2.5"
};
// The bonus for all soldiers, then those for a full vertical, horizontal and diagonal line.
std::array<Bonus, 4> bonuses(Common::eFormationTab board, int level);
}
