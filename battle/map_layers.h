#pragma once
#include "engine/log.h"
#include "engine/object.h"

// A layer of the battle's map that slides as the camera moves.
class CMoveMap_1 : public Component {
public:
    float MemMoveGap = 1;  // how far, for each unit of the camera

private:
    void start() override { notBuiltYet("the sliding layers of a map"); }
};

// A layer that fades while it would hide the fighters.
class CMeshColor : public Component {
    void start() override { notBuiltYet("the fading layer of a map"); }
};
