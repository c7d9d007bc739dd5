#pragma once
#include "app/asset_bundle.h"
#include "engine/singleton.h"

// State of the lobby that other windows need. It is reset whenever the player leaves the lobby.
class CLobbyManager : public CSingleton<CLobbyManager> {
public:
    bool MemLobbyDungeonOpeon = false;     // the story's map is open, or about to open
    bool MemPlayerLevelUpEftChcek = true;  // the popup for a new level may open

    void LobbyReset() { DestroyInst(); }
    void HideLobbyObj(bool hide);  // hides the lobby's windows while a full window covers them
    void InvenNewIconOn();         // sets CSoldierDataManager::MemAnyoneNew: there may be new soldiers

    // Not used by the game, where CCharMngr loads the figures:
    CLoadAssetbundle_Chr MemLoadAsset;
};
