// Stands in until the real one is linked, which then wins. Goes when that is there.
#include "widgets.h"

#define WEAK __attribute__((weak))
WEAK void Picture::name(std::string_view name) { name_ = name; }
WEAK void Picture::cell(int number) { cell_ = number; }
WEAK void Picture::fill(float part) { fill_ = part; }
WEAK void Picture::draw(Painter&) {}
