#pragma once
#include <string_view>

// What players have written.
namespace Server {

std::size_t lengthOf(std::string_view text);  // as UTF-16 counts
bool isLegible(std::string_view text);        // a letter that can be seen, and nothing invisible but plain blanks
bool hasBannedWord(std::string_view text);

}
