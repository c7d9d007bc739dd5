#pragma once
#include "engine/widgets.h"

// Keeps a blob shadow below its figure: this dummy, or the Body beside it.
class CShadowPos : public Component {
public:
    Ref<Object> MemDummy;

private:
    void lateUpdate() override;
};

// On whatever stands on the field, a figure's wrapper above all: the lower on the screen, the further in front.
// A map's ground has order 0, what stands about 1000, a map's foreground 1900; effects add 2000 to their holder's.
class Standing : public Component {
    Panel* panel_ = nullptr;
    void awake() override;
    void lateUpdate() override;
};

// Shows or hides its object after a while, once.
class CDelayActive : public Component {
public:
    void Setting(bool active, float time) {
        MemActive = active;
        MemTime = time;
    }

private:
    void update() override;
    bool MemActive = false;
    std::optional<float> MemTime;
};

// A building that blows up after a while, and leaves its wreck.
class CExplosionTown : public Component {
public:
    void Setting(Object* effect, Object* wreck, float time) {
        MemEffect = effect;
        MemWreck = wreck;
        MemTime = time;
    }

private:
    void update() override;
    void Explosion();
    std::optional<float> MemTime;
    Ref<Object> MemEffect, MemWreck;
};

// Tilts towards a figure's feet, at the height at which they first stood.
class CLookatObject : public Component {
public:
    Ref<Object> MemLookObj;
    float MemLookY = 1;

private:
    void update() override;
    std::optional<vec3> OldPos;
};

// Gives its picture a colour that is set from outside, once.
class CChangeColor : public Component {
public:
    Colour MemMainColor, MemOldColor;

private:
    void update() override;
};

// Wakes its object's animator when it is asked to.
class CAniEnabled : public Component {
public:
    bool MemAniEnabled = false;

private:
    void update() override;
};
