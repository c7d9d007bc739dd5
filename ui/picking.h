#pragma once
#include "engine/object.h"

// Not used by the game, in which every touch goes to a widget: the object behind the interface that a touch has hit.
// There never is one.
class CPicking {
public:
    void StartPicking(std::string mask) { MemMask = std::move(mask); }
    Object* Update() const { return nullptr; }
    Object* GetPickObject() const { return MemHitObject.get(); }
    void Clear() { MemHitObject = {}; }

private:
    Ref<Object> MemHitObject;
    std::string MemMask;
};
