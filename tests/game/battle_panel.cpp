// The skill panel, and the gauges, numbers and names over the field.
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/overlay.h"
#include "battle/hud/skill_panel.h"
#include "battle/rules/use_conditions.h"
#include "data/formation_data.h"
#include "data/tables.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"
#include "ui/other_converter.h"

namespace {
class BattlePanel : public Battle {
protected:
    static constexpr std::int64_t key = 9000;

    BattlePanel() {
        CFormationData::GetInst().SetFormation();
        const auto* leaf = tables().GetMercenaryData(1014);
        roster().ChangeSoldier(key, std::make_shared<CSoldierDataBase>(CSoldierDataBase{
                                        .MemMercenaryBase = leaf, .MemServerId = key, .MemLevel2 = 20}));
        roster().SetFormation(Common::eFormationSlot::Dungeon, {key});
        startStage(1100003, false);
        EXPECT_TRUE(within(30, [] { return battle().awaitsCommand(key); }));
        advance(4);
    }

    static CBattleChr& leaf() { return CBattleChr::of(*battle().find(key)); }
    static CGUIBattleBottomRight& panel() { return *CGUIBattleControl::GetInst().MemBattleBtmRit; }
    static Ref<Object> command(const std::string& path) { return panel().at("TopBar/Grid/Char/" + path); }
    static std::string explanation() {
        const Ref<Label> label = panel().at("TopBar/tooltip_new/tooltip/Label");
        return label ? label->text() : "";
    }
    static int takeCommand() {
        const auto given = std::exchange(CSkillManager::GetInst().MemReserveManual, {});
        return given ? given->Action : 0;
    }
    void hold(const std::string& path) {
        const auto place = Camera::of(*command(path))->toScreen(command(path)->worldPlace());
        Touch::down(0, place);
        advance(1.2f);
        Touch::up(0, place);
        advance();
    }

