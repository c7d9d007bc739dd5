#pragma once
#include "battle/hud/battle_hud.h"
#include "engine/log.h"
#include "engine/singleton.h"

// The HUD of dungeons, the arena, the crusade and guild battles.
class CGUIBattleControl : public CSingleton<CGUIBattleControl>, public IBattleHud {
public:
    void Start() override { notBuiltYet("the battle's HUD"); }
    void CreateBattleStopBtn(OnClick) override {}
    void Update() override {}
    void Release() override {}
    void SetSkillData(std::int64_t) override {}
    void OpenGuideAttack(bool) override {}
    void GoBattleFriend() override {}
    bool IsTalk() const override { return true; }
    void veil(bool) override {}
    void hide() override {}
    void hideBars() override {}

    bool DunTalk(int /*wave*/, bool /*isBattleEnd*/) { return false; }  // true: a quest's talk has begun

    // A coin flies from its place on the field to its counter, and is counted.
    void SetMoney(vec3 /*from*/, int /*amount*/) {}
    void SetEventCoin(vec3 /*from*/, int /*amount*/) {}
    void AddEventNum() {}
};
