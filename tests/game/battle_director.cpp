#include "app/sound_manager.h"
#include "battle/effects/drops.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/recruit.h"
#include "data/tables.h"
#include "data/trigger_data_manager.h"
#include "engine/clock.h"
#include "tests/game/battle_field.h"

namespace {
using enum Common::eEndBattleEffect;

// Tests the cameras (CTriggerManager) with an archer and a healer against two monsters. No frame runs the battle, so
// nobody acts.
class Director : public EmptyField {
protected:
    CBattleManager& battle = startBattle();
    CBattleChr &archer = createFighter(1014, Common::Ally, 4), &healer = createFighter(1044, Common::Ally, 8);
    CBattleChr &target = createFighter(7011, Common::Enemy, 1), &bystander = createFighter(7021, Common::Enemy, 2);

    ~Director() override { battle.Destroy(); }
    static CBattleManager& startBattle() {
        CBattleManager::GetInst().Init(Common::eMapType::Normal);
        return CBattleManager::GetInst();
    }
    static CBattleChr& createFighter(std::uint32_t code, Common::eTeamType team, int place) {
        CLoadAssetbundle_Chr::Load(std::string(tables().GetMercenaryData(code)->MemEName));
        auto& made =
            *CCharMngr::GetInst().Create({.code = code, .key = code, .team = team, .place = place, .level = 1});
        made.wrapper().place(vec3(0));
        return made;
    }
    void cast(CBattleChr& caster, int slot, bool full) {
        caster.skillSlot = slot;
        caster.MemAtkInfo.Target = {{.ID = &target}};
        director.BattleCameraEffect(caster, true, full, true);
    }
    bool dimmed() const { return field.MemEfcCenter->child("sfx-ui@camera")->shown(); }
};
}

TEST_F(Director, EndOfACloseUpAlwaysRestoresTheField) {
    auto withoutCamera = *archer.record;
    withoutCamera.MemCameraName1 = "null";
    for (const auto* record : {archer.record, &std::as_const(withoutCamera)})
        for (const bool endsZoom : {true, false}) {
            const auto* own = std::exchange(archer.record, record);
            cast(archer, 0, true);
            cast(archer, 0, true);
            EXPECT_EQ(director.IsEffectCam(), record != &withoutCamera);
            EXPECT_EQ(director.CamRoot->shown(), record == &withoutCamera);
            EXPECT_TRUE(dimmed() && bystander.object().alpha() == 0 && target.object().alpha() == 1);

            EXPECT_TRUE(director.BattleCameraEffect(archer, false, endsZoom, true));
            EXPECT_TRUE(!dimmed() && bystander.object().alpha() == 1 && director.CamRoot->shown());
            EXPECT_FALSE(director.IsEffectCam() || archer.object().find<Camera>());
            EXPECT_FALSE(director.BattleCameraEffect(archer, false, true, true));
            archer.record = own;
        }
}

TEST_F(Director, CloseUpIsNeverMirroredAndRestoresTheView) {
    for (auto* caster : {&archer, &bystander}) {
        cast(*caster, 0, true);
        auto& camera = *caster->object().find<Camera>();
        advance(0.3f);
        EXPECT_LT(camera.size, 0.7f);
        EXPECT_LT(camera.toScreen(archer.object().worldPlace()).x, camera.toScreen(target.object().worldPlace()).x);
        advance(2.5f);
        EXPECT_NEAR(camera.toScreen(target.object().worldPlace()).x, onScreen(target.object()).x, 1);
        director.BattleCameraEffect(*caster, false, true, true);
    }
}

TEST_F(Director, ZoomOnAHealerEndsWithTheSkillEvenIfItNeverLands) {
    for (const bool landed : {true, false}) {
        cast(healer, 1, false);
        advance(0.3f);
        EXPECT_TRUE(director.IsEffectBuffCam(healer) && director.MemCamChr->size == 0.75f);
        EXPECT_GT(onScreen(healer.object()).x, 100);
        if (landed) director.BattleCameraEffect(healer, false, false, true);
        EXPECT_TRUE(director.IsEffectCam());
        director.BattleCameraEffect(healer, false, true, true);
        EXPECT_FALSE(director.IsEffectCam());
        advance(0.3f);
        EXPECT_EQ(director.MemCamChr->size, 1);
        EXPECT_LT(glm::distance(director.MemCamChr->object().place(), director.home), 0.02f);  // the view sways
    }
}

TEST_F(Director, ResizingTheWindowShowsTheWholeField) {
    const auto expectWholeField = [&](float base) {
        Define::BATTLE_CAM_BASE_SIZE = base;
        director.fit();
        advance(0.3f);
        EXPECT_FLOAT_EQ(director.MemCamChr->size, base);
        EXPECT_LT(glm::distance(director.MemCamChr->object().place(), director.home), 0.02f);  // the view sways
    };
    cast(healer, 1, false);
    expectWholeField(0.5f);
    advance(0.3f);
    director.BattleCameraEffect(healer, false, true, true);
    expectWholeField(1);
}

