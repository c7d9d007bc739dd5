// Stands in until the real one is linked, which then wins. Goes when that is there.
#include "widgets.h"

#define WEAK __attribute__((weak))
WEAK void TextInput::awake() {}
WEAK void TextInput::wasHidden() {}
