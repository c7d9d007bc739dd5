#pragma once
#include "ui/web_window.h"

// Offers the market's login page to a player who has no account there.
class CGUIBazzoPopup : public WebWindow {
public:
    void SetData(OnClick ok, OnClick cancel);

private:
    void Init() override { closeOn(at("Body/Cancel")); }
    void Open() override;
};

// Asks before an item leaves the game, and shows the points that it brings.
class CGUIBazzoDepositPopup : public WebWindow {
public:
    void SetData(int points, OnClick ok);

private:
    Ref<Label> Label_VP = at("Body/VP/Label_VP");

    void Init() override;
    void Open() override;
};
