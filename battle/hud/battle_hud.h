#pragma once
#include "engine/object.h"

// The interface of the buttons and bars around a battle.
class IBattleHud {
public:
    virtual ~IBattleHud() = default;
    virtual void Start() = 0;
    virtual void CreateBattleStopBtn(OnClick click) = 0;  // creates a hidden button, which nothing shows
    virtual void Update() = 0;
    virtual void Release() = 0;

    virtual void SetSkillData(std::int64_t key) = 0;  // key of the soldier that awaits a command; 0: none
    virtual void OpenGuideAttack(bool on) = 0;        // shows or hides a hint that says where to tap
    virtual void GoBattleFriend() = 0;                // the friend has been called, so its button disappears
    virtual bool IsTalk() const = 0;                  // true while nobody talks

    virtual void hideAll(bool on) = 0;  // hides everything during a close-up or a boss's entrance
    virtual void hide() = 0;            // the battle is decided: hides the corners and the skill panel
    virtual void hideBars() = 0;        // the result has been sent: hides the turn bar and the top bar
};

// The rule of the current stage, which players have read before the battle. Empty: it has none.
std::string stageRule();

// Closes windows that the player may have opened over the battle, so that its end can be seen.
void uncoverBattle();
