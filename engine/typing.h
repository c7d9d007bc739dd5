#pragma once
#include <string_view>

struct SDL_Keysym;

// Japanese and its like are composed before they are typed: the focused input shows what is under way behind its text.
namespace Typing {
void compose(std::string_view text);  // in place of what was under way; empty: nothing is any more
bool composing();                     // enter, backspace and escape belong to the input method meanwhile
bool takes(const SDL_Keysym& key);    // so does this key, where it composes in a window of its own
void write(std::string_view text);    // what was typed or composed, into the focused input
}
