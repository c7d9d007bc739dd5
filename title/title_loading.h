#pragma once
#include "engine/widgets.h"

// Loads figures ahead of their time.
class CTitleLoading {
public:
    void Init(Object& obj) { MemText = obj.get<Label>(); }
    float LoadChrAsset();  // how much of them is there: they are read at once, so all

    Ref<Label> MemText;
    std::vector<std::uint32_t> MemLoadAssetDataID;
};
