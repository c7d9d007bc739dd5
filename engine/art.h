#pragma once
#include <map>

#include "figure.h"

// Draws pictures by their names. A name stands for a piece of the game's look (look.h), a drawing (figure.h), a
// background, or an emoji without a drawing. An unknown name is drawn as a grey tile with the name on it. draw() takes
// the same box and unit as Look::draw.
namespace Art {
bool has(const std::string& name);
Drawn draw(const std::string& name, int w, int h, float unit);
Colour ink(const std::string& name);                        // colour of text on top of it; transparent: it sets none
std::optional<Colour> flatColour(const std::string& name);  // its colour, if it is a plain rectangle
std::vector<Figure::Limb> limbs(const std::string& name);

// These return the invalid lines of art.txt and of a background. art.txt may refer to emoji and to the `known` names.
std::vector<Layout::Fault> checkNames(const std::string& text, const std::vector<std::string>& known);
std::vector<Layout::Fault> checkBackground(const std::string& text);
std::map<std::string, std::string> names(const std::string& text);  // the names in art.txt, each with what it shows
bool isEmoji(const std::string& text);
}
