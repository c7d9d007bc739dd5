#pragma once

// Implemented by windows that show the results of upgrades in an UpgradeScene. The scene's layout names
// the window, "+CStairKey=CGUISoldierUpgrade". When the result is revealed, the scene's clip calls StartSucEfc of
// CStairKey, which calls StartSucEffect of the window.
class StairOwner {
public:
    virtual void StartSucEffect() = 0;

protected:
    ~StairOwner() = default;
};
