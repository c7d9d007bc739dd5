#pragma once
#include <initializer_list>
#include <string>

#include "data/tables.h"

// The server's rules come from the same tables and texts as the game's.
namespace Server {

int rule(int text, std::initializer_list<double> values = {});

// They throw at a code that the tables lack.
const MercenaryBase& soldierKind(std::int32_t code);
const CItemData& itemKind(std::int32_t code);

std::string serverContent(const std::string& name);  // a file of content/server/

std::array<int, 3> gameVersion();  // the one that may play: GameVer in content/build_setting.txt

}
