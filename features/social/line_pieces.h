#pragma once
#include "engine/widgets.h"
#include "features/social/chat_line.h"

// Helpers for chat lines, shared by the chat window and the display.
namespace ChatLine {
// Writes as much of the text as fits on one line of this width, and makes the label as wide as that.
void write(Label& label, const std::string& text, float width);
// Places the parts side by side, starting at `left`, and returns where the last one ends.
float lineUp(std::initializer_list<Object*> parts, float left, float gap);

// Shows the details of the soldier or item that was gained. There are none for skill books.
Click lookAtGain(const CChatData& line);
}
