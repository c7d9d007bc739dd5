#pragma once
#include "data/dungeon_tables.h"
#include "data/screens.h"
#include "ui/navi_popup_manager.h"

// The destination of a player who leaves a battle, whether it was won, lost or given up.
struct BattleExit {
    Common::eReturnLobby target{};  // the screen that the lobby opens
    bool fetchesNews = false;       // fetch new mail and events
    Common::eReturnTown town{};     // if set, go to the town instead of the lobby, and open this screen there

    void go() const;

    static Common::eReturnLobby towerOrGuild();  // the tower, guild or raid screen that the floor was entered from
    static Common::eMapType dungeonKind();       // kind of the selected dungeon
    static bool fromEvent();                     // event stages have no map to return to
};