TEST_F(Director, VictoryWaitsForDropsAndLetsOneWinnerSpeak) {
    Drops::drop(Drops::card, target.object().worldPlace());
    director.StartEndBattleEffect(target);
    director.StartEndBattleEffect(bystander);
    EXPECT_EQ(director.MemEndTarget.get(), &target.object());
    advance(0.5f);
    EXPECT_EQ(Clock::speed(), 0.05f);
    advance(0.3f);
    EXPECT_TRUE(director.MemEndBattle == SlowDamage && Clock::speed() == battle.NORMAL_SPEED);
    advance(0.6f);
    EXPECT_TRUE(director.MemEndBattle == MoveCenter && effects.MemLastDropItem.empty());
    advance(0.5f);
    EXPECT_EQ(director.MemEndBattle, ViectoryPose);
    EXPECT_TRUE(archer.MemAnimator->clip() == "Victory" && archer.MemSilent != healer.MemSilent);
    const auto& speaker = archer.MemSilent ? healer : archer;
    const auto voice = FModManager::GetInst().LoadEffectSoundSet(speaker.record->Gacha_Voice);
    const auto playsVoice = [&](auto& source) { return source->template get<Source>()->clip() == voice.get(); };
    EXPECT_TRUE(std::ranges::any_of(World::find("SoundManager")->children(), playsVoice));
    const auto feet = onScreen(healer.object());
    EXPECT_TRUE(feet.x > 50 && feet.y < 700)
        << "the winners must be in the picture, not at " << feet.x << ", " << feet.y;
    advance(0.9f);
    EXPECT_EQ(director.MemEndBattle, decltype(director.MemEndBattle)::Reward);
}

TEST_F(Director, TriggerComesFromItsTableAndEndsAZoom) {
    director.StartTrigger(424242, nullptr, nullptr, 0);
    EXPECT_EQ(std::exchange(warnings, {}),
              std::vector<std::string>{"Not Trigger ID = 424242: the table Trigger has no such sequence"});
    Define::BATTLE_CAM_ZOOM = 1.08f;
    director.TutorialZoomCamera();
    advance(0.1f);
    const auto id = CTriggerDataManager::Get().MemTriggerList.begin()->first;
    director.StartTrigger(id, &archer.object(), &target.object(), 0);
    advance(0.2f);
    EXPECT_TRUE(director.MemID == id && director.MemCamChr->size == 1.08f);
}

TEST_F(Director, ViewFollowsTheCastersHeightUntilItIsCentred) {
    const float height = archer.wrapper().worldPlace().y;
    ASSERT_NE(height, 0);
    director.StartSkillCamera(archer);
    advance(0.1f);
    EXPECT_NEAR(director.MemCamGroup->place().y, height / 15, 1e-4);
    director.CenterSkillCamera();
    archer.wrapper().place(0, 5);
    advance(0.1f);
    EXPECT_NEAR(director.MemCamGroup->place().y, height / 15, 1e-4);
}

TEST_F(Director, OpeningShowsTheSoldiersInTheOrderOfTheirPlaces) {
    archer.show(false);
    healer.show(false);
    auto& opening = World::create("opening");
    opening.adopt(makeComponent("CBattleStartChr"));
    opening.call("ViewChar", 0);
    opening.call("ViewChar", 2);
    EXPECT_TRUE(!archer.shown() && healer.shown());
}

TEST_F(Director, ClipsCanStartARunUpOrASkillAndEndTheReturnToThePlace) {
    for (auto* event : {"StartAttack", "NearAttack"}) {
        archer.SetAnimationState(AniState::Idle);
        archer.object().call(event);
        EXPECT_EQ(archer.MemAnimator->clip(), "Ahead");
    }
    archer.object().call("DashSkill", 2);
    EXPECT_TRUE(archer.MemAnimator->clip() == "Skill03" && archer.MemState == AniState::Action);
    for (auto* event : {"EndBack", "EndLookTo"}) {
        archer.object().call("Back", 30);
        EXPECT_FALSE(archer.MemEndAtkAni());
        archer.object().call(event);
        EXPECT_TRUE(archer.MemEndAtkAni());
    }
}

TEST_F(Director, DustLeftByAMirroredFighterStaysMirrored) {
    for (const float x : {1.f, -1.f}) {
        archer.wrapper().scale({x, 1, 1});
        const auto* dust = effects.Create(33, &archer.dummy("Dummy_R"), 0, Common::Ally);
        advance(0.2f);
        EXPECT_NEAR(dust->scale().x, x, 1e-4);
    }
}
