#pragma once
#include <string>
#include <string_view>

// What a player wrote, made ready for a label: colour codes show as typed, and control characters become blanks.
//   line->text("[FFE29A]", literal(sender), "[-] ", literal(words));
std::string literal(std::string_view text);
