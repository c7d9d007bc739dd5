#pragma once
#include <optional>

#include "engine/tween.h"
#include "ui/images_icon.h"
#include "ui/tool_tip.h"
#include "ui/window.h"

class CBattleChr;

// What the acting soldier can be told to do: a tap commands, a hold explains. In automatic play it offers the modes of
// that instead. A HUD sets MemWin from "battle_bottomright" and drives it; the window manager doesn't know it.
class CGUIBattleBottomRight : public INGUIWin {
public:
    void Init() override;
    void Update() override;
    void Destroy() override { CloseExplain(); }

    void SetSkillData(std::int64_t key);  // whose command is awaited; a key that nobody has empties it
    void OpenGuideAttack(bool on) { OverTimeAtk->show(on && !MemToolTip); }
    void SpeedExplain();  // why these can't be switched yet
    void AutoExplain();
    void CloseExplain();

    // The player's taps. A slot is 0 or 1.
    Click NormalAtkDelegate();
    Click SkillDelegate(int slot);
    Click TurnOverDelegate();
    void AutoModeDelegate();
    void FriendDelegate();
    bool useful(int slot) const;  // the skill can be commanded now, and would do something
    void offerFriend();           // a lesson shows how to call whoever came along
    Ref<Object> MemFriendBtn = at("TopBar/Grid/Friend");

private:
    struct Command : Piece {
        Ref<Motion> fade = at("");
        Ref<Picture> Icon = at("Icon0");
        Ref<Label> name = at("name");
        Ref<Object> Impossible = at("impossible");
        Ref<Picture> why = at("impossible/why");
        Ref<Label> Count = at("impossible/count");
        void bar(std::string_view reason, float turns = 0);  // neither: it can be given
    };
    struct AutoMode : Piece {
        Ref<Motion> ToolTipAni = at("ani");
        Ref<Label> explanation = at("ani/Explain");
        Ref<Object> ModeEfc;
    };

    void fill(const CBattleChr& soldier);
    void empty();
    CBattleChr* commandable() const;
    bool ready(int slot) const;
    bool CheckReserveSkill(int slot);
    void reserve(int action);

    void explainOnHold(Object& button, int slot, std::function<std::string()> text);
    void explain(std::string_view text);
    void preview();

    void showModes(bool on);
    void showMode(float delay);
    void foldMode();
    void chooseGroup();

    Ref<Object> MemTopBar = at("TopBar");
    Ref<Object> SkillObj = at("TopBar/Grid/Char");
    Ref<Object> AutoObj = at("TopBar/Grid/Auto");
    Ref<Object> OverTimeAtk = at("sfx-ui@lookatme");
    Command NormalAtk, TurnOver;
    Pieces<Command, 2> SkillBtns = at("TopBar/Grid/Char/skill{}");
    Pieces<Ref<Object>, 3> ClickEfc = at("TopBar/Grid/Char/Hui-skill-touch0{}");  // the attack's, then the skills'
    Ref<UIImagesIcon> Mode = at("TopBar/Grid/Auto/Mode");
    Ref<Picture> MemFriendIcon = at("TopBar/Grid/Friend/Icon0");
    std::array<AutoMode, 3> modes;
    float modeShown = 0;  // for so many seconds its text has been there

    std::int64_t commanded = 0;
    std::optional<CGUIToolTip_New> MemToolTip;
    float MemToolTipTime = 0;
    int MemSkillIdx = -1;                          // of the skill that was pressed last
    Ref<Object> MemAttackEffect, MemTargetEffect;  // the marks that make way for a skill's targets
    bool previewing = false;
};
