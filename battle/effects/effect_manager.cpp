#include "battle/effects/effect_manager.h"

#include "app/asset_bundle.h"
#include "battle/effects/field_layout.h"
#include "data/effect_data_manager.h"
#include "engine/animator.h"
#include "engine/assets.h"
#include "engine/letters.h"
#include "engine/log.h"
#include "engine/world.h"

namespace {
// How an effect is attached to its dummy, as numbered in the table.
enum Attach {
    atItsPlace,          // stays where the dummy was, unrotated; ignores the position from the table
    leftBehind,          // stays where the dummy was
    follows,             // moves with the dummy
    leftBehindMirrored,  // like leftBehind, and keeps the dummy's mirroring
    followsToo           // like follows
};

std::nullptr_t logError(const std::string& why) {
    Log::error("{}", why);
    return nullptr;
}

// Restores an effect's mirroring, which is lost when the scale from the table is applied.
void keepMirrored(Object& effect) {
    if (auto* bundle = Assets::builtin())
        effect.add<Animator>().clips(bundle->share<Clips>("EffectAnimation/EnermyEfc"));
}
}

CEffectManager::CachedEffect& CEffectManager::lookUp(std::string_view name) {
    auto entry = MemEfcAsset.find(name);
    if (entry == MemEfcAsset.end()) entry = MemEfcAsset.try_emplace(std::string(name)).first;
    auto& cached = entry->second;
    if (!cached.effect && !cached.missing) {
        cached.effect = CLoadAssetBundle::GetInstance().LoadEffect(lower(entry->first));
        cached.missing = !cached.effect;
    }
    return cached;
}

const Object* CEffectManager::findEffect(std::string_view name) { return lookUp(name).effect.get(); }

const Object* CEffectManager::LoadEffect(std::string_view name) {
    auto& cached = lookUp(name);
    if (cached.missing && !std::exchange(cached.logged, true))
        Log::error("LoadEffect NULL = {}: there is no such effect", name);
    return cached.effect.get();
}

const Object* CEffectManager::findBuffEffect(std::string_view name, bool enemy) {
    static constexpr const char* endings[] = {"_e", "_e_02", "", "_02"};
    for (auto* ending : std::span(endings).subspan(enemy ? 0 : 2))
        if (const auto* found = findEffect(std::string(name) + ending)) return found;
    return nullptr;
}

void CEffectManager::ALLDestroyAsset() {
    for (auto& [name, cached] : std::exchange(MemEfcAsset, {}))
        if (cached.effect) CLoadAssetBundle::GetInstance().DestroyAsset(lower(name));
}

Object* CEffectManager::Create(std::uint32_t efcID, Object* Dummy, float DelTime, int team) {
    if (!Dummy)
        return logError(fmt::format("Not Dummy Object EfcID = {}: the effect has no object to be attached to", efcID));
    const auto& tables = CEffectDataManager::GetInstance();
    const auto* row = tables.MemEffectData.find(efcID);
    if (!row) return logError(fmt::format("Not EffectData ID = {}: the table EffectData has no such effect", efcID));

    auto& field = FieldLayout::current();
    const int side = team != 0;
    const bool large = field.large();
    const auto name = large ? (side ? row->MemWarfareEnemy : row->MemWarfare) : side ? row->MemEnemyName : row->MemName;
    const float milliseconds = DelTime > 0 ? DelTime : static_cast<float>(row->MemEndTime);
    auto* effect = spawnEffect(findEffect(name), *Dummy, milliseconds / 1000);
    if (!effect)
        return logError(
            fmt::format("{}, Not Found Effect Data = //{}//: the effect's template is missing", efcID, name));

    const auto* position = tables.GetEffecPos(efcID);  // without a row, the effect stays on its dummy at scale 1
    const int attach = row->MemAttach;
    if (position && attach > atItsPlace && attach <= followsToo) {
        effect->place((large ? position->WarfarePos : position->Pos)[side]);
        effect->turn(glm::quat(glm::radians((large ? position->WarfareRot : position->Rot)[side])));
    }
    if (attach != follows && attach != followsToo) {
        const bool onField = attach >= atItsPlace && attach <= leftBehindMirrored;
        effect->moveTo(onField ? *field.MemFormation : World::root(), Keep::world);
        if (!onField || attach == atItsPlace) effect->turn(0);
        if (attach == leftBehindMirrored && effect->scale().x < 0) keepMirrored(*effect);
    }
    effect->scale(position ? (large ? position->WarfareScale : position->Scale)[side] : vec3(1));
    return effect;
}

Object* CEffectManager::CreateMissile(std::uint32_t efcID, Object* Dummy) {
    if (!Dummy) {
        Log::warning("Not Dummy Object EfcID = {}: the missile has no object to start from", efcID);
        return nullptr;
    }
    const auto* row = CEffectDataManager::GetInstance().MemEfcMissileData.find(efcID);
    if (!row) return logError(fmt::format("Not Found effectID = {}: the table MissileData has no such missile", efcID));
    auto* missile = spawnEffect(findEffect(row->MemName), *Dummy);
    if (!missile)
        return logError(
            fmt::format("Not Found Effect Data = {}: the template of missile {} is missing", row->MemName, efcID));
    missile->place(row->MemPos);
    missile->moveTo(*FieldLayout::current().MemFormation, Keep::world);
    missile->scale(row->MemScale);
    return missile;
}

Object* spawnEffect(const Object* effect, Object& parent, float seconds) {
    if (!effect) return nullptr;
    auto& made = effect->copy(parent);
    if (seconds > 0) made.destroy(seconds);
    return &made;
}

Object* spawnEffect(std::string_view name, Object& parent, float seconds) {
    return spawnEffect(CEffectManager::GetInst().LoadEffect(name), parent, seconds);
}

void aimAt(Object& missile, vec3 target) {
    const vec2 way = vec2(glm::inverse(missile.parent()->world()) * glm::vec4(target, 1)) - vec2(missile.place());
    if (!(glm::length(way) > 1e-6f)) return;
    // Missiles are drawn with their head at -x. Those that fly the other way are mirrored, so that they aren't upside
    // down.
    const bool back = way.x > 0;
    missile.turn(glm::degrees(back ? std::atan2(way.y, way.x) : std::atan2(-way.y, -way.x)));
    if (back) missile.turn(missile.turn() * glm::quat(0, 0, 1, 0));
}

// Not called by the game

const Clips* CEffectManager::LoadAnimator(std::string_view name) {
    const auto* clips = CLoadAssetBundle::GetInstance().LoadAnimator(lower(std::string(name)));
    return clips ? clips : logError(fmt::format("LoadEffect NULL = {}: there are no such clips", name));
}
