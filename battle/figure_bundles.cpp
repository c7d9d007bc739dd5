#include "app/asset_bundle.h"
#include "battle/engine/char_mngr.h"

void CLoadAssetbundle_Chr::Load(const std::string& name, int variation) {
    auto& loader = CLoadAssetBundle::GetInstance();
    if (variation >= 0) loader.Load(name + "_" + std::to_string(variation), "Charactor");
    for (auto* part : {"_lobby", "_battle", ""}) loader.Load(name + part, "Charactor");
    if (auto* model = loader.LoadAsset<Object>(name, name)) CCharMngr::GetInst().MemChrAsset[name] = model;
}
