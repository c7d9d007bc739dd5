#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class CBurningCrusadeManager : public CSingleton<CBurningCrusadeManager> {
public:
    SBurningCrusade data;
    SEventMaterialItemData material;
    std::uint32_t MemProgDun = 5000001;  // the stage that is next, of seven
    struct {
        SBurningCrusadeAtk UserData;
        std::vector<SBurningCrusade_Soldier> SoldierData;
    } MemBCEnemyData;  // who waits there
    void SetData(const SBurningCrusade& told) { data = told; }
    void SetMaterial(const SEventMaterialItemData& told) { material = told; }
    bool IsHellOpen() const;  // a stage or a box from Monday to today is still to be had
};
