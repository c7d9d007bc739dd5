// The main camera: setup, zooms and moves.
#include "battle/effects/trigger_manager.h"

#include "app/define.h"
#include "battle/effects/camera_components.h"
#include "battle/effects/field_layout.h"
#include "battle/engine/battle_manager.h"
#include "data/trigger_data_manager.h"
#include "engine/animator.h"
#include "engine/clock.h"
#include "engine/number.h"
#include "engine/tween.h"
#include "engine/world.h"

using Define::BATTLE_CAM_BASE_SIZE;

namespace {
// Removes and returns the first entry that is due. The delays of the entries before it are counted down.
template <class Entry>
std::optional<Entry> takeDue(std::vector<Entry>& queue) {
    for (auto entry = queue.begin(); entry != queue.end(); ++entry) {
        if (entry->DelayTime > 0) {
            entry->DelayTime -= Clock::dt();
            continue;
        }
        const auto due = *entry;
        queue.erase(entry);
        return due;
    }
    return {};
}
}

void CTriggerManager::Init() {
    *this = {};
    CamRoot = World::find("CamRoot");
    if (CamRoot) {
        MemCamGroup = CamRoot->child("CameraGroup");
        MemCamBase = CamRoot->child("CameraBaseGroup/CameraBasePos");
        MemCamChr = Ref<Object>(MemCamGroup->child("Main Camera"));
        for (auto& child : MemCamGroup->children()) {  // "Cam1" to "Cam3"
            const auto number = parseNumber<std::size_t>(child->name().substr(child->name().find('m') + 1));
            if (number && *number - 1 < MemCams.size()) MemCams[*number - 1] = child->find<Camera>();
        }
    } else {
        if (const auto* base = World::find("FormationSetting_1(Clone)/Camera_Pos")) MemRootCamBase = base->place();
        MemCamChr = Ref<Object>(World::find("FormationSetting_1(Clone)/Camera_StartPos/CamEffect_0/Camera"));
        if (!MemCamChr) MemCamChr = Camera::main();
    }
    fit();
}

void CTriggerManager::fit() {
    if (!MemCamChr) return;
    // Wide screens show less height. The view is lowered, so that sky is cut off, and the turn bar doesn't cover the
    // front row.
    const float loweredBy = 0.45f * (1 - BATTLE_CAM_BASE_SIZE);
    // The winners are shown at the same size on every screen.
    const bool won = MemEndBattle >= Common::eEndBattleEffect::MoveCenter;
    if (CamRoot)
        CamRoot->parent()->place(won ? CamRoot->parent()->place().x : 0, -home.y - loweredBy);
    else if (battle().is(Common::eMapType::Raid))
        MemCamChr->object().worldPlace(MemCamChr->object().parent()->worldPlace() - vec3(0, loweredBy, 0));
    if (won) return;
    MemDelayCamZoom.clear();
    MemDelayCamMove.clear();
    stopTweens(MemCamChr->object());
    if (CamRoot) MemCamChr->object().place(home);
    MemCamChr->size = BATTLE_CAM_BASE_SIZE;
}

void CTriggerManager::runQueues() {
    if (const auto due = takeDue(MemDelayCamZoom)) zoom(due->From, due->To, due->Time);
    if (const auto due = takeDue(MemDelayCamMove); due && due->Obj) move(*due->Obj, due->Pos, due->Time);
}

void CTriggerManager::move(Object& object, vec3 to, float seconds) {
    movesUntil = std::max(movesUntil, Clock::now() + seconds);
    tween(object).move(to, seconds);
}

void CTriggerManager::zoom(float from, float to, float seconds) {
    movesUntil = std::max(movesUntil, Clock::now() + seconds);
    auto& camera = MemCamChr->object();
    tween(camera).value(from, to, seconds, [&camera](float size) { camera.call("ZoomUpdate", size); });
}

void CTriggerManager::zoomAndMove(float size, vec3 place) {
    MemDelayCamZoom.push_back({&MemCamChr->object(), MemCamChr->size, size, 0, 0.15f});
    MemDelayCamMove.push_back({&MemCamChr->object(), place, 0, 0.15f});
}

void CTriggerManager::BuffOutCamera() { zoomAndMove(BATTLE_CAM_BASE_SIZE, home); }

void CTriggerManager::TutorialZoomCamera() {
    const float x = CBattleFormation::GetInst().area(1).worldPlace().x;
    zoomAndMove(0.6f, {x > 1 ? 0.75f : x > 0.7f ? 0.4f : 0.35f, home.y, home.z});
}

void CTriggerManager::CenterSkillCamera() {
    if (!MemCamHeight) return;
    MemCamHeight->MemHeight = false;
    move(MemCamChr->object(), home, 0.15f);
}

void CTriggerManager::SetBattleMoveCamera(bool active) {
    if (!CamRoot) return;
    if (MemCamChr->size <= 0) MemCamChr->size = BATTLE_CAM_BASE_SIZE;
    if (auto* sway = CamRoot->get<Animator>()) sway->enabled = active;
}
