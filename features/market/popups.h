#pragma once
#include "ui/web_window.h"

// The player has no account at the market yet, and may open its login page.
class CGUIBazzoPopup : public WebWindow {
public:
    void SetData(OnClick ok, OnClick cancel);

private:
    void Init() override { closeOn(at("Body/Cancel")); }
    void Open() override;
};

// Asks before an item leaves the game, and tells the points that it brings.
class CGUIBazzoDepositPopup : public WebWindow {
public:
    void SetData(int points, OnClick ok);

private:
    Ref<Label> Label_VP = at("Body/VP/Label_VP");

    void Init() override;
    void Open() override;
};
