// Figures with their shadows, in battles and on other screens. When the player leaves the lobby, its models are
// unloaded, except those of soldiers in a formation. Some windows unload a model earlier.
#include <fmt/format.h>

#include "app/asset_bundle.h"
#include "app/frame_manager.h"
#include "battle/effects/scene_components.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "data/tables.h"
#include "engine/log.h"
#include "engine/world.h"
#include "player/soldier_data_manager.h"

const MercenaryBase* recordOf(std::uint32_t code) {
    const auto* record = tables().GetMercenaryData(code);
    if (!record) Log::error("Not Found MercenaryBase ID = {}: no soldier, monster or siege weapon has this code", code);
    return record;
}

namespace {
Object* newBlob() {
    const auto* blob = Assets::builtin<Object>("Shadow/Blob1");
    return blob ? &blob->copy(World::root()) : nullptr;
}

void hideOwnShadow(Object& model) {
    if (auto* shadow = model.child("Figure/Shadow")) shadow->show(false);
}

template <class Test>
bool standsInFormation(Test is) {
    for (int slot = 0; slot < static_cast<int>(Common::eFormationSlot::FormationMAX); ++slot)
        for (auto pk : roster().GetFormation(static_cast<Common::eFormationSlot>(slot)))
            if (const auto soldier = pk > 0 ? roster().FindSoldierPKData(pk) : nullptr)
                if (is(*soldier->MemMercenaryBase)) return true;
    return false;
}
}

Object* CCharMngr::Create(const std::string& resName, int variation) {
    const auto found = MemChrAsset.find(resName);
    if (found == MemChrAsset.end() || !found->second) {
        Log::error("Not Asset Name = {}: this figure isn't loaded", resName);
        return nullptr;
    }
    auto& model = found->second->copy(World::root());
    showRank(model.child("Figure/Body/Art"), variation);
    return &model;
}

void CCharMngr::showRank(Object* art, int rank) {
    auto* picture = art && rank ? art->find<Picture>() : nullptr;
    if (picture) picture->name(fmt::format("{}/{}", picture->name(), rank));
}

Object* CCharMngr::addBlobShadow(Object& model, vec3 scale) {
    const auto dummies = "Dummy_" + model.name();
    auto* feet = model.child(dummies + "/Dummy_R");
    auto* blob = feet ? newBlob() : nullptr;
    if (!blob) return nullptr;
    hideOwnShadow(model);
    blob->moveTo(*feet);
    blob->layer(feet->layer());
    blob->scale(scale);
    if (auto* follows = blob->get<CShadowPos>()) follows->MemDummy = model.child(dummies + "/Dummy_SHADOW");
    return blob;
}

Object* CCharMngr::LobbyCharCreate(std::uint32_t dataID, int option, bool shadow) {
    const auto* record = recordOf(dataID);
    if (!record) return nullptr;
    const bool engine = record->MemSoldierType == eMercenaryBattleType::eSiege;
    const auto name = engine ? std::to_string(dataID) : std::string(record->MemEName);
    CLoadAssetbundle_Chr::Load(name, record->MemVariation);
    auto* model = Create(name, record->MemVariation);
    if (!model) return nullptr;

    auto& figure = model->add<LobbyChr>();
    figure.Init(model->get<Animator>(), *model);
    hideOwnShadow(*model);
    if (auto* blob = shadow ? newBlob() : nullptr) figure.SetShadowObj(*blob);
    for (auto& child : model->children()) child->layer(option ? "PlayerTown" : "PlayerLobby");
    ++MemCharObjCnt[name];
    return model;
}

void CCharMngr::LoadWeaponOBJ(std::uint32_t dataID) {
    if (const auto* record = recordOf(dataID)) CLoadAssetbundle_Chr::Load(std::to_string(dataID), record->MemVariation);
}

void CCharMngr::DeleteCharAsset(const std::string& name) {
    using enum Common::eSceneID;
    MemChrAsset.erase(name);
    const auto scene = frames().GetNowSceneID();
    if (scene == Frame_Lobby || scene == Frame_Battle || scene == Frame_Warfare || scene == Frame_Arena)
        CLoadAssetBundle::GetInstance().DestroyAsset(name);
}

void CCharMngr::DeleteUnUsingCharAsset(const MercenaryBase& mer) {
    if (standsInFormation([&](auto& other) { return other.MemName.localized() == mer.MemName.localized(); })) return;
    const auto count = MemCharObjCnt.find(std::string(mer.MemEName));
    if (count == MemCharObjCnt.end()) return;
    count->second = std::max(count->second - 1, 0);
    if (count->second == 0) DeleteCharAsset(count->first);
}

void CCharMngr::DeleteUnusingCharAsset() {
    std::erase_if(MemChrAsset, [](auto& model) {
        if (standsInFormation([&](auto& soldier) { return soldier.MemEName == model.first; })) return false;
        CLoadAssetBundle::GetInstance().DestroyAsset(model.first);
        return true;
    });
    MemCharObjCnt.clear();
}

// Not called by the game

Object* CCharMngr::TownCharCreate(std::uint32_t dataID, std::uint32_t) {
    const auto* record = recordOf(dataID);
    auto* model = record ? Create(std::string(record->MemEName), record->MemVariation) : nullptr;
    if (!model) return nullptr;
    model->scale(1.8f);
    addBlobShadow(*model, vec3(0.17f));
    return model;
}

Object* CCharMngr::TownUnitCreate(std::uint32_t unitCode, int) {
    const auto* record = tables().GetMercenaryData(unitCode);
    return record ? Create(std::string(record->MemEName), 0) : nullptr;
}
