#include "features/formation/mokuza.h"

#include "app/asset_bundle.h"
#include "engine/assets.h"
#include "engine/world.h"

Object* Mokuza::create() {
    const auto* sphere = CLoadAssetBundle::GetInstance().LoadEffect("sphere");
    if (!sphere) return nullptr;
    auto& made = sphere->copy(World::root());
    made.add<Mokuza>().Init();
    return &made;
}

void Mokuza::Init() {
    object().layer("PlayerLobby");
    if (const auto* blob = Assets::builtin<Object>("Shadow/Blob1")) blob->copy(object()).scale(0.13f);
    MemShadow->toFront();
}
