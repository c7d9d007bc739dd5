#pragma once
#include "engine/widgets.h"

// The account's page of the settings window.
class CGUIGameSetting_Info : public Piece {
public:
    CGUIGameSetting_Info(Ref<Object> page) { put(std::move(page)); }

    void Init();
    void UIRenew();
    void UpdateAccessType();  // how the account logs in, or the offer to link it

    static void askToLogOut();
    static void askToLeave();  // the game, for good
    static void Logout();      // the device forgets the account

private:
    Pieces<Ref<Label>, 4> MemContentText{at("Grid/0{}_Bar/Content_Text"), 1};
    Ref<Picture> MemLoginType = at("Grid/02_Bar/LoginType");
    Ref<Object> MemLinkBtn = at("Botton/Button_05");
    Ref<Object> MemGuestHint = at("Hint");
};
