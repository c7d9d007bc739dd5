#pragma once
#include "battle/battle_reward.h"
#include "battle/result/way_out.h"
#include "engine/widgets.h"

// The ways on after a victory. Which of them are offered depends on the kind of battle, and on its reward.
class ResultButtons : public Piece {
public:
    ResultButtons(Ref<Object> object) { put(std::move(object)); }
    void Init();
    void ButtonHide(const Common::sBattleReward& reward);  // all but those that fit

    void CloseDelegate(Object& sender);  // as the button of its name does

    static void leave(Common::eReturnLobby target);  // to where the reward is of use
    static void GotoItemUpDelegate() { leave(Common::eReturnLobby::GoItemUpgrade); }

private:
    enum Button { retry = 1, next = 2, map = 4, inventory = 8, soldierUp = 16 };
    void offer(int buttons);  // besides the lobby
    void ButtonSettingEventDungeon(const Common::sBattleReward& reward);

    Ref<Grid> MemBtnGrid = at("Grid");
    Ref<Object> MemBtn_GoSoldierUp = at("Grid/0Btn_SoldierUp");
    Ref<Object> MemBtn_GoInven = at("Grid/1Btn_Inven"), MemInvenNew = at("Grid/1Btn_Inven/New");
    Ref<Object> MemBtn_ToLobby = at("Grid/2Btn_Map"), MemBtn_ToTown = at("Grid/3Btn_Lobby");
    Ref<Object> MemBtn_ReStart = at("Grid/4Btn_Re"), MemBtn_Next = at("Grid/5Btn_Next");
    Ref<Label> MemMoveMapBtntext = at("Grid/2Btn_Map/Label");
    Ref<Label> MemGoSoldierUpTxt = at("Grid/0Btn_SoldierUp/ex1");
    bool itemWon = false;  // the inventory opens on the items
};
