// Stands in until the real one is linked, which then wins. Goes when that is there.
#include "device.h"
#include "web.h"

#define WEAK __attribute__((weak))
WEAK int Device::frameRate() { return 60; }
WEAK bool Web::idle() { return true; }
