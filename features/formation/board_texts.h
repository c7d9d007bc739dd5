#pragma once
#include <array>
#include <string>

#include "player/formation.h"

// A formation board in words.
namespace BoardTexts {
int levelOf(Common::eFormationTab board);
int nameOf(Common::eFormationTab board);                    // the id of its text
std::string title(Common::eFormationTab board, int level);  // "Lv.3 Spearhead"
std::string title(Common::eFormationTab board);             // of the player's own

// The name of a stat such as "Att"; empty for one that no board knows. The first eight have texts from `first` on.
constexpr int statNames = 195;
std::string GetOptionName(std::string_view type, int first = statNames);

struct Bonus {
    std::string_view type;
    std::string value;  // in percent: "2.5"
};
// For all; then for a full vertical, horizontal and diagonal line.
std::array<Bonus, 4> bonuses(Common::eFormationTab board, int level);
}
