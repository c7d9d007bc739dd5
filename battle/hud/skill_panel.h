#pragma once
#include <optional>

#include "engine/tween.h"
#include "ui/images_icon.h"
#include "ui/tool_tip.h"
#include "ui/window.h"

class CBattleChr;

// The commands for the acting soldier: a tap gives one, a hold explains it. In automatic play, the panel offers the
// modes of automatic play instead. The HUD sets MemWin from "battle_bottomright", and calls Init, Update and Destroy;
// the window manager doesn't know this window.
class CGUIBattleBottomRight : public INGUIWin {
public:
    void Init() override;
    void Update() override;
    void Destroy() override { CloseExplain(); }

    void SetSkillData(std::int64_t key);  // key of the soldier that awaits a command; an unknown key empties the panel
    void OpenGuideAttack(bool on) { OverTimeAtk->show(on && !MemToolTip); }  // shown while the player hesitates
    void CloseExplain();

    // Called when the player taps a button. `slot` is the skill: 0 or 1.
    Click NormalAtkDelegate();
    Click SkillDelegate(int slot);
    Click TurnOverDelegate();
    void AutoModeDelegate();
    void FriendDelegate();
    bool isUseful(int slot) const;  // the skill can be used now, and would have an effect
    void showFriendButton();        // called by a lesson, to show the button that calls the friend
    Ref<Object> MemFriendBtn = at("TopBar/Grid/Friend");

    // Not called by the game:
    void SpeedExplain();  // says that fast play opens later
    void AutoExplain();   // says that automatic play opens later

private:
    struct Command : Piece {
        Ref<Motion> fade = at("");
        Ref<Picture> Icon = at("Icon0");
        Ref<Label> name = at("name");
        Ref<Object> Impossible = at("impossible");
        Ref<Picture> reasonIcon = at("impossible/why");
        Ref<Label> Count = at("impossible/count");
        // Covers the command with the reason or the cooldown that blocks it. Without either, uncovers it.
        void cover(std::string_view reason, float turns = 0);
    };
    struct AutoMode : Piece {
        Ref<Motion> ToolTipAni = at("ani");
        Ref<Label> explanation = at("ani/Explain");
        Ref<Object> ModeEfc;
    };

    void fill(const CBattleChr& soldier);
    void clear();
    CBattleChr* commandedSoldier() const;
    bool isReady(int slot) const;
    bool CheckReserveSkill(int slot);
    void reserve(int action);

    void explainOnHold(Object& button, int slot, std::function<std::string()> text);
    void explain(std::string_view text);
    void preview();

    void showModes(bool on);
    void showMode(float delay);
    void hideModeText();
    void chooseGroup();

    Ref<Object> MemTopBar = at("TopBar");
    Ref<Object> SkillObj = at("TopBar/Grid/Char");
    Ref<Object> AutoObj = at("TopBar/Grid/Auto");
    Ref<Object> OverTimeAtk = at("sfx-ui@lookatme");
    Command NormalAtk, TurnOver;
    Pieces<Command, 2> SkillBtns = at("TopBar/Grid/Char/skill{}");
    Pieces<Ref<Object>, 3> ClickEfc = at("TopBar/Grid/Char/Hui-skill-touch0{}");  // ripples: attack, skill 1, skill 2
    Ref<UIImagesIcon> Mode = at("TopBar/Grid/Auto/Mode");
    Ref<Picture> MemFriendIcon = at("TopBar/Grid/Friend/Icon0");
    std::array<AutoMode, 3> modes;
    float modeShown = 0;  // seconds for which the mode's text has been visible

    std::int64_t commandedKey = 0;
    std::optional<CGUIToolTip_New> MemToolTip;
    float MemToolTipTime = 0;
    int MemSkillIdx = -1;                          // slot of the skill that was pressed last; -1: none
    Ref<Object> MemAttackEffect, MemTargetEffect;  // markers that are hidden while a skill's targets are shown
    bool previewing = false;
};
