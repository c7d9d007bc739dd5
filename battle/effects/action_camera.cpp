// The camera during an action: a close-up of the fighter, or a zoom on one that helps its own side.
#include "app/define.h"
#include "battle/effects/camera_components.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/raid_control.h"
#include "battle/hud/warfare_control.h"
#include "data/tables.h"
#include "data/trigger_data_manager.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/tween.h"
#include "engine/world.h"

namespace {
bool isSet(std::string_view camera) { return !camera.empty() && camera != "null"; }

std::string_view skillCamera(const CBattleChr& chr, bool full) {
    const auto& row = *chr.record;
    const std::string_view own[] = {row.MemCameraName1, row.MemCameraName2, row.MemCameraName3, row.MemCameraName4};
    const int slot = std::max(chr.skillSlot, 0);
    if (chr.isRaidBoss() || (slot >= 2 && isSet(own[slot]))) return own[slot];
    if (full) return own[slot == 1];
    return battle().isSiege() ? "" : slot == 1 ? row.MemCameraName_Normal2 : row.MemCameraName_Normal1;
}

// The columns' names are swapped: a critical attack uses the camera in "cameraNormal", any other the one in
// "cameraCritical".
std::string_view attackCamera(const CBattleChr& chr, bool critical) {
    return battle().isSiege() ? "" : critical ? chr.record->MemCameraNormal : chr.record->MemCameraCritical;
}

bool isSupportive(const Fighter::Skill* skill) {
    using enum Common::eSkillEnployCondition;
    if (!skill || !*skill) return false;
    const auto employ = skill->row->SkillEmployCondition;
    const auto* buff = tables().GetBuffBaseData(skill->strength->BuffBase1);
    return (employ != None && employ != BuffDispel) || (buff && buff->BuffType == Common::eBuffType::buff);
}

void showAll(Object* parent, std::string_view name, bool on) {
    if (!parent) return;
    for (auto& child : parent->children())
        if (child->name() == name) child->show(on);
}

void showBystander(Fighter& one, bool on) { CBattleChr::of(one).object().alpha(on ? 1 : 0); }

// Shows or hides the scenery of a siege or a raid.
void showScenery(bool on) {
    const auto show = [on](const Ref<Object>& part) {
        if (part) part->show(on);
    };
    const auto& town = CGUIWarfareControl::GetInst();
    const bool plain = battle().isSiege() && !town.MemWarSky;
    if (auto* behind = World::find("UI Root/Background")) behind->show(!on || plain);  // replaces hidden scenery
    if (!battle().isSiege()) return show(CGUIRaidControl::GetInst().MemMapObj);
    show(town.MemWarWall);
    show(town.MemWarSky);
}

void hideHud(bool on) {
    if (auto* frame = IFrameBattle::current()) frame->hud().hideAll(on);
}
}

bool CTriggerManager::IsEffectCam() const {
    return std::ranges::any_of(battle().MemCharData, [](auto* one) { return bool(CBattleChr::of(*one).MemEfcAniCam); });
}

bool CTriggerManager::IsEffectBuffCam(const CBattleChr& chr) const {
    return chr.MemEfcAniCam && chr.MemEfcAniCam->name() == "buff";
}

bool CTriggerManager::BattleCameraEffect(CBattleChr& chr, bool act, bool cri, bool bSkill) {
    if (act) return !battle().atTheGate() && beginAction(chr, cri, bSkill);
    return endAction(chr, cri && bSkill);
}

bool CTriggerManager::beginAction(CBattleChr& chr, bool cri, bool skill) {
    endAction(chr, true);  // an action has only one close-up
    const bool large = FieldLayout::current().large(), boss = chr.isRaidBoss();
    if (!boss && skill && isSupportive(chr.currentSkill())) {
        if (large) return false;
        BuffZoomCamera(chr);
        chr.MemEfcAniCam = &chr.object().create("buff");
        MemOldEfcChr.push_back({.of = &chr.object(), .supportive = true, .MemEfcCamOffChr = {}});
        return false;
    }

    const bool full = cri && (skill || boss || battle().isSiege());
    auto name = skill ? skillCamera(chr, full) : boss ? "" : attackCamera(chr, cri);
    if (!chr.scriptedCamera.empty()) name = chr.scriptedCamera;
    if (boss && isSet(name) && chr.skillSlot > 0) battle().runAt(chr.skillSlot == 1 ? 1.5f : 1);
    if (isSet(name)) chr.MemEfcAniCam = spawnEffect(name, chr.object());
    if (!full && !large && !boss && !chr.MemEfcAniCam) return true;

    auto& changes = MemOldEfcChr.emplace_back();
    changes.of = &chr.object();
    changes.full = full;
    changes.filmed = bool(chr.MemEfcAniCam);
    hideSurroundings(chr, changes, true);
    return true;
}

