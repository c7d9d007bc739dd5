#pragma once
#include "features/lobby/main_buff.h"
#include "features/lobby/player_info.h"

// What stands over the guild's town: who the player is, what they own, and the ways to mail, chat, attendance, the
// guild, its battles and the lobby.
class CNGUITownStatus : public Piece {
public:
    void Init(Object* obj_);
    void StatusUpdate();  // every frame
    void Update();        // every frame: the way to the guild's battles

    void ToolTipClouse() { MemBuff.closeAll(); }
    static bool QuestNaviChack();  // the player needs no hint of the way to a quest, or could not follow it now

private:
    static void LobbyEnterDelegate();

    CMainBuff MemBuff;
    PlayerInfo MemPlayerInfo{at("Anchor-TopLeft/PlayerInfo")};
    Ref<Label> MemGold = at("Anchor-Top/StatusWin/Gold/Text"), MemCash = at("Anchor-Top/StatusWin/Cash/Text");
    Ref<Label> MemHonor = at("Anchor-Top/StatusWin/Honor/Text"), MemGallon = at("Anchor-Top/StatusWin/Gallon/Text");
    Ref<Object> MemMailNew = at("Anchor-TopRight/MailBox/New");
    Ref<Object> MemBattleBtn = at("Anchor-BottomLeft/Btn_BattleEnter");
    Ref<Label> MemBattleTime = at("Anchor-BottomLeft/Btn_BattleEnter/TimeValue");
    Ref<Object> MemBattleEffect = at("Anchor-BottomLeft/Btn_BattleEnter/jfx-ui@battlefieldgogo");
};
