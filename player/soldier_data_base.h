#pragma once
#include <cstdint>
#include <memory>
#include <optional>

#include "data/soldier_tables.h"

struct CSkillBookData {
    std::int64_t pk_ = 0;
    std::uint16_t code_ = 0;
};

// A soldier of the player, or of another player who is being viewed.
struct CSoldierDataBase {
    static inline const MercenaryBase none;

    const MercenaryBase* MemMercenaryBase = &none;  // its row in the soldier table; never null
    std::int64_t MemServerId = 0;
    std::int32_t MemLevel = 0;   // enchant level: "+5"
    std::uint32_t MemExp = 0;    // total experience for enchanting
    std::int32_t MemLevel2 = 0;  // level: "Lv.5"
    std::uint32_t MemExp2 = 0;   // total experience over all levels
    std::uint32_t MemBonusenchant = 0;
    std::int32_t MemTranscend = 0;
    bool MemNew = false;
    std::int32_t MemUseTime = 0;  // for sorting by last use; never set
    std::optional<CSkillBookData> MemEquipSkillBook = {};
    float MemBurningHP = 1;  // share of its hit points left in the crusade; 0 if it has fallen
};

// The holder can still read the soldier after it has left the roster.
using SoldierPtr = std::shared_ptr<CSoldierDataBase>;
