#pragma once
#include "app/asset_bundle.h"
#include "engine/singleton.h"

// What other windows ask of the lobby. It starts afresh whenever the lobby is left.
class CLobbyManager : public CSingleton<CLobbyManager> {
public:
    CLoadAssetbundle_Chr MemLoadAsset;     // of the figures that windows show
    bool MemLobbyDungeonOpeon = false;     // the story's map has been asked for
    bool MemPlayerLevelUpEftChcek = true;  // the notice of a new level may open

    void LobbyReset() { DestroyInst(); }
    void HideLobbyObj(bool hide);  // the lobby's own windows, while a full window covers them
    void InvenNewIconOn();         // somebody new is in the inventory
};
