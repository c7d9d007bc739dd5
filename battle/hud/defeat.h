#pragma once
#include "engine/object.h"

// The defeat screen, which also repeats the stage's rule and suggests how to get stronger. It stays until the player
// leaves the battle by one of its buttons.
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
