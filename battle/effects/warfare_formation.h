#pragma once
#include "battle/effects/field_layout.h"
#include "battle/rules/kinds.h"

// The places of soldiers and weapons in a siege, and its cameras (content/resources/warfare).
class CWarfareFormation : public FieldLayout, public CSingleton<CWarfareFormation> {
public:
    Ref<Object> MemRootCamera;
    std::array<Ref<Object>, 6> MemWarCamera;  // the first shows the battle, the third its winners

    Object& anchor(int team, int position) const override { return part(team, std::to_string(position + 1)); }
    vec3 entry(int team, int position) const override;  // the besiegers march in; the others are in place
    Object& centre(int team, int row) const override { return part(team, "Cen" + std::to_string(team ? 1 : row + 1)); }

    void PlayWeaponCamera(Common::eTeamType team);  // films a volley, if this side has weapons
    void EndWeaponCamera();                         // shows the whole field again
    void playFallCamera();                          // films the fall of the town
    void showWinners();

    // Not called by the game:
    void EndIntroTutorialCamera();  // shows the battle after an introduction by the fifth camera

private:
    void find() override;
    void playCameraClip(const char* clip, float blend = 0);
};
