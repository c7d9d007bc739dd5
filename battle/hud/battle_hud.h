#pragma once
#include "engine/object.h"

// What a battle needs of the buttons and bars around it.
class IBattleHud {
public:
    virtual ~IBattleHud() = default;
    virtual void Start() = 0;
    virtual void CreateBattleStopBtn(OnClick click) = 0;  // hidden
    virtual void Update() = 0;
    virtual void Release() = 0;

    virtual void SetSkillData(std::int64_t key) = 0;  // whose command is awaited; 0: nobody's
    virtual void OpenGuideAttack(bool on) = 0;
    virtual void GoBattleFriend() = 0;  // the friend's strike is used up
    virtual bool IsTalk() const = 0;    // true: nobody talks

    virtual void veil(bool on) = 0;  // all of it, for a cut-in or a boss's entrance
    virtual void hide() = 0;         // the corners and the skill panel: the battle is decided
    virtual void hideBars() = 0;     // the turn bar and the top bar: it is reported
};

// Closes what the player may have opened over a battle: its end shows.
void uncoverBattle();
