#pragma once
#include "battle/hud/battle_hud.h"
#include "engine/singleton.h"

class CGUIBattleBottomRight;

// The HUD of dungeons, the arena, the crusade and guild battles.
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
    void veil(bool on) override {
        veiled = on;
        reveal();
    }
    void hide() override {
        decided = true;
        reveal();
    }
    void hideBars() override {
        reported = true;
        reveal();
    }

    // A coin flies from its place on the field to its counter, and is counted.
    void SetMoney(vec3 from, int amount);
    void SetEventCoin(vec3 from, int amount);
    void AddEventNum();

    std::unique_ptr<CGUIBattleBottomRight> MemBattleBtmRit;  // from Start to Release
    Ref<Object> MemAttackStopBtn;
    Object& topLeft() const;  // the corner that tells where the battle is fought

private:
    struct Corners;
    void bindButtons();
    void reveal();

    std::unique_ptr<Corners> corners;  // from Start to Release
    bool veiled = false, decided = false, reported = false;
};
