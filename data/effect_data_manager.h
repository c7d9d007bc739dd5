#pragma once
#include "data/store.h"

// The tables of battle effects: how they look, where they are placed, and how missiles fly.
class CEffectDataManager {
public:
    static CEffectDataManager& GetInstance();

    struct EffectData {
        std::uint32_t ID = 0;
        std::string_view MemName, MemEnemyName;        // templates, in lower case
        std::string_view MemWarfare, MemWarfareEnemy;  // the same in sieges and raids
        std::string_view MemDummyName;                 // attachment point on the character
        std::int32_t MemAttach = 0;   // whether it follows the attachment point; see content/tables/EffectData.txt
        std::int32_t MemEndTime = 0;  // duration in milliseconds; 0 or less if the effect stays
    };

    struct MissileData {
        std::uint32_t ID = 0;
        std::string_view MemName;  // template, in lower case
        std::int32_t MemType = 0;  // 1 flies straight to each target, 2 in an arc, 3 to one place for the whole side
        std::string_view MemDummyName, MemEndDummyName;  // attachment point on the attacker; the second isn't used
        glm::vec3 MemPos{}, MemEndPos{};
        float MemTime = 0, MemWarfareTime = 0;  // speed in world units per second; MemWarfareTime in sieges and raids
        std::uint32_t MemHitEffect = 0;
        float MemScale = 1;
    };

    struct CCharEffectData {
        std::uint32_t Code = 0;  // the soldier
        std::vector<std::string_view> EffectName;
    };

    // Each array holds the value for allies, then the one for enemies.
    struct CEffectPosData {
        std::uint32_t ID = 0;
        std::array<glm::vec3, 2> Pos{}, Rot{}, Scale{};
        std::array<glm::vec3, 2> WarfarePos{}, WarfareRot{}, WarfareScale{};
    };

    LastRow<&EffectData::ID> MemEffectData;
    LastRow<&MissileData::ID> MemEfcMissileData;
    Groups<&CCharEffectData::Code> MemCharEffectData;  // a soldier may have several rows; find() returns the first
    FirstRow<&CEffectPosData::ID> MemEffectPosData;

    CEffectPosData* GetEffecPos(std::uint32_t effect) const { return MemEffectPosData.find(effect); }

    // Not called by the game:
    const std::vector<std::string_view>* GetCharEffectData(std::uint32_t soldier) const;

private:
    CEffectDataManager();
};

void columns(Columns& c, const CEffectDataManager::EffectData& r);
void columns(Columns& c, const CEffectDataManager::MissileData& r);
void columns(Columns& c, const CEffectDataManager::CCharEffectData& r);
void columns(Columns& c, const CEffectDataManager::CEffectPosData& r);
bool finishRow(CEffectDataManager::EffectData& r);
bool finishRow(CEffectDataManager::MissileData& r);
