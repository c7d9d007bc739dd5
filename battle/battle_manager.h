#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "battle/map_layers.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/singleton.h"
#include "engine/widgets.h"

class CBattleManager : public CSingleton<CBattleManager> {
public:
    bool MemIntroBattle = false;  // the scripted siege of the first minutes
    Ref<Object> MemMapObj;
    Ref<CMeshColor> MemMapMeshColor;
    Colour MemAmbientLight;
    float MemTimeScale = 1;
    bool MemVibration = true;
    bool MemMecro = false;  // battles repeat by themselves
    void SetMecro(bool on) { MemMecro = on; }

    // How a soldier has grown by the battle, for the result screen.
    struct ClearExpSoldier {
        std::string name;
        std::int32_t maxLevel = 0, icon = 0;
        std::uint32_t oldExp = 0, newExp = 0, rank = 0;
    };
    ClearExpSoldier MemClearExpSoldier[5];
};
