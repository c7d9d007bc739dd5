#pragma once
#include "engine/object.h"
#include "engine/singleton.h"

// Shows dialogues from the table "tutorialdialogue". Each row names the next one.
class CTalkTutorialManager : public CSingleton<CTalkTutorialManager> {
public:
    void StartTalk(int talkNum_, bool brief = false);
    bool IsTalk() const;         // despite its name, true if no dialogue is running
    static Object* tapTarget();  // the object that the player must tap to continue; null if no dialogue is visible
};
