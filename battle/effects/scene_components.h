#pragma once
#include "engine/widgets.h"

// Keeps a blob shadow below its figure.
class CShadowPos : public Component {
public:
    Ref<Object> MemDummy;

private:
    void update() override;
};

// On whatever stands on the field, a figure's wrapper above all: the lower on the screen, the further in front.
// A map's ground has order 0, what stands about 1000, a map's foreground 2000; effects add 2000 to their holder's.
class Standing : public Component {
    Panel* panel_ = nullptr;
    void awake() override;
    void lateUpdate() override;
};
