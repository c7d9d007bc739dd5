#pragma once
#include "engine/object.h"

// Tells of the defeat, and what would help. It stays until one of its buttons leaves the battle.
struct CBMBattleLose {
    bool MemIsPlay = false;
    void Play();
    void Update() {}
    void End();

    enum Choice {
        RetryClick,
        LobbyClick,
        DunMapClick,
        DestinyClick,
        WeekdayClick,
        SoldierClick,
        WeaponClick,
        FormationClick,
        ShopClick,
        ArenaClick
    };
    static void choose(Choice choice);

private:
    void CreateEffect();
    Piece MemAniObj;
};
