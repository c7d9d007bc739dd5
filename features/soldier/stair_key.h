#pragma once

// A window that shows the results of upgrades on a stair. The stair's layout names the window,
// "+CStairKey=CGUISoldierUpgrade". The stair's clip calls StartSucEfc when the result is revealed, and that calls
// StartSucEffect.
class StairOwner {
public:
    virtual void StartSucEffect() = 0;

protected:
    ~StairOwner() = default;
};
