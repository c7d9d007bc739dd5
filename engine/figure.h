#pragma once
#include "look.h"

// An SVG drawing of a thing, or of a person or monster that looks to the left. The groups of these turn around their
// joints like a puppet's limbs:
//   <view id="face" viewBox="60 20 130 130"/>    what is shown where there is little room
//   <g id="arm" transform-origin="150 140">      back, leg2, leg1, body, head and arm, or what else its clips move
namespace Figure {
struct Limb {
    std::string name;
    vec2 joint;  // from the drawing's centre, y up, in parts of its width
};
std::vector<Limb> limbs(std::string_view svg);  // back to front; none: it stands still

// The whole, or its face in a small box; or one part of it: "face", or a limb, whose joint is in the box's centre.
Drawn draw(std::string_view svg, std::string_view part, int w, int h, float unit);

std::vector<Layout::Fault> check(std::string_view svg);  // what other programs would draw, and the game wouldn't
}
