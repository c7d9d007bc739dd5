#pragma once
#include <string_view>

// Japanese and its like are composed before they are typed: the focused input shows what is under way behind its text.
namespace Typing {
void compose(std::string_view text);  // in place of what was under way; empty: nothing is any more
bool composing();                     // enter, backspace and escape belong to the input method meanwhile
}
