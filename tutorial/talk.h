#pragma once
#include "engine/object.h"
#include "engine/singleton.h"

// Lets the guide and others talk, in a chain of lines of "tutorialdialogue".
class CTalkTutorialManager : public CSingleton<CTalkTutorialManager> {
public:
    void StartTalk(int talkNum_, bool brief = false);
    bool IsTalk() const;       // true: nobody talks any more
    static Object* touched();  // what a touch on a talk leads on with; null: none shows
};
