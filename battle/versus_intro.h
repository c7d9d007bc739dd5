#pragma once
#include "engine/animator.h"
#include "ui/window.h"

// Introduces both sides while their battle loads: they slide in, wait until loading is done, and slide out. Each mode
// has a subclass that fills in names and faces.
class CVersusIntro : public INGUIWin {
public:
    bool IsEffectAni() const { return MemEndAni; }  // both sides have slid in
    void StartEndAni() { MemEndLoad = true; }
    bool IsEndEffectAni() const { return MemEndEffect; }  // both sides have slid out

protected:
    struct Side : Piece {
        Side(Ref<Object> object) { put(std::move(object)); }
        Ref<Picture> face = at("Face"), tier = at("Plate/Tier");
        Ref<Label> name = at("Plate/Name"), standing = at("Plate/Standing");

        void set(std::uint32_t leaderCode, int level, const std::string& nickname, int tierIcon);
    };
    virtual void fill() = 0;
    static std::uint32_t ownLeader();  // soldier code of the player's leader; 0: none

    Side MemTop = at("cfx-ui-battle/vsoutline/faceback/top");  // the player's side
    Side MemBottom = at("cfx-ui-battle/vsoutline/faceback/bottom");

private:
    void Open() final;
    void Update() final;

    Ref<Animator> MemAni = at("cfx-ui-battle/vsoutline");
    bool MemEndAni = false, MemEndLoad = false, MemEndEffect = false;
};
