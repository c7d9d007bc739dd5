#pragma once
#include <string>

#include "look.h"

// Draws text with emoji, broken into lines.
namespace TextRendering {
constexpr float lineHeight = 1.3f;  // distance between lines, in font sizes

struct Style {
    float fontSize = 24;  // all sizes here are in pixels
    float smallest = 0;   // least font size, to fit the box; 0: never shrinks
    Colour ink{};
    Colour halo{0, 0, 0, 0};  // outline and shadow, for text over a scene
    Align align = Align::centre;
    bool title = false;                     // uses the decorative font for titles, if that has all letters
    bool onDark = false;                    // on a dark background: softens strong red and green
    int width = 0, height = 0;              // of the box; 0: unlimited
    std::size_t typed = std::string::npos;  // number of bytes that are visible; the rest only takes up space
};
Drawn draw(std::string_view text, const Style& style);
vec2 measure(std::string_view text, const Style& style);
bool fits(std::string_view text, const Style& style);                 // into its box, without breaking a word
std::string cut(std::string_view text, float fontSize, float width);  // the beginning that fits on one line

// The emoji at the start of a text: its length in bytes (0: there is none), and its picture. All have the same size.
std::size_t emojiAt(std::string_view text);
const Image& emoji(std::string_view letters);
}
