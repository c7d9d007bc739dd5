#pragma once
#include <string_view>

struct SDL_Keysym;

// Text from input methods. Japanese, for example, is composed before it is entered: meanwhile the focused input shows
// the unfinished text after its own.
namespace Typing {
void compose(std::string_view text);   // replaces the unfinished text; empty: there is none any more
bool composing();                      // enter, backspace and escape then belong to the input method
bool consumes(const SDL_Keysym& key);  // whether an input method with its own window uses this key
void write(std::string_view text);     // enters finished text into the focused input
}
