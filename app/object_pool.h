#pragma once
#include <fmt/core.h>

#include <array>

#include "engine/assets.h"
#include "engine/singleton.h"

// Not used by the game: keeps up to four backgrounds for loading screens, if the built-in assets contain any.
class CObjectPool : public CSingleton<CObjectPool> {
public:
    void PoolInLoadingBG() {  // loads them
        auto* builtin = Assets::builtin();
        for (int number = 1; auto& slot : MemLoadingBG) {
            const auto name = fmt::format("Textures/BG/LoadingBG_{:02}", number++);
            if (!slot && builtin) slot = builtin->share<Image>(name);
        }
    }
    std::shared_ptr<const Image> GetLoadingBG(int Index) const { return MemLoadingBG.at(Index); }  // null: none

    void DestroyInst() override {
        MemLoadingBG = {};
        CSingleton::DestroyInst();
    }

private:
    std::array<std::shared_ptr<const Image>, 4> MemLoadingBG;
};
