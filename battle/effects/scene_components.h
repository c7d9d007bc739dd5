#pragma once
#include "engine/widgets.h"

// Keeps a blob shadow below its figure: below MemDummy, or if that is empty, below "Body" next to the shadow.
class CShadowPos : public Component {
public:
    Ref<Object> MemDummy;

private:
    void lateUpdate() override;
};

// Sets the draw order of an object that stands on the field, such as a figure's wrapper: the lower on the screen, the
// further in front. A map's ground has order 0, standing objects have about 1000, and a map's foreground has 1900.
// Effects add 2000 to the order of the object that they are attached to.
class Standing : public Component {
    Panel* panel_ = nullptr;
    void awake() override;
    void lateUpdate() override;
};

// Not used by the game's layouts, which can add these components by name:

// Shows or hides its object once, after a delay.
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

// A building that explodes after a delay and leaves a wreck.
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

// Turns towards the feet of a figure, at the height that they had at first.
class CLookatObject : public Component {
public:
    Ref<Object> MemLookObj;
    float MemLookY = 1;

private:
    void update() override;
    std::optional<vec3> OldPos;
};

// Tints its widget once when MemMainColor is changed.
class CChangeColor : public Component {
public:
    Colour MemMainColor, MemOldColor;

private:
    void update() override;
};

// Enables its object's animator when MemAniEnabled is set.
class CAniEnabled : public Component {
public:
    bool MemAniEnabled = false;

private:
    void update() override;
};
