#pragma once
#include "battle/hud/battle_hud.h"
#include "engine/singleton.h"

class CGUIBattleBottomRight;

// The HUD of all battles: corners, bars, coin counters and the skill panel.
class CGUIBattleControl : public CSingleton<CGUIBattleControl>, public IBattleHud {
public:
    CGUIBattleControl();
    ~CGUIBattleControl() override;

    void Start() override;
    void CreateBattleStopBtn(OnClick click) override;
    void Update() override;
    void Release() override;
    void SetSkillData(std::int64_t key) override;
    void OpenGuideAttack(bool on) override;
    void GoBattleFriend() override;
    bool IsTalk() const override;
    void hideAll(bool on) override {
        allHidden = on;
        updateVisibility();
    }
    void hide() override {
        decided = true;
        updateVisibility();
    }
    void hideBars() override {
        reported = true;
        updateVisibility();
    }

    // A coin flies from this place on the field to its counter, which then adds the amount.
    void SetMoney(vec3 from, int amount);
    void SetEventCoin(vec3 from, int amount);
    void AddEventNum();  // adds 1 to the event coins at once

    std::unique_ptr<CGUIBattleBottomRight> MemBattleBtmRit;  // exists from Start to Release
    Ref<Object> MemAttackStopBtn;
    Object& topLeft() const;  // the corner with the stage's name

private:
    struct Corners;
    void bindButtons();
    void updateVisibility();

    std::unique_ptr<Corners> corners;  // exist from Start to Release
    bool allHidden = false, decided = false, reported = false;
};
