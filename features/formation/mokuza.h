#pragma once
#include "engine/object.h"

// The figure on the friend's place until a soldier has been borrowed.
class Mokuza : public Component {
public:
    static Object* create();  // creates the figure in the scene's root; null: its effect is missing
    void Init();

    Ref<Object> MemShadow = at("Dummy_sphere");
};
