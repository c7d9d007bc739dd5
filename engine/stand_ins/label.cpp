// Stands in until the real one is linked, which then wins. Goes when that is there.
#include "widgets.h"

#define WEAK __attribute__((weak))
WEAK void Label::draw(Painter&) {}
WEAK void Label::set(std::string text) { text_ = std::move(text); }
WEAK void Label::say(int id) { set("#" + std::to_string(id)); }
