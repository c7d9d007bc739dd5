#pragma once
#include "look.h"

// SVG drawings of things, and of persons and monsters, who look to the left. Their limbs are top-level groups that
// clips turn around a joint:
//   <view id="face" viewBox="60 20 130 130"/>    the part that is shown in small pictures
//   <g id="arm" transform-origin="150 140">      a limb and its joint: back, leg2, leg1, body, head, arm or others
//   <g from="5">                                 in a limb: what a soldier wears from five stars on
namespace Figure {
std::string atRank(std::string_view svg, int rank);  // leaves out the groups for higher ranks; 0 leaves out all

struct Limb {
    std::string name;
    vec2 joint;  // relative to the drawing's centre, y up, as fractions of its size
};
std::vector<Limb> limbs(std::string_view svg);  // back to front; empty: the drawing has no joints

// `part` is "whole", "face", or the name of a limb, which is drawn with its joint at the box's centre. If it is empty,
// a small box shows the face, and a larger one the whole. The other parameters are those of Look::draw.
Drawn draw(std::string_view svg, std::string_view part, int w, int h, float unit);

std::vector<Layout::Fault> check(std::string_view svg);  // finds SVG features that the game doesn't draw
}
