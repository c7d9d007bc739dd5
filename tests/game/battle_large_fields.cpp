// The battle on the field of a raid, run by the least of frames.
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/hud/raid_control.h"
#include "tests/game/battle.h"

namespace {
using Common::Ally;
using Common::eMapType;
using Common::Enemy;

CCharMngr& factory() { return CCharMngr::GetInst(); }

struct BareHud : IBattleHud {
    bool veiled = false;
    void Start() override {}
    void CreateBattleStopBtn(OnClick) override {}
    void Update() override {}
    void Release() override {}
    void SetSkillData(std::int64_t) override {}
    void OpenGuideAttack(bool) override {}
    void GoBattleFriend() override {}
    bool IsTalk() const override { return true; }
    void veil(bool on) override { veiled = on; }
    void hide() override {}
    void hideBars() override {}
};

struct BareFrame : IFrameBattle {
    static inline std::function<void()> muster;
    BareHud bare;

    Mode choose() override { return {.type = eMapType::Raid, .hud = &bare, .turnBar = false, .commanded = false}; }
    void setUp() override { muster(); }
    Routine win() override { co_return; }
    Routine lose() override { co_return; }
};

class LargeField : public Battle {
protected:
    LargeField() {
        World::scenes({"intro", "path", "title", "lobby", "load", "battle", "town", "warfare", "arena", "raid"});
    }
    void begin(std::function<void()> muster) {
        leaveBattle();
        Random::seed(1);
        BareFrame::muster = std::move(muster);
        frames().ChangeSceneClass<BareFrame>(Common::eSceneID::Frame_Raid, false, Common::eSceneEffectType::NotFade, 0,
                                             0);
        ASSERT_TRUE(within(20, [] { return IFrameBattle::now() && !frames().ChangingScene(); }));
    }
    static CBattleChr& soldier(std::uint32_t code, Common::eTeamType team, int place, int level = 20) {
        return *factory().Create(
            {.code = code, .key = code + team * 10000, .team = team, .place = place, .level = level});
    }
    static CBattleChr& chr(std::int64_t key) { return CBattleChr::of(*battle().find(key)); }
    static bool veiled() { return static_cast<BareFrame&>(fight()).bare.veiled; }
};
}

TEST_F(LargeField, ARaidIsWonWhenItsBossHasReeledFromTheLastBlow) {
    begin([] {
        soldier(1056, Ally, 1, 60);
        soldier(1016, Ally, 4, 60);
        soldier(1046, Ally, 8, 60);
        soldier(1000001, Enemy, 4, 1);
    });
    auto& boss = chr(1010001);
    ASSERT_TRUE(within(60, [] { return battle().MemRaidGauge > 0 && battle().IsEndAtkAni(); }));
    boss.MemChrStatus.MemHp = 1;
    ASSERT_TRUE(within(60, [&] { return boss.fallen(); }));
    EXPECT_TRUE(boss.MemAnimator->clip() == "Damage" && !fight().IsEndGame());
    battle().resume();
    ASSERT_TRUE(within(5, [] { return fight().IsEndGame(); }));
    EXPECT_TRUE(fight().outcome == IFrameBattle::Outcome::won && battle().MemRaidCumulateHP > 0);
}

TEST_F(LargeField, EveryActionHidesTheHudAndACutInTheLairToo) {
    begin([] {
        soldier(1014, Ally, 4);
        soldier(1054, Enemy, 4);
    });
    auto& lair = World::create("lair");
    CGUIRaidControl::GetInst().MemMapObj = &lair;
    auto& archer = chr(1014);
    for (const bool filmed : {true, false}) {
        archer.skillSlot = filmed ? 0 : -1;
        director().BattleCameraEffect(archer, true, filmed, filmed);
        EXPECT_TRUE(veiled() && lair.shown() != filmed && director().MemCamChr->shown() != filmed);
        director().BattleCameraEffect(archer, false, true, true);
        EXPECT_TRUE(!veiled() && lair.shown() && director().MemCamChr->shown());
    }
}
