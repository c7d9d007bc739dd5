#pragma once
#include "look.h"

// What the name of a picture shows: a piece of the look, an emoji, a background; else a grey tile with the name.
namespace Art {
Drawn draw(const std::string& name, int w, int h, float unit);
Colour ink(const std::string& name);  // of the type that stands on it; clear: it changes nothing
}
