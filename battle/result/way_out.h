#pragma once
#include "data/dungeon_tables.h"
#include "data/screens.h"
#include "ui/navi_popup_manager.h"

// How the player leaves a battle: won, lost or given up.
struct WayOut {
    Common::eReturnLobby target{};  // what the lobby opens
    bool asksForNews = false;       // mail and events
    Common::eReturnTown town{};     // unless it is none: leads there in place of the lobby, and opens this

    void take() const;

    static Common::eReturnLobby towerOrGuild();  // where a floor was entered from
    static Common::eMapType dungeonKind();       // of the selected dungeon
    static bool fromEvent();                     // an event's stage has no map to go back to
};
