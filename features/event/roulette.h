#pragma once
#include "engine/animator.h"
#include "ui/window.h"

// The wheel of fortune. The server draws the prize, and the wheel slows down so that it stops there.
class CGUIEventUI_Roulette : public INGUIWin {
public:
    static constexpr auto className = "CGUIEventUI_Roulette";

    void SelectPosition(int slot);  // starts the spin that ends at this slot, from 0

private:
    Ref<Object> MemRouletteFan = at("Body/Roulette/Reward");
    Ref<Object> MemRouletteArrow = at("Body/Roulette/Arrow");
    Ref<Object> MemIdleEfc = at("Body/Roulette/Reward/jfx-roulette@outside_jewel");
    Ref<Object> MemSpinEfc = at("Body/Roulette/Img_Deco/jfx-roulette@rolling_start");
    Ref<Animator> MemSpinEfcAni = at("Body/Roulette/Img_Deco/jfx-roulette@rolling_start/roulette_rolling");
    Ref<Object> MemSpinLock = at("spinLock");
    Ref<Picture> MemSpinButton = at("Body/Roulette_Btn/Button");
    Ref<Label> MemPoints = at("Body/Roulette_Btn/Label_RoulettePoint/Label");
    Ref<Label> MemSpinsLeft = at("Body/Roulette_Btn/Label_RouletteNumber/Label");

    float MemMaxSpeed = 0;  // the wheel turns while this is above 0
    float MemRotZ = 0;      // the wheel's angle in degrees, which decreases
    float MemRand = 0;      // angle in sectors at which the wheel would have full speed; it stops 1.8 turns later
    int MemRewardIdx = 0;
    enum class Prize { none, asked, shown } MemPopupOpen = Prize::none;

    void Init() override;
    void Open() override;
    void Update() override;
    void Close() override;

    void showCounters();
    void showSpin(bool on);
    void resetAngles();
    void turn();
    void EndRoulette();
    static void BtnDelegate();
};
