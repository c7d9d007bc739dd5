#pragma once

// Implemented by windows that show the level and bonuses of a formation board. TapUpdate is called while the window is
// open and a board has gained a level.
class BoardDisplay {
public:
    virtual ~BoardDisplay() = default;
    virtual void TapUpdate() = 0;
};
