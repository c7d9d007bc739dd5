#pragma once
#include "engine/animator.h"
#include "ui/window.h"

// The two sides face each other while their battle loads: they come in, wait for the loading, and go. A mode says who
// they are.
class CVersusIntro : public INGUIWin {
public:
    bool IsEffectAni() const { return MemEndAni; }  // they have come in
    void StartEndAni() { MemEndLoad = true; }
    bool IsEndEffectAni() const { return MemEndEffect; }  // they have gone

protected:
    struct Side : Piece {
        Side(Ref<Object> object) { put(std::move(object)); }
        Ref<Picture> face = at("Face"), tier = at("Plate/Tier");
        Ref<Label> name = at("Plate/Name"), standing = at("Plate/Standing");

        void set(std::uint32_t leaderCode, int level, const std::string& nickname, int tierIcon);
    };
    virtual void fill() = 0;
    static std::uint32_t ownLeader();  // its code; 0: nobody leads

    Side MemTop = at("cfx-ui-battle/vsoutline/faceback/top");  // the player
    Side MemBottom = at("cfx-ui-battle/vsoutline/faceback/bottom");

private:
    void Open() final;
    void Update() final;

    Ref<Animator> MemAni = at("cfx-ui-battle/vsoutline");
    bool MemEndAni = false, MemEndLoad = false, MemEndEffect = false;
};
