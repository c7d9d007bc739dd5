#pragma once
#include "battle/effects/field_layout.h"
#include "battle/engine/frame_battle.h"
#include "battle/rules/kinds.h"
#include "engine/log.h"
#include "engine/world.h"

// Where soldiers and weapons stand in a siege (content/resources/warfare).
class CWarfareFormation : public FieldLayout, public CSingleton<CWarfareFormation> {
public:
    Object& anchor(int team, int position) const override { return part(team, std::to_string(position + 1)); }
    vec3 entry(int team, int position) const override {  // the besiegers march in
        const bool marches = team == IFrameBattle::now()->mode().besiegers;
        return (marches ? part("StartPos/" + std::to_string(position + 1)) : anchor(team, position)).worldPlace();
    }
    Object& centre(int team, int row) const override { return part(team, "Cen" + std::to_string(team ? 1 : row + 1)); }

    void PlayWeaponCamera(Common::eTeamType) { notBuiltYet("the cameras of a siege"); }
    void playGateCamera() { notBuiltYet("the cameras of a siege"); }  // it has fallen
    void EndIntroTutorialCamera() { notBuiltYet("the cameras of a siege"); }

private:
    void find() override { MemFormation = World::find("FormationSetting_1(Clone)"); }
};
