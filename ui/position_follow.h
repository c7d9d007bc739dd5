#pragma once
#include "engine/object.h"

// Keeps its object 548 units to the right of another object, which may move.
class CPositionFollow : public Component {
public:
    void SetFollow(Ref<Object> followed) { MemFollowObj = std::move(followed); }

protected:
    void update() override {
        if (!MemFollowObj || MemFollowObj->place() == MemOldPos) return;
        MemOldPos = MemFollowObj->place();
        object().place({MemOldPos.x + 548, 0, 0});
    }

private:
    Ref<Object> MemFollowObj;
    vec3 MemOldPos{0};
};
