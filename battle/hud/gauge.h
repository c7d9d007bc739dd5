#pragma once
#include "battle/engine/battle_chr.h"

// A fighter's hit points, its shield, and the icons of what it carries. A siege weapon's has the first alone.
struct HPInfo : Piece {
    HPInfo(Object& gauge, CBattleChr& of, const char* bar, vec3 offset);
    void Update();  // once a frame

    Ref<CBattleChr> owner;
    Ref<Object> MemDummy;  // the point that it follows
    vec3 MemAddPos;

private:
    struct Icon {
        Ref<Picture> picture;
        Ref<Object> lastTurn;
        std::pair<std::uint32_t, bool> skill;  // its code, and whether it is an active one
    };
    void UpdateHPBuffIcon(const std::vector<BuffBase>& buffs);

    Ref<Picture> MemBack, MemShield;
    Ref<Object> MemShieldBack, MemBuffIconView;
    std::vector<Icon> MemTex;
};
