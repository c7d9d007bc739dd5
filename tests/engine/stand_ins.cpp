// Small bodies of what other parts of the engine bring; the real ones win as soon as they are linked.
#include "engine/assets.h"
#include "engine/touch.h"

#define WEAK __attribute__((weak))
static std::map<std::string, Object*> layouts;
void standInLayout(const std::string& path, Object* layout) { layouts[path] = layout; }
template <>
WEAK Object* Assets::builtin<Object>(const std::string& path) {
    return layouts.contains(path) ? layouts[path] : nullptr;
}
WEAK void Touch::step() {}
WEAK void Touch::reset() {}
WEAK void Touch::cancel() {}
WEAK void Keys::step() {}
