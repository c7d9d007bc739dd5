#pragma once
#include <optional>
#include <string_view>

#include "image.h"
#include "layout.h"
#include "widgets.h"

// A picture drawn for a box of a given size in pixels. It may extend beyond the box, as shadows do.
struct Drawn {
    Image image;
    int left = 0, top = 0;  // position of the box within the image

    void crop();  // removes transparent edges, which would only take time to draw
};

// The game's own look: boards, cards, buttons and others, drawn from the parameters in look.txt.
namespace Look {
// A piece is drawn for a box of w x h pixels; `unit` is the size of a canvas unit in pixels.
bool has(std::string_view piece);
Drawn draw(std::string_view piece, int w, int h, float unit);
Colour ink(std::string_view piece);                        // colour of text on top of it; transparent: it sets none
std::optional<Colour> flatColour(std::string_view piece);  // its colour, if it is a plain rectangle

// Returns the names of the pieces that a text describes, and adds its invalid lines to the faults.
std::vector<std::string> check(const std::string& text, std::vector<Layout::Fault>& faults);
}
