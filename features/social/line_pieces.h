#pragma once
#include "engine/widgets.h"
#include "features/social/chat_line.h"

// What the chat's window and its display both do with a line.
namespace ChatLine {
// As much as fits on one line of this width; the label becomes as wide as that.
void write(Label& label, const std::string& text, float width);
// Puts the parts side by side from `left` on, and gives where the last one ends.
float lineUp(std::initializer_list<Object*> parts, float left, float gap);

// Opens a closer look at what was gained. Skill books have none.
Click lookAtGain(const CChatData& line);
}
