#include "data/effect_data_manager.h"

#include "engine/log.h"

CEffectDataManager::CEffectDataManager() = default;

CEffectDataManager& CEffectDataManager::GetInstance() {
    static auto& instance = *new CEffectDataManager;
    return instance;
}

void columns(Columns& c, const CEffectDataManager::EffectData& r) {
    c("id", r.ID);
    c("template", r.MemName);
    c("enemy", r.MemEnemyName);
    c("siege", r.MemWarfare);
    c("siegeEnemy", r.MemWarfareEnemy);
    c("place", r.MemDummyName);
    c("attach", r.MemAttach);
    c("milliseconds", r.MemEndTime);
}

void columns(Columns& c, const CEffectDataManager::MissileData& r) {
    c("id", r.ID);
    c("template", r.MemName);
    c("type", r.MemType);
    c("from", r.MemDummyName);
    c("fromPos", r.MemPos);
    c("to", r.MemEndDummyName);
    c("toPos", r.MemEndPos);
    c("time", r.MemTime);
    c("siegeTime", r.MemWarfareTime);
    c("hitEffect", r.MemHitEffect);
    c("scale", r.MemScale);
}

void columns(Columns& c, const CEffectDataManager::CCharEffectData& r) {
    c("soldier", r.Code);
    c("effects", r.EffectName);
}

void columns(Columns& c, const CEffectDataManager::CEffectPosData& r) {
    c("id", r.ID);
    c("pos", r.Pos);
    c("rot", r.Rot);
    c("scale", r.Scale);
    c("siegePos", r.WarfarePos);
    c("siegeRot", r.WarfareRot);
    c("siegeScale", r.WarfareScale);
}

bool finishRow(CEffectDataManager::EffectData& r) {
    for (auto name : {&r.MemName, &r.MemEnemyName, &r.MemWarfare, &r.MemWarfareEnemy}) *name = lowerCase(*name);
    return true;
}

bool finishRow(CEffectDataManager::MissileData& r) {
    r.MemName = lowerCase(r.MemName);
    return true;
}

// Not called by the game

const std::vector<std::string_view>* CEffectDataManager::GetCharEffectData(std::uint32_t soldier) const {
    const auto row = MemCharEffectData.find(soldier);
    if (!row) Log::error("CharEffect NotID = {}", soldier);
    return row ? &row->EffectName : nullptr;
}
