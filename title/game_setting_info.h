#pragma once
#include "engine/widgets.h"

// The account page of the settings window.
class CGUIGameSetting_Info : public Piece {
public:
    CGUIGameSetting_Info(Ref<Object> page) { put(std::move(page)); }

    void Init();
    void UIRenew();
    void UpdateAccessType();  // shows how the account logs in; a guest sees the button to link it

    static void askToLogOut();
    static void Logout();  // also removes the account from this device

    // Not called by the game:
    static void askToDeleteAccount();

private:
    Pieces<Ref<Label>, 4> MemContentText{at("Grid/0{}_Bar/Content_Text"), 1};
    Ref<Picture> MemLoginType = at("Grid/02_Bar/LoginType");
    Ref<Object> MemLinkBtn = at("Botton/Button_05");
    Ref<Object> MemGuestHint = at("Hint");
};
