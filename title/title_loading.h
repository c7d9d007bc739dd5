#pragma once
#include "engine/widgets.h"

// Preloads the figures of soldiers and monsters. Nothing uses this class.
class CTitleLoading {
public:
    void Init(Object& obj) { MemText = obj.get<Label>(); }
    float LoadChrAsset();  // returns the progress; since everything is loaded at once, always 1

    Ref<Label> MemText;
    std::vector<std::uint32_t> MemLoadAssetDataID;
};
