#pragma once
#include <string>

#include "look.h"

// Bold letters with emoji among them, broken into lines.
namespace Type {
constexpr float lineHeight = 1.3f;  // of a letter's height

struct Style {
    float letters = 24;  // their height, in pixels like all sizes here
    float smallest = 0;  // how far they may shrink to fit the box
    Colour ink{};
    Colour halo{0, 0, 0, 0};  // around and below the letters, for type over a scene
    Align align = Align::centre;
    bool title = false;                     // in letters that were drawn like the pictures, if it has only such
    bool dusk = false;                      // on a dark ground, where a strong red sinks and a strong green glares
    int width = 0, height = 0;              // of the box; 0: no matter
    std::size_t typed = std::string::npos;  // so many bytes are seen; the others only have their room
};
Drawn print(std::string_view text, const Style& style);
vec2 measure(std::string_view text, const Style& style);
bool fits(std::string_view text, const Style& style);                // its box, with no word torn
std::string cut(std::string_view text, float letters, float width);  // as much as fits on one line

// The emoji that the text begins with: how many bytes it has (0: it is none), and its picture, always of one size.
std::size_t emojiAt(std::string_view text);
const Image& emoji(std::string_view letters);
}
