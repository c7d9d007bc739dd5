#pragma once

// A window that shows its results on a stair. The stair's layout names it, "+CStairKey=CGUISoldierUpgrade", and the
// stair's clip calls StartSucEfc at the great moment.
class StairOwner {
public:
    virtual void StartSucEffect() = 0;

protected:
    ~StairOwner() = default;
};