bool CTriggerManager::endAction(CBattleChr& chr, bool endsZoom) {
    const auto current = std::ranges::find(MemOldEfcChr, &chr.object(), [](auto& one) { return one.of.get(); });
    if (current == MemOldEfcChr.end()) return false;

    // A zoom on a helping fighter ends with two calls: the first zooms back, and the battle waits for the second.
    const bool zoomedIn = IsEffectBuffCam(chr);
    if (!chr.isRaidBoss() && (zoomedIn || !current->supportive)) BuffOutCamera();
    if (zoomedIn && !endsZoom) {
        chr.MemEfcAniCam->name("endBuff");
        return true;
    }

    auto changes = std::move(*current);
    MemOldEfcChr.erase(current);
    if (chr.MemEfcAniCam) chr.MemEfcAniCam->destroy();
    if (!changes.supportive) hideSurroundings(chr, changes, false);
    if (chr.isRaidBoss() && !battle().over()) battle().runAt(CBattleManager::ARENA_SPEED);
    chr.EndStopSkillAnimation();
    return true;
}

// Hides what would distract from a close-up (`act`), or shows it again.
void CTriggerManager::hideSurroundings(CBattleChr& chr, SceneChanges& changes, bool act) {
    auto& field = FieldLayout::current();
    const bool raid = battle().is(Common::eMapType::Raid);
    if (changes.full || (field.large() && changes.filmed)) hideHud(act);
    if ((raid && chr.isRaidBoss()) || (!changes.full && !changes.filmed)) return;

    if (changes.full || field.large()) showAll(field.MemFormation->child("Center"), "sfx-ui@camera", act);
    if (field.large()) {
        showScenery(!act);
        if (changes.filmed) MemCamChr->show(!act);
    } else {
        if (changes.full) showAll(battle().MemMapObj.get(), "Center", !act);
        if (changes.filmed) CamRoot->show(!act);
    }
    if (!changes.full || raid) return;

    for (auto key : std::exchange(changes.MemEfcCamOffChr, {}))
        if (auto* one = battle().find(key)) showBystander(*one, true);
    if (!act) return;
    for (auto* one : battle().MemCharData) {
        if (one == &chr || !one->alive() || std::ranges::count(chr.MemAtkInfo.Target, one, &TargetInfo::ID)) continue;
        showBystander(*one, false);
        changes.MemEfcCamOffChr.push_back(one->MemPkID);
    }
}

void CTriggerManager::BuffZoomCamera(const CBattleChr& chr) {
    auto place = chr.object().worldPlace();
    place.x -= CBattleFormation::GetInst().MemAlly[0]->worldPlace().x;
    const auto seen = vec3(glm::inverse(MemCamBase->world()) * glm::vec4(place, 0)) - MemCamBase->place();
    const float row = chr.wrapper().parent()->parent()->place().x;
    const float ahead = row <= 3.2f ? 0.48f : row <= 5 ? 0.75f : row <= 6.8f ? 0.85f : 0;
    zoomAndMove(0.75f, {seen.x + (chr.team() == Common::Enemy ? -ahead : ahead), 0.1f * seen.y + home.y, home.z});
}

// Not called by the game

void CTriggerManager::StartSkillCamera(const CBattleChr& chr) {
    Log::note("StartSkillCamera: the camera is asked to follow the height of a caster");
    if (battle().isSiege() || (chr.MemState == AniState::Skill01 && chr.record->MemCameraSkill0) ||
        (chr.MemState == AniState::Skill02 && chr.record->MemCameraSkill1))
        return;
    MemCamHeight = MemCamChr;
    MemCamHeight->MemHeight = true;
    MemCamHeight->MemHeightDummy = &chr.dummy("Dummy_SHADOW");
}

void CTriggerManager::StartTrigger(std::uint32_t id, Object* atk, Object* tar, float delayTime) {
    if (battle().isSiege()) return;
    auto& sequences = CTriggerDataManager::Get().MemTriggerList;
    if (!sequences.contains(id)) return Log::warning("Not Trigger ID = {}: the table Trigger has no such sequence", id);
    if (const auto old = sequences.find(MemID); old != sequences.end() && MemNowIndex < std::ssize(old->second))
        if (auto& step = old->second[MemNowIndex]) step->MemTime = 0;

    MemID = id;
    MemNowIndex = 0;
    MemAttack = atk;
    MemTarget = tar;
    MemDelayTime = delayTime;
    if (Clock::now() >= std::exchange(movesUntil, 0)) return;
    stopTweens(MemCamChr->object());
    MemCamChr->size = Define::BATTLE_CAM_ZOOM;
}
