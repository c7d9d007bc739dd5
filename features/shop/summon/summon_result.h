#pragma once
#include "engine/animator.h"
#include "protocol/records.h"
#include "ui/window.h"

// Base of the windows that show what was summoned. They add it to the player's soldiers or items when they open, but
// become visible only after the movie. Their layouts begin with "include summon_stage" and end with "include
// summon_front".
class SummonResult : public INGUIWin {
protected:
    Ref<Animator> MemAni = at("");
    Ref<Object> MemBackground = at("Texture_BG");
    Ref<Object> MemInfo = at("Label_Info");  // hint that a tap closes the window

    virtual void updateVisible() {}  // called in every frame in which the window is visible

    void playMovie(const std::string& name);
    void closeWindow();
    static void addToInventory(const SSoldierData& soldier);
    static void addToInventory(const SItemData& item);
    static void noteNewSoldiers();  // does nothing outside of the lobby
    static bool ended(const Animator& animator) { return animator.progress() >= 1; }

    void Close() override;  // resumes the scene's music

private:
    void Appear(bool on) final;
    void Update() final;

    Ref<Object> flash_ = at("Flash");
};
