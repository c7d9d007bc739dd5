#pragma once
#include <optional>
#include <string_view>

#include "image.h"
#include "layout.h"
#include "widgets.h"

// A picture made for a box of so many pixels. It may reach over the box's edges, as shadows do.
struct Drawn {
    Image image;
    int left = 0, top = 0;  // where the box begins in it

    void crop();  // takes its clear edges away, which would only take time
};

// The game's own look: boards, cards, buttons, drawn from the few numbers of look.txt.
namespace Look {
// A piece in a box of w × h pixels, when one unit of the canvas is `unit` pixels large.
bool has(std::string_view piece);
Drawn piece(std::string_view piece, int w, int h, float unit);
Colour ink(std::string_view piece);                  // of the type that stands on it; clear: it changes nothing
std::optional<Colour> flat(std::string_view piece);  // when it is one colour and no more

// The pieces that a text describes; its wrong lines are added to the faults.
std::vector<std::string> check(const std::string& text, std::vector<Layout::Fault>& faults);
}