    static std::vector<Object*> floating(const std::string& layer) {
        std::vector<Object*> all;
        for (auto& one : INGUIWinMgr::anchor(7)->child("battlehptop/" + layer)->children())
            if (!one->isDestroyed()) all.push_back(one.get());
        return all;
    }
    static Object& gauge() {
        const auto all = floating("Top/Gauges");
        return **std::ranges::find_if(all, [](auto* one) { return one->child("GaugeBack/HP_Fromt_0")->shown(); });
    }
    static float fillOf(const char* bar) { return gauge().child(bar)->get<Picture>()->fill(); }
};

TEST_F(BattlePanel, SkillsWithoutAnyEffectAreRefused) {
    using enum Common::eSkillEnployCondition;
    using Arrange = std::function<void(Fighter & teammate, Fighter & enemy)>;
    const BuffBase poison{.MemID = 2}, stronger{.MemID = 17};
    const struct {
        Common::eSkillEnployCondition condition;
        bool onItself;
        Arrange arrange;
        bool useful;
    } cases[] = {
        {None, false, [](auto&, auto&) {}, true},
        {Heal, false,
         [](auto& teammate, auto& enemy) { teammate.MemChrStatus.MemHp = 980, enemy.MemChrStatus.MemHp = 1; }, false},
        {Heal, false, [](auto& teammate, auto&) { teammate.MemChrStatus.MemHp = 979; }, true},
        {Heal, true, [](auto& teammate, auto&) { teammate.MemChrStatus.MemHp = 1; }, false},
        {Heal, false, [](auto& one, auto&) { one.MemChrStatus.MemHp = 1, one.MemBattleInfo.ReserveDead = true; },
         false},
        {Resurrection, false, [](auto& teammate, auto&) { teammate.MemChrStatus.MemHp = 0; }, true},
        // Only fighters that came with the same wave can be resurrected.
        {Resurrection, false, [](auto& one, auto&) { one.MemChrStatus.MemHp = 0, one.MemCreateWave = 1; }, false},
        {Resurrection, false, [](auto&, auto& enemy) { enemy.MemChrStatus.MemHp = 0; }, false},
        {DebuffDispel, false, [&](auto& teammate, auto&) { teammate.MemBuffList = {poison}; }, true},
        {DebuffDispel, true, [&](auto& teammate, auto&) { teammate.MemBuffList = {poison}; }, false},
        {BuffDispel, false, [&](auto&, auto& enemy) { enemy.MemBuffList = {stronger}; }, true},
        {BuffDispel, false, [&](auto& one, auto& enemy) { one.MemBuffList = {stronger}, enemy.MemBuffList = {poison}; },
         false}};
    for (auto& one : cases) {
        Field field;
        std::array<Fighter, 3> all;
        all[2].MemBattleInfo.AllyType = Common::Enemy;
        for (int i = 0; i < 3; ++i) {
            all[i].MemPkID = all[i].MemBattleInfo.FormationPos = i + 1;
            all[i].MemChrStatus.MemHp = all[i].MemChrStatus.MemMaxHp = 1000;
            field.enter(all[i]);
        }
        one.arrange(all[1], all[2]);
        CActSkillData skill;
        skill.SkillEmployCondition = one.condition;
        if (one.onItself) skill.TargetCondition = Common::eTargetCondition::My;
        EXPECT_EQ(Rules::isUseful(field, all[0], skill), one.useful) << "isUseful() is wrong in case " << &one - cases;
    }
}

TEST_F(BattlePanel, BlockedSkillsShowTheReasonAndGiveNoCommand) {
    auto skill = *leaf().skills[0].row;
    const auto* own = std::exchange(leaf().skills[0].row, &skill);
    using enum Common::eDistance;
    const struct {
        float cooldown;  // in turns
        bool allowsSkills, allowsMelee;
        Common::eDistance distance;
        std::string reason;  // a number of turns or the name of a picture; empty: the skill can be used
        int command;         // the skill's number; 0: none
    } cases[] = {{0, true, true, Short, "", 1},        {2.7f, true, true, Long, "2", 0},
                 {2, false, true, Long, "silence", 0}, {0, true, false, Dash, "bind", 0},
                 {0, true, false, All, "bind", 1},     {0, true, false, Long, "", 1}};
    for (auto& one : cases) {
        leaf().MemCoolDownTime[0].MemSkill = one.cooldown;
        skill.Distance = one.distance;
        leaf().MemBuffSt.SkillAttack = one.allowsSkills;
        leaf().MemBuffSt.NearAtk = one.allowsMelee;
        panel().SetSkillData(key);
        EXPECT_EQ(command("skill0/impossible")->shown(), !one.reason.empty());
        EXPECT_EQ(Ref<Label>(command("skill0/impossible/count"))->text() +
                      Ref<Picture>(command("skill0/impossible/why"))->name(),
                  one.reason);
        panel().SkillDelegate(0);
        EXPECT_EQ(takeCommand(), one.command) << "wrong command after a tap on the skill in case " << &one - cases;
    }
    leaf().skills[0].row = own;
}

TEST_F(BattlePanel, HoldingAButtonExplainsItWithoutGivingTheCommand) {
    hold("NormalAtk");
    EXPECT_THAT(explanation(), testing::AllOf(testing::StartsWith(GetString(4910)),
                                              testing::HasSubstr(COtherConverter::GetPasSkillInfo(101))));
    hold("skill1");
    EXPECT_THAT(explanation(), testing::HasSubstr("%"));
    EXPECT_FALSE(leaf().ActionEffect->shown());
    EXPECT_EQ(FieldLayout::current().MemTargetingObjs.back()->parent(),
              &CBattleChr::of(*leaf().MemTargeting[2].Target.back()).object());
    advance(2.5f);
    EXPECT_EQ(explanation(), "");
    EXPECT_TRUE(leaf().ActionEffect->shown());
    EXPECT_TRUE(FieldLayout::current().MemTargetingObjs.empty());
    EXPECT_TRUE(battle().awaitsCommand(key));

    panel().SpeedExplain();
    EXPECT_EQ(explanation(), GetString(564));
    panel().AutoExplain();
    EXPECT_EQ(explanation(), GetString(565));
    Prefs::set("AutoSkill", 1);
    step();
    EXPECT_EQ(explanation(), "");
}

TEST_F(BattlePanel, GivenCommandStaysVisibleAndOthersAreIgnored) {
    ASSERT_TRUE(Touch::tap(*command("NormalAtk")));
    ASSERT_TRUE(within(1, [] { return battle().MemNowAtk == 0; }));
    advance(0.5f);
    EXPECT_EQ(command("NormalAtk")->alpha(), 1);
    EXPECT_EQ(command("turn_icon")->alpha(), 0);
    EXPECT_EQ(panel().TurnOverDelegate(), Click::Ignored);
    EXPECT_EQ(panel().SkillDelegate(0), Click::Ignored);
    EXPECT_EQ(takeCommand(), 0);
}

TEST_F(BattlePanel, ModesOfAutomaticPlayTakeTurnsAndAreStored) {
    const auto stored = server().GetAccountID() + "_AutoMode";
    for (int mode : {2, 1, 0, 2}) {
        panel().AutoModeDelegate();
        EXPECT_EQ(Prefs::get(stored, -1), mode);
    }
    battle().firstBattle = true;
    panel().Init();
    EXPECT_EQ(battle().MemAutoModeType, 0) << "the first battle must start in mode 0";
    EXPECT_EQ(Prefs::get(stored, -1), 2);
}

TEST_F(BattlePanel, GaugeDrainsInARealSecondAndShowsBuffs) {
    auto& status = leaf().MemChrStatus;
    constexpr auto bar = "GaugeBack/HP_Fromt_0";
    battle().setSpeed(2.2f);
    status.MemHp = 0.4f * status.MemMaxHp;
    advance(0.5f);
    EXPECT_NEAR(fillOf(bar), 0.7f, 0.03f);
    advance(0.6f);
    EXPECT_FLOAT_EQ(fillOf(bar), 0.4f);
    status.MemHp = 0.7f * status.MemMaxHp;
    step();
    EXPECT_FLOAT_EQ(fillOf(bar), 0.7f);

    leaf().MemBuffSt.Shield = 50;
    leaf().MemBuffSt.MaxShield = 200;
    leaf().MemBuffList.assign(9, {.MemID = 17, .MemSkill_ID = 1011, .MemTurn = 2});
    leaf().MemBuffList[1].MemTurn = 1;
    overlay().Update();
    EXPECT_FLOAT_EQ(fillOf("ShieldBack/ShieldBar"), 0.25f);
    const auto& icons = gauge().child("BuffViewer")->children();
    ASSERT_EQ(icons.size(), 8);
    EXPECT_EQ(icons[0]->get<Picture>()->cell(), 11001);
    EXPECT_FALSE(icons[0]->child("LastTurn")->shown());
    EXPECT_TRUE(icons[1]->child("LastTurn")->shown());
    leaf().MemBuffList.pop_back();
    leaf().MemBuffList.pop_back();
    overlay().Update();
    EXPECT_FALSE(icons[7]->shown());
}

TEST_F(BattlePanel, GaugeIsVisibleOnlyWhileItsFigureIs) {
    for (const bool shown : {false, true}) {
        leaf().show(shown);
        step();
        EXPECT_EQ(gauge().shown(), shown);
    }
}

TEST_F(BattlePanel, MarkerIsOnTheTargetOfTheAttack) {
    const auto& enemies = battle().MemFormationID[Common::Enemy];
    for (auto* enemy : enemies) {
        if (!enemy) continue;
        leaf().removeMarkers();
        leaf().MemTargeting[0].Target = {enemy};
        step();
        EXPECT_EQ(leaf().TargetEffect->parent(), &CBattleChr::of(*enemy).object());
    }
}

TEST_F(BattlePanel, GaugeStaysAboveItsFigureDuringACloseUp) {
    const auto* main = director().MemCamChr.get();
    battle().allCritical = true;
    panel().SkillDelegate(0);
    int closeUps = 0;
    for (int i = 0; i < 150; ++i) {
        step();
        const bool closeUp = !main->object().visible();
        const auto* camera = closeUp ? leaf().MemEfcAniCam->find<Camera>() : main;
        closeUps += closeUp;
        const auto head = camera->toScreen(leaf().dummy("Dummy_ID").worldPlace() - vec3(0, 0.05f, 0));
        ASSERT_LT(glm::distance(head, Camera::of(gauge())->toScreen(gauge().worldPlace())), 1)
            << "the gauge must stay above its figure's head in frame " << i;
    }
    EXPECT_GT(closeUps, 0);
}

TEST_F(BattlePanel, NumbersAndNamesDontOverlapAndDisappear) {
    using enum Show::Number;
    for (auto kind : {damage, heal, evaded, Show::Number::shield}) overlay().CreateDamage(leaf(), kind, 1234, 0);
    // A name that is still shown isn't repeated, and a hit with the damage -1 shows no number.
    for (auto* name : {"1", "2", "3", "4", "5", "6", "6"}) overlay().CreateBuffName(leaf(), name, Show::Name::debuff);
    overlay().CreateDamage(leaf(), Show::Number::damage, -1, 0);
    overlay().CreateCountAttack(leaf());
    advance();
    for (auto [layer, count] : {std::pair{"Top/Numbers", 4u}, {"Words", 7u}}) {
        const auto all = floating(layer);
        EXPECT_EQ(all.size(), count);
        for (auto* one : all)
            for (auto* other : all)
                EXPECT_TRUE(one == other || std::abs(one->place().y - other->place().y) > 23) << layer;
    }
    advance(2.2f);
    EXPECT_TRUE(floating("Top/Numbers").empty() && floating("Words").empty());
}

TEST_F(BattlePanel, DamageOfSeveralBlowsIsAddedUpForEachTarget) {
    auto& enemy =
        CBattleChr::of(**std::ranges::find(battle().MemCharData, Common::Enemy, [](auto* one) { return one->team(); }));
    enemy.object().worldPlace(leaf().object().worldPlace() + vec3(0.1f, 0.35f, 0));
    for (int i = 0; i < 4; ++i) {
        overlay().CreateDamage(leaf(), Show::Number::critical, 733, 0);
        overlay().CreateDamage(enemy, Show::Number::damage, 608, 0);
        advance();
    }
    std::map<std::string, vec3> sums;
    for (auto* one : floating("Top/Numbers"))
        if (auto* digits = one->child("Pop/Digits")) sums[Ref<Label>(Ref<Object>(digits))->text()] = one->place();
    ASSERT_TRUE(sums.size() == 2 && sums.contains("2,932") && sums.contains("2,432"));
    EXPECT_GT(sums["2,432"].x - sums["2,932"].x, 85);  // the fighters stand closely behind each other
    for (auto& [sum, place] : sums) EXPECT_LT(place.y, 360 - 70) << sum << " must be below the bars at the top";
}

TEST_F(BattlePanel, NamesStayAboveTheTurnBar) {
    CBattlePlaneControler name{.MemDummy = &leaf().dummy("Dummy_ID"), .size = {100, 30}};
    name.MemDummy->worldPlace({0, -300, 0});
    name.follow({});
    EXPECT_EQ(name.place, vec2(0, 140 + 15 - 360));  // the bar and its icons are 140 units high, the name 30
}

TEST_F(BattlePanel, EffectsAboveTheSameFighterAreSideBySide) {
    EXPECT_FALSE(overlay().CreateUIEffect(leaf(), "unknown effect"));
    Define::BuffViewTime = 0.1f;
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(overlay().CreateUIEffect(leaf(), "sfx-ui@target6"));
    EXPECT_EQ(Define::BuffViewTime, 3.5f);  // seconds that the battle waits, so that the effects can be seen
    const auto all = floating("Top");
    EXPECT_NEAR(all.back()->place().x - all[all.size() - 2]->place().x, 60, 0.01f);
}
}
