// Stands in until the real one is linked, which then wins. Goes when that is there.
#include "tween.h"

#define WEAK __attribute__((weak))
WEAK void Motion::awake() {}
WEAK void Motion::wasShown() {}
