#pragma once
#include "battle/effects/field_layout.h"
#include "battle/rules/kinds.h"

// Where soldiers and engines stand in a siege, and what its cameras show (content/resources/warfare).
class CWarfareFormation : public FieldLayout, public CSingleton<CWarfareFormation> {
public:
    Ref<Object> MemRootCamera;
    std::array<Ref<Object>, 6> MemWarCamera;  // the first shows the battle, the third its winners

    Object& anchor(int team, int position) const override { return part(team, std::to_string(position + 1)); }
    vec3 entry(int team, int position) const override;  // the besiegers march in
    Object& centre(int team, int row) const override { return part(team, "Cen" + std::to_string(team ? 1 : row + 1)); }

    void PlayWeaponCamera(Common::eTeamType team);  // follows a volley, when there are engines to fire it
    void EndWeaponCamera();                         // shows the whole field again
    void playFallCamera();                          // the town is taken
    void showWinners();
    void EndIntroTutorialCamera();

private:
    void find() override;
    void film(const char* clip, float blend = 0);
};
