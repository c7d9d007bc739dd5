// The camera after a victory.
#include "app/sound_manager.h"
#include "battle/effects/drops.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/overlay.h"
#include "engine/clock.h"
#include "engine/random.h"
#include "engine/tween.h"

using enum Common::eEndBattleEffect;

namespace {
bool resultMayShow() {
    const auto* frame = IFrameBattle::current();
    return !frame || frame->MemSendBattleRewardReq || frames().GetNowSceneID() != Common::eSceneID::Frame_Battle;
}

// The camera waits for a falling enemy, whose drops appear only afterwards.
bool somebodyFalls() {
    return std::ranges::any_of(battle().MemCharData, [](auto* one) {
        return one->MemState == AniState::Die && CBattleChr::of(*one).object().visible();
    });
}
}

void CTriggerManager::StartEndBattleEffect(CBattleChr& tar) {
    if (MemEndBattle != None) return;
    MemEndTarget = &tar.object();
    MemEndBattleTime = 0;
    MemEndBattle = SlowDamage;
}

void CTriggerManager::Update() {
    if (FieldLayout::current().large()) return;
    runQueues();
    if (MemEndBattle == SlowDamage) return slowMotion();
    if (MemEndBattle != MoveCenter && MemEndBattle != ViectoryPose) return;

    battle().runAt(battle().NORMAL_SPEED);
    if (MemEndBattle == MoveCenter && MemEndBattleTime > 0.5f)
        victoryPose();
    else if (MemEndBattle == ViectoryPose && MemEndBattleTime > 0.8f && resultMayShow())
        MemEndBattle = Reward;
    MemEndBattleTime += Clock::realDt();
}

void CTriggerManager::slowMotion() {
    using enum Common::eMapType;
    MemEndBattleTime += Clock::realDt();
    battle().runAt(MemEndBattleTime > 0.6f ? battle().NORMAL_SPEED : 0.05f);
    if (!battle().IsEndAtkAni() || somebodyFalls()) return;
    if (CEffectManager::GetInst().MemLastDropItem.empty() || battle().is(Arena) || battle().is(Hell))
        moveToCentre();
    else if (Drops::finishFirst() == &Drops::eventStone)
        CGUIBattleControl::GetInst().AddEventNum();
}

void CTriggerManager::moveToCentre() {
    auto& camera = MemCamChr->object();
    MemDelayCamZoom.clear();
    MemDelayCamMove.clear();
    stopTweens(camera);
    stopTweens(*MemCamGroup);
    SetBattleMoveCamera(false);
    MemCamGroup->worldPlace(camera.worldPlace() - home);
    camera.place(home);
    tween(*MemCamGroup).move({-0.18f, 0, 0}, 0.5f);
    if (CamRoot) {  // keeps the last row in view
        auto& view = *CamRoot->parent();
        tween(view).move(view.place() - vec3{0.25f, 0, 0}, 0.5f);
    }
    zoom(MemCamChr->size, 0.72f, 0.5f);

    MemEndBattleTime = 0;
    MemEndBattle = MoveCenter;
    battle().runAt(battle().NORMAL_SPEED);
    if (auto* frame = IFrameBattle::current()) frame->hud().hide();
    overlay().showTopBar(false);  // gauges would cover the faces of the jumping winners
}

void CTriggerManager::cheer() {
    std::vector<CBattleChr*> winners;
    for (auto* one : battle().MemCharData)
        if (one->team() == Common::Ally && one->alive() && one->isSoldier()) winners.push_back(&CBattleChr::of(*one));
    for (auto* one : winners) {
        one->MemSilent = true;
        one->hold(false);
        one->SetAnimationState(AniState::Victory);
    }
    if (winners.empty()) return;
    auto& speaker = *winners[Random::integer(0, static_cast<int>(winners.size()))];
    speaker.MemSilent = false;
    if (const auto voice = speaker.record->Gacha_Voice) FModManager::GetInst().PlaySoundEffect(voice);
}

void CTriggerManager::victoryPose() {
    cheer();
    MemEndBattleTime = 0;
    MemEndBattle = ViectoryPose;
}
