#pragma once
#include "battle/battle_reward.h"
#include "battle/result/battle_exit.h"
#include "engine/widgets.h"

// The buttons on the result screen that lead to the next screen after a victory. The kind of battle and its reward
// decide which are shown.
class ResultButtons : public Piece {
public:
    ResultButtons(Ref<Object> object) { put(std::move(object)); }
    void Init();
    void ButtonHide(const Common::sBattleReward& reward);  // shows only the buttons that fit this battle and its reward

    static void leave(Common::eReturnLobby target);  // leaves the battle; the lobby opens this screen

    // Not called by the game:
    void CloseDelegate(Object& sender);  // does what the button with the sender's name does
    static void GotoItemUpDelegate() { leave(Common::eReturnLobby::GoItemUpgrade); }

private:
    enum Button { retry = 1, next = 2, map = 4, inventory = 8, soldierUp = 16 };
    void showOnly(int buttons);  // shows these buttons, and always the one to the lobby
    void ButtonSettingEventDungeon(const Common::sBattleReward& reward);

    Ref<Grid> MemBtnGrid = at("Grid");
    Ref<Object> MemBtn_GoSoldierUp = at("Grid/0Btn_SoldierUp");
    Ref<Object> MemBtn_GoInven = at("Grid/1Btn_Inven"), MemInvenNew = at("Grid/1Btn_Inven/New");
    Ref<Object> MemBtn_ToLobby = at("Grid/2Btn_Map"), MemBtn_ToTown = at("Grid/3Btn_Lobby");
    Ref<Object> MemBtn_ReStart = at("Grid/4Btn_Re"), MemBtn_Next = at("Grid/5Btn_Next");
    Ref<Label> MemMoveMapBtntext = at("Grid/2Btn_Map/Label");
    Ref<Label> MemGoSoldierUpTxt = at("Grid/0Btn_SoldierUp/ex1");
    bool itemWon = false;  // the inventory button leads to the items
};
