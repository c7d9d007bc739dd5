#include "battle/effects/warfare_formation.h"

#include "app/define.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "engine/animator.h"
#include "engine/world.h"

static Common::eTeamType besieging() { return IFrameBattle::current()->mode().besiegers; }

void CWarfareFormation::find() {
    MemFormation = World::find("FormationSetting_1(Clone)");
    MemRootCamera = &part("Camera_StartPos");
    for (std::size_t i = 0; i < MemWarCamera.size(); ++i)
        MemWarCamera[i] = &part("Camera_StartPos/CamEffect_" + std::to_string(i));
}

vec3 CWarfareFormation::entry(int team, int position) const {
    const bool isBesieger = team == besieging();
    return (isBesieger ? part("StartPos/" + std::to_string(position + 1)) : anchor(team, position)).worldPlace();
}

void CWarfareFormation::playCameraClip(const char* clip, float blend) {
    if (auto* camera = MemWarCamera[0]->get<Animator>()) camera->play(clip, blend);
}

void CWarfareFormation::PlayWeaponCamera(Common::eTeamType team) {
    static constexpr const char* clips[2][2] = {{"SiegeCam_0", "SiegeCam_1"}, {"NewSiegeCam_1", "NewSiegeCam_0"}};
    const auto& weapons = battle().MemFormationWeapon[team];
    if (std::ranges::any_of(std::span(weapons).first(Define::WarfaceWeapon[team]), std::identity()))
        playCameraClip(clips[besieging()][team]);
}

void CWarfareFormation::EndWeaponCamera() { playCameraClip("Rest", 0.3f); }
void CWarfareFormation::playFallCamera() { playCameraClip("SiegeCam_3"); }

void CWarfareFormation::showWinners() {
    MemWarCamera[0]->show(false);
    MemWarCamera[2]->show();
}

// Not called by the game

void CWarfareFormation::EndIntroTutorialCamera() {
    MemWarCamera[4]->show(false);
    MemWarCamera[0]->show();
}
