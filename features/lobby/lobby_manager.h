#pragma once
#include "engine/object.h"
#include "engine/singleton.h"

class CLobbyManager : public CSingleton<CLobbyManager> {
public:
    bool MemLobbyDungeonOpeon = false;
    void HideLobbyObj(bool /*hide*/) {}  // the lobby's own panels, while a window covers them
};

// The line of currencies that some windows have.
class CTopBarManager : public CSingleton<CTopBarManager> {
public:
    void SetTopBar(Object* /*window*/) {}
    void SetClear() {}

    // What it shows has changed.
    void KeyUpdate() {}
    void GoldUpdate() {}
    void CashUpdate() {}
    void HonorUpdate() {}
    void GallonUpdate() {}
    void AurelMoneyUpdate() {}
    void WeekTicketUpdate() {}
};
