#pragma once
#include "data/growth_tables.h"

namespace Common {
enum class eItemType {
    eNone = -1,
    eWeapon,
    eArmor,
    eAccessory,
    eSkillBook,
    eEquipmentstone,
    eFriendstone,
    eSiegestone,
    eRarestone,
    eFriendstone_B,
    eFriendstone_D,
    eFriendstone_T,
    eFriendstone_S
};
enum class eItemStat {
    eAttack,
    eDefance,
    eHeath,
    eAccuracy,
    eCritical,
    eCriticaldamage,
    eFlee,
    eCounter,
    eCasttime,
    eBlindresist,
    eFrostresist,
    eBurnsresist,
    eSilenceresist,
    eRestrictionresist,
    eBleedresist,
    eStunresist,
    ePoisionresist,
    eFearresist,
    eAllresist,
    eProtect,
    eAttackPer,
    eDefancePer,
    eHeathPer,
    eWeakPer,
    eWearkDamage,
    eAttackSpeed,
    eDamagePer,
    eElectricresist,
    eEnd
};
enum class eRareItemType {
    eRareWeapon,
    eRareArmor,
    eRareAccessory,
    eSkillBook_2,
    eSkillBook_3,
    eSkillBook_4,
    eSkillBook_5,
    eSkillBook_6,
    eSkillBook_7
};
}

// A kind of item: equipment, a skill book or a stone. Every item of the player points to its kind.
struct CItemData {
    std::uint32_t Code = 0;
    std::string_view TextureName;
    std::int32_t IconNumber = 0;
    Common::eItemType Type{};
    std::uint32_t Grade = 0;
    std::uint32_t StatValue1 = 0, StatValue2 = 0;  // codes of options
    std::uint32_t StatValue3 = 0;                  // code of a third option, or of a skill book's skill
    std::uint32_t LimitEnchant = 0;
    std::int64_t MaterialExp = 0;   // experience that it gives as material
    std::int64_t EnchantExp = 0;    // experience for each enchant level
    std::int32_t EnchantGold = 0;   // price of using one item as material
    std::uint32_t UpGradeID = 0;    // the next kind: the result of a promotion, of crafting, or of combining stones
    std::int32_t UpGradeValue = 0;  // how many stones combine into one of the next kind; below 1 if there is none
    std::int32_t UpGradeGold = 0;
    std::int32_t FixUpGradeId = 0;  // the result of a promotion that keeps the kinds of the options
    std::int32_t FixUpGradeGold = 0;
    std::int32_t SellGold = 0;
    std::int32_t TooltipType = 0;
    Localized<std::string_view> Name;

    bool IsEquip() const { return Type >= Common::eItemType::eWeapon && Type <= Common::eItemType::eAccessory; }
    bool IsSkillBook() const { return Type == Common::eItemType::eSkillBook; }
};
using CBaseItem = CItemData;
void columns(Columns& c, const CItemData& r);
const char* faultOf(const CItemData& r);

// The amount of a stat that an option gives.
struct CItemOpData {
    std::uint32_t OptionID = 0;
    Common::eItemStat Option{};
    std::int32_t NinValue = 0;
    std::int32_t MaxValue = 0;
    std::int32_t EnchatPlusValue = 0;  // increase per enchant level
};
void columns(Columns& c, const CItemOpData& r);

// A recipe for crafting. It uses up two skill books, or improves a piece of equipment, and takes the stones of
// materials 3 and 4. Material 1 gives the type and the grade of the books or the equipment; material 2 isn't used.
struct CItemMakeData {
    Common::eRareItemType MakeType{};
    Common::eItemType MaterialType1{};
    std::uint32_t MaterialGrade1 = 0;
    std::int32_t MaterialValue1 = 0;
    Common::eItemType MaterialType2{};
    std::uint32_t MaterialGrade2 = 0;
    std::int32_t MaterialValue2 = 0;
    Common::eItemType MaterialType3{};
    std::uint32_t MaterialGrade3 = 0;  // not a grade, but the code of a stone
    std::int32_t MaterialValue3 = 0;
    std::int32_t MakeGold = 0;
    std::uint32_t MaterialGrade4 = 0;  // not a grade, but the code of a stone
    std::int32_t MaterialValue4 = 0;
    Common::eItemType MaterialType4{};
};
void columns(Columns& c, const CItemMakeData& r);

// The price of taking an item of this grade off a soldier.
struct CItemEquipUndoData {
    std::int32_t Grade = 0;
    std::int32_t Cost = 0;  // in Aurel light
};
void columns(Columns& c, const CItemEquipUndoData& r);

struct ItemTables {
    ItemTables();
    LastRow<&CItemData::Code> MemItemDictionary;
    DistinctGroups<&CItemOpData::OptionID, &CItemOpData::Option> MemItemOptionDictionary;
    FirstRow<&CItemMakeData::MakeType> MemItemMakeDictionary;
    AllRows<CItemEquipUndoData> MemItemEquipUndoList;

    CItemData* GetItemData(std::uint32_t code) const { return MemItemDictionary.find(code); }
    CBaseItem* GetBaseItem(std::uint32_t code) const { return MemItemDictionary.find(code); }
    std::vector<std::uint32_t> GetTypeItemList(Common::eItemType type) const;
    std::array<CBaseItem*, 5> GetMatrialItem(eMercenaryType type) const;  // growth stones for soldiers, by grade
    CItemOpData* GetItemOption(std::uint32_t code, Common::eItemStat stat) const;
    std::span<CItemOpData* const> GetItemOptionDictionary(std::uint32_t code) const;
    CItemMakeData* GetItemMake(Common::eRareItemType type) const { return MemItemMakeDictionary.find(type); }
};
