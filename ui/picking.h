#pragma once
#include "engine/object.h"

// What a touch has picked from the scene behind the interface. Every touch belongs to a widget, so nothing ever is.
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
