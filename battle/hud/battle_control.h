#pragma once
#include "battle/hud/battle_hud.h"
#include "battle/hud/dungeon_talks.h"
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
    bool IsTalk() const override { return !DungeonTalks::running(); }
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

    // True: a quest's talk has begun.
    bool DunTalk(int wave, bool isBattleEnd) { return DungeonTalks::tell(DungeonTalks::ofQuest(wave, isBattleEnd)); }
    void StartTalk(Common::eDnuTalkType type) { DungeonTalks::tell(DungeonTalks::ofStage(type)); }

    // A coin flies from its place on the field to its counter, and is counted.
    void SetMoney(vec3 from, int amount);
    void SetEventCoin(vec3 from, int amount);
    void AddEventNum();

    // For the lessons
    void TopOptionBtnAtive(bool on);  // shows the button of automatic play
    void TopSpeedBtnAtive(bool on);
    void Tutorial_2ToFastBtn();  // a lesson's copy of the former was tapped
    Ref<Object> MemSkipBtn;      // of the first battle; hidden

    std::unique_ptr<CGUIBattleBottomRight> MemBattleBtmRit;  // from Start to Release
    Ref<Object> MemAttackStopBtn;

private:
    struct Corners;
    void bindButtons();
    void offerSkip();
    void SkipOK();
    void reveal();

    std::unique_ptr<Corners> corners;  // from Start to Release
    bool veiled = false, decided = false, reported = false;
};
