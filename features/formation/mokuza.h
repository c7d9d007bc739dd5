#pragma once
#include "engine/object.h"

// Keeps the friend's place for a soldier that has yet to be borrowed.
class Mokuza : public Component {
public:
    static Object* create();  // a new one at the top of the scene; null when its effect is missing
    void Init();

    Ref<Object> MemShadow = at("Dummy_sphere");
};
