// The battle on the field of a siege, run by the least of frames.
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/warfare_control.h"
#include "engine/assets.h"
#include "engine/screen.h"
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

// Each turn begins with a volley of either side.
struct BareFrame : IFrameBattle {
    static inline eMapType type;
    static inline Common::eTeamType besiegers = Ally;
    static inline std::function<void()> muster;
    BareHud bare;
    static inline IBattleHud* hud = nullptr;  // in place of that
    int firing = Ally;
    bool aimed = false;

    Mode choose() override {
        if (type == eMapType::Warfare) {
            const std::string week = besiegers ? "DEF" : "ATK";
            const auto& field = *Assets::builtin<Object>("warfare/" + week + "/FormationSetting_1");
            auto& made = field.copy(World::root());
            made.name("FormationSetting_1(Clone)");
            made.turn(field.turn());
            made.scale(field.scale());
        }
        return {.type = type, .hud = hud ? hud : &bare, .turnBar = false, .commanded = false, .besiegers = besiegers};
    }
    void setUp() override { muster(); }
    void turnBegins() override { firing = Ally; }
    bool beforeActions() override {
        if (!battle().siege() || firing > Enemy) return true;
        const auto side = static_cast<Common::eTeamType>(firing);
        if (!std::exchange(aimed, true)) battle().StartWeapon(side);
        if (battle().AttackWeapon(side) && !battle().IsAction_Warfare()) {
            ++firing;
            aimed = false;
        }
        return false;
    }
    Routine win() override { co_return; }
    Routine lose() override { co_return; }
};

class LargeField : public Battle {
protected:
    LargeField() {
        World::scenes({"intro", "path", "title", "lobby", "load", "battle", "town", "warfare", "arena", "raid"});
    }
    ~LargeField() override { BareFrame::besiegers = Ally; }

    void begin(eMapType type, std::function<void()> muster) {
        leaveBattle();
        Random::seed(1);
        BareFrame::type = type;
        BareFrame::muster = std::move(muster);
        frames().ChangeSceneClass<BareFrame>(Common::eSceneID::Frame_Warfare, false, Common::eSceneEffectType::NotFade,
                                             0, 0);
        ASSERT_TRUE(within(20, [] { return IFrameBattle::now() && !frames().ChangingScene(); }));
    }
    static CBattleChr& soldier(std::uint32_t code, Common::eTeamType team, int place, int level = 20) {
        return *factory().Create(
            {.code = code, .key = code + team * 10000, .team = team, .place = place, .level = level});
    }
    static void weapon(std::uint32_t code, int slot) {
        factory().LoadWeaponOBJ(code);
        code < 4000 ? factory().CreateSiege(code, code, slot, 0) : factory().CreateGarrison(code, code, slot, 0);
    }
    static CBattleChr& chr(std::int64_t key) { return CBattleChr::of(*battle().find(key)); }
    static bool veiled() { return static_cast<BareFrame&>(fight()).bare.veiled; }
    static bool inSight(const CBattleChr& one) {
        const auto place = director().MemCamChr->toScreen(one.object().worldPlace());
        return place.x > 0 && place.x < Screen::size().x && place.y > 0 && place.y < Screen::size().y;
    }
};
}

