#pragma once
#include "battle/engine/battle_chr.h"

// A fighter's gauge with its hit points, its shield, and icons of its buffs. A siege weapon's gauge only has the hit
// points.
struct HPInfo : Piece {
    HPInfo(Object& gauge, CBattleChr& of, const char* bar, vec3 offset);
    void Update();  // called every frame

    Ref<CBattleChr> owner;
    Ref<Object> MemDummy;  // the point that the gauge follows
    vec3 MemAddPos;

private:
    struct Icon {
        Ref<Picture> picture;
        Ref<Object> lastTurn;
        Ref<Label> blocks;                     // number of blows that the buff will still block
        std::pair<std::uint32_t, bool> skill;  // the skill that gave the buff, and whether it is an active skill
    };
    void UpdateHPBuffIcon(const std::vector<BuffBase>& buffs);

    Ref<Picture> MemBack, MemShield;
    Ref<Object> MemShieldBack, MemBuffIconView;
    std::vector<Icon> MemTex;
};
