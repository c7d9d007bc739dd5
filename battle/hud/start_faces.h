#pragma once
#include "engine/animator.h"
#include "engine/routine.h"
#include "ui/window.h"

// Introduces the player's soldiers by their faces at the beginning of a dungeon's battle. When a face leaves, its clip
// shows the soldier on the field.
class CBattle_StartDunUI : public INGUIWin {
public:
    static until Play();  // waits until the last face has left

private:
    enum class BattleStartState { eNone, eInit, eUpdate, eEnd } MemState{};
    struct Face : Piece {
        Ref<Animator> MemFaceAni = at("cfx-ui@startface/dummy");
        Ref<Picture> picture = at("cfx-ui@startface/dummy/GameObject/face");
        Ref<Label> MemCharName = at("cfx-ui@startface/dummy/GameObject/Label/GameObject");
    };

    void Open() override;
    void Update() override;

    Pieces<Face, 6> MemChar{at("Dummy/group/{}"), 1};
    int MemCnt = 0;
    float MemTime = 0;  // real seconds since the faces appeared
};
