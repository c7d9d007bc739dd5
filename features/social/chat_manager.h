#pragma once
#include "engine/log.h"
#include "engine/singleton.h"

class CChatManager : public CSingleton<CChatManager> {
public:
    void Chack() {}  // shows the next notice
    void CloseDisplay() {}
    void InputChatMessage() { notBuiltYet("chat"); }
    void InputChannel() { notBuiltYet("chat channels"); }
};
