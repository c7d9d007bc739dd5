#pragma once
#include <map>

#include "figure.h"

// What the name of a picture shows: a piece of the look, a drawing, a background, or an emoji that has no drawing; else
// a grey tile with the name.
namespace Art {
bool has(const std::string& name);
Drawn draw(const std::string& name, int w, int h, float unit);
Colour ink(const std::string& name);                  // of the type that stands on it; clear: it changes nothing
std::optional<Colour> flat(const std::string& name);  // when it is one colour and no more
std::vector<Figure::Limb> limbs(const std::string& name);

// The wrong lines of the list of names, which may show emoji and these other things; and those of a background.
std::vector<Layout::Fault> checkNames(const std::string& text, const std::vector<std::string>& known);
std::vector<Layout::Fault> checkBackground(const std::string& text);
std::map<std::string, std::string> names(const std::string& text);  // of that list, each with what it shows
bool isEmoji(const std::string& text);
}
