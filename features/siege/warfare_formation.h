#pragma once
#include "battle/effects/field_layout.h"
#include "battle/rules/kinds.h"
#include "engine/log.h"
#include "engine/world.h"

// Where soldiers and weapons stand in a siege.
class CWarfareFormation : public FieldLayout, public CSingleton<CWarfareFormation> {
public:
    Object& anchor(int team, int position) const override { return part(team, std::to_string(position + 1)); }
    Object& centre(int team, int) const override { return range(team); }

    void PlayWeaponCamera(Common::eTeamType) { notBuiltYet("the cameras of a siege"); }
    void playGateCamera() { notBuiltYet("the cameras of a siege"); }  // it has fallen
    void EndIntroTutorialCamera() { notBuiltYet("the cameras of a siege"); }

private:
    void find() override {
        notBuiltYet("the field of a siege");
        MemFormation = World::find("FormationSetting_1(Clone)");
    }
};
