#pragma once
#include "engine/animator.h"
#include "engine/routine.h"
#include "ui/window.h"

// Opens a dungeon's battle with the faces of those who fight it. As each face leaves, its clip brings its soldier in.
class CBattle_StartDunUI : public INGUIWin {
public:
    static until Play();  // till the last face has gone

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
    float MemTime = 0;  // real seconds since they came
};
