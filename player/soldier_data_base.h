#pragma once
#include <cstdint>
#include <memory>
#include <optional>

#include "data/soldier_tables.h"

struct CSkillBookData {
    std::int64_t pk_ = 0;
    std::uint16_t code_ = 0;
};

// One soldier of the player, or of another player who is looked at.
struct CSoldierDataBase {
    static inline const MercenaryBase none;

    const MercenaryBase* MemMercenaryBase = &none;  // its row of the soldier table; never null
    std::int64_t MemServerId = 0;
    std::int32_t MemLevel = 0;  // of enchantment: "+5"
    std::uint32_t MemExp = 0;
    std::int32_t MemLevel2 = 0;  // "Lv.5"
    std::uint32_t MemExp2 = 0;
    std::uint32_t MemBonusenchant = 0;
    std::int32_t MemTranscend = 0;
    bool MemNew = false;
    std::int32_t MemUseTime = 0;
    std::optional<CSkillBookData> MemEquipSkillBook = {};
    float MemBurningHP = 1;  // what the crusade has left of its hit points; at 0 it has fallen
};

// Whoever holds one may go on reading it after the soldier has left the roster.
using SoldierPtr = std::shared_ptr<CSoldierDataBase>;
