#pragma once
#include <string>
#include <string_view>

// Prepares text from a player for a label: colour codes are shown as typed, and control characters become spaces.
//   line->text("[FFE29A]", literal(sender), "[-] ", literal(words));
std::string literal(std::string_view text);
