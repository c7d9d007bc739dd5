// Stands in until the real one is linked, which then wins. Goes when that is there.
#include "camera.h"

#define WEAK __attribute__((weak))
WEAK void Camera::sees(std::vector<std::string> layers) { layers_ = layers.empty() ? ~0u : 0; }
