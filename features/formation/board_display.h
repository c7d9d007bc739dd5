#pragma once

// A window that shows a formation board's level and bonuses. While it is open, it hears of a board that has risen.
class BoardDisplay {
public:
    virtual ~BoardDisplay() = default;
    virtual void TapUpdate() = 0;
};
