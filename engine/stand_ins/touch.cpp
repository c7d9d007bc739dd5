// Stands in until the real one is linked, which then wins. Goes when that is there.
#include "touch.h"

#define WEAK __attribute__((weak))
WEAK void Touch::cancel() {}
WEAK void Touch::reset() {}
WEAK void Touch::step() {}
WEAK void Keys::step() {}
