#pragma once
#include "engine/object.h"

// The object behind the interface that a touch has hit. There never is one, since every touch goes to a widget.
// Nothing uses this class.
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