TEST_F(LargeField, EveryWeaponFiresInEitherWeekAndASiegeIsFoughtToItsEnd) {
    for (const int week : {0, 1})
        for (const std::uint32_t first : {10, 30}) {
            SCOPED_TRACE(fmt::format("week {}, weapons from {}", week, first));
            BareFrame::besiegers = week ? Enemy : Ally;
            begin(eMapType::Warfare, [=] {
                for (auto team : {Ally, Enemy}) {
                    soldier(1054, team, 1);
                    soldier(1014, team, 4);
                    soldier(1044, team, 8);
                }
                for (int slot = 0; slot < 4; ++slot)
                    for (const std::uint32_t family : {3001, 4001}) weapon(family + first + 10 * slot, slot);
            });
            auto &besieger = chr(3001 + first), &defender = chr(4001 + first);
            EXPECT_TRUE(besieger.team() == week && !inSight(besieger) && inSight(defender));

            std::set<std::int64_t> fired;
            ASSERT_TRUE(within(30, [&] {
                for (auto* one : battle().MemCharData)
                    if (!one->soldier() && CBattleChr::of(*one).acting()) fired.insert(one->MemPkID);
                return static_cast<BareFrame&>(fight()).firing > Enemy;
            }));
            for (auto* one : battle().MemCharData) {
                EXPECT_TRUE(inSight(CBattleChr::of(*one))) << one->MemPkID;
                EXPECT_TRUE(one->soldier() || fired.contains(one->MemPkID)) << one->MemPkID;
                EXPECT_NEAR(one->MemChrStatus.MemReserveDamage, 0, 1) << one->MemPkID;
            }
            EXPECT_TRUE(std::ranges::any_of(battle().MemCharData, [](auto* one) { return one->health() < 1; }));
            EXPECT_TRUE(decided());
        }
}

TEST_F(LargeField, TheGateFallsToWeaponsOrToSoldiersAndThatWinsTheSiege) {
    for (const bool armed : {true, false}) {
        begin(eMapType::Warfare, [=] {
            soldier(1054, Ally, 1);
            soldier(1014, Ally, 4);
            soldier(7011, Enemy, 1, 1);
            if (armed) weapon(3054, 0);
            factory().CreateDoor(1);
        });
        ASSERT_TRUE(within(10, [] { return battle().MemNowWave == 1; }));
        battle().MemNowWave = 3;
        const auto& gate = chr(Define::PK_DOOR);
        ASSERT_TRUE(within(60, [&] { return gate.health() < 1; }));
        EXPECT_EQ(gate.MemAtkInfo.AttackPk == 3054, armed);
        ASSERT_TRUE(decided());
        EXPECT_TRUE(fight().outcome == IFrameBattle::Outcome::won && !gate.alive());
    }
}

TEST_F(LargeField, EveryActionHidesTheHudAndACutInTheSceneryToo) {
    begin(eMapType::Warfare, [] {
        soldier(1014, Ally, 4);
        soldier(1054, Enemy, 4);
    });
    auto &wall = World::create("wall"), &sky = World::create("sky");
    CGUIWarfareControl::GetInst().MemWarWall = &wall;
    CGUIWarfareControl::GetInst().MemWarSky = &sky;
    auto& archer = chr(1014);
    for (const bool filmed : {true, false}) {
        archer.skillSlot = filmed ? 0 : -1;
        director().BattleCameraEffect(archer, true, filmed, filmed);
        EXPECT_TRUE(veiled() && wall.shown() == sky.shown());
        EXPECT_NE(wall.shown(), filmed);
        EXPECT_NE(director().MemCamChr->shown(), filmed);
        director().BattleCameraEffect(archer, false, true, true);
        EXPECT_TRUE(!veiled() && wall.shown() && sky.shown() && director().MemCamChr->shown());
    }
}

TEST_F(LargeField, WhereNobodyCommandsAutomaticPlayIsLockedOn) {
    BareFrame::hud = &CGUIBattleControl::GetInst();
    begin(eMapType::Warfare, [] {
        soldier(1054, Ally, 4);
        soldier(1014, Enemy, 4);
    });
    BareFrame::hud = nullptr;
    Prefs::set("AutoSkill", 0);
    auto& buttons = *INGUIWinMgr::anchor(6, Common::eSide::TopRight)->child("battle_topright/Grid");
    EXPECT_TRUE(buttons.child("1Auto/img/Lock")->shown());
    EXPECT_FALSE(buttons.child("2ToFast")->shown());
    EXPECT_EQ(battle().MemTimeScale, CBattleManager::ARENA_SPEED);
    buttons.child("1Auto")->click()(*buttons.child("1Auto"));
    EXPECT_EQ(Prefs::get("AutoSkill", 0), 0);
    EXPECT_TRUE(CBattleManager::automatic());
    EXPECT_TRUE(decided());
}
