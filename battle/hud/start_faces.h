#pragma once
#include "ui/window.h"

// Opens a dungeon's battle with the faces of those who fight it.
class CBattle_StartDunUI : public INGUIWin {
public:
    enum class BattleStartState { eNone, eInit, eUpdate, eEnd } MemState{};
};
