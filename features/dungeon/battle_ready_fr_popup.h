#pragma once
#include "features/formation/auto_fomation_mgr.h"
#include "ui/images_icon.h"
#include "ui/rows.h"

// Layout "include friend_popup": lets the player borrow a friend's leader for the next battle.
class CGUIBattleReadyFrPopup : public Piece {
public:
    CGUIBattleReadyFrPopup(Ref<Object> object) { put(std::move(object)); }

    // `chosen` is called when the player has picked another friend, or none; `move` when they want to place the
    // borrowed soldier elsewhere.
    void Init(std::function<void()> chosen, std::function<void()> move);
    void OpenPopup();
    void ClosePopup() { show(false); }

private:
    struct CGUIBattlereadyFrBar : Row {
        void SetData(const CBattleFriendData& data);

        Ref<Picture> MemIcon = at("Soldier_Icon");
        Ref<Label> MemIconLevel = at("Soldier_Icon/Level_Text");
        Ref<Label> MemUserNameText = at("UserName_Text");
        Ref<Label> MemSoldierNameText = at("SoldierName_Text"), MemSoldierTypeText = at("SoldierJob_Text");
        Ref<UIImagesIcon> MemBtn = at("Soldier_Icon/Btn");
        Ref<Label> MemBtnText = at("Soldier_Icon/Btn/Label");
    };
    void SelectFr(const CBattleFriendData& data, bool select);

    std::vector<CBattleFriendData> MemScrollList;
    std::function<void()> chosen_;
    Ref<Object> MemCloseBtn = at("Body/Btn_Close"), MemBtn = at("Body/Button");
    Ref<Label> MemFrCntText = at("Body/FriendCount_Text");
    Rows<CGUIBattlereadyFrBar> MemScroll = at("Body/FriendList/ScrollView");
};
