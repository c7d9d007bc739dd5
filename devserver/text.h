#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "data/limits.h"
#include "protocol/errors.h"

// Checks for texts that players write.
namespace Server {

std::size_t lengthOf(std::string_view text);  // in UTF-16 code units
bool isLegible(std::string_view text);        // has a visible character, and no invisible ones but spaces
bool hasBannedWord(std::string_view text);
bool containsIgnoringCase(std::string_view text, std::string_view part);

inline constexpr std::size_t longestChatLine = Limits::chatLine;

// Returns a text that others will read, in a chat or on a board. Refuses the request unless it is one legible line of
// UTF-8, not too long, and without a banned word.
const std::string& checkedText(const std::optional<std::string>& text, std::size_t maxLength,
                               ERR_CODE tooLong = ERR_MESSAGE_LENGTH_ISOVER, ERR_CODE invalid = ERR_MESSAGE_NOTMAKE);

}
