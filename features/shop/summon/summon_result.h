#pragma once
#include "engine/animator.h"
#include "protocol/records.h"
#include "ui/window.h"

// What the windows share that present a summon. They take the goods in when they open, and show themselves once the
// movie is over. Their layouts begin with "include summon_stage" and end with "include summon_front".
class SummonResult : public INGUIWin {
protected:
    Ref<Animator> MemAni = at("");
    Ref<Object> MemBackground = at("Texture_BG");
    Ref<Object> MemInfo = at("Label_Info");  // says that a tap closes the window

    virtual void present() {}  // every frame in which it is seen

    void playMovie(const std::string& name);
    void leave();  // back to the shop
    static void take(const SSoldierData& soldier);
    static void take(const SItemData& item);
    static void markInventory();  // in the lobby
    static bool ended(const Animator& animator) { return animator.progress() >= 1; }

    void Close() override;  // the scene's own music goes on

private:
    void Appear(bool on) final;
    void Update() final;

    Ref<Object> flash_ = at("Flash");
};
