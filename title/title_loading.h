#pragma once
#include "engine/widgets.h"

// Not used by the game: preloads the figures of soldiers and monsters.
class CTitleLoading {
public:
    void Init(Object& obj) { MemText = obj.get<Label>(); }
    float LoadChrAsset();  // returns the progress; since everything is loaded at once, always 1

    Ref<Label> MemText;
    std::vector<std::uint32_t> MemLoadAssetDataID;
};
