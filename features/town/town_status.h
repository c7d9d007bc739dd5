#pragma once
#include "features/lobby/main_buff.h"
#include "features/lobby/player_info.h"

// The bars over the guild's town, with the player's name and currencies, and buttons for mail, chat, attendance, the
// guild, its battles and the lobby.
class CNGUITownStatus : public Piece {
public:
    void Init(Object* obj_);
    void StatusUpdate();  // every frame
    void Update();        // every frame: updates the button for the guild battle

    // Not called by the game:
    void ToolTipClouse() { MemBuff.closeAll(); }
    // Returns true if the town should show no hint to a quest: the player has a high level, or something else is open.
    static bool QuestNaviChack();

private:
    static void LobbyEnterDelegate();  // opens the guild battle

    CMainBuff MemBuff;
    PlayerInfo MemPlayerInfo{at("Anchor-TopLeft/PlayerInfo")};
    Ref<Label> MemGold = at("Anchor-Top/StatusWin/Gold/Text"), MemCash = at("Anchor-Top/StatusWin/Cash/Text");
    Ref<Label> MemHonor = at("Anchor-Top/StatusWin/Honor/Text"), MemGallon = at("Anchor-Top/StatusWin/Gallon/Text");
    Ref<Object> MemMailNew = at("Anchor-TopRight/MailBox/New");
    Ref<Object> MemBattleBtn = at("Anchor-BottomLeft/Btn_BattleEnter");
    Ref<Label> MemBattleTime = at("Anchor-BottomLeft/Btn_BattleEnter/TimeValue");
    Ref<Object> MemBattleEffect = at("Anchor-BottomLeft/Btn_BattleEnter/jfx-ui@battlefieldgogo");
};
