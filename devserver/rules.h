#pragma once
#include <initializer_list>
#include <string>

#include "data/tables.h"

// The server takes its rules from the same tables and texts as the game.
namespace Server {

// Some of the game's texts aren't shown, but contain a number or a formula, such as a price. Returns the number in the
// text with this id or, with `values`, the result of its formula for them.
int rule(int text, std::initializer_list<double> values = {});

// Both throw if the tables have no such code.
const MercenaryBase& soldierKind(std::int32_t code);
const CItemData& itemKind(std::int32_t code);

std::string serverContent(const std::string& name);  // reads a file in content/server/

std::array<int, 3> gameVersion();  // the only version that may connect: GameVer in content/build_setting.txt

}
