#pragma once
#include "engine/singleton.h"
#include "protocol/records.h"

class CBurningCrusadeManager : public CSingleton<CBurningCrusadeManager> {
public:
    SBurningCrusade data;
    SEventMaterialItemData material;
    void SetData(const SBurningCrusade& told) { data = told; }
    void SetMaterial(const SEventMaterialItemData& told) { material = told; }
};
