#include "data/item_tables.h"

#include "engine/log.h"

ItemTables::ItemTables() = default;

void columns(Columns& c, const CItemData& r) {
    c("code", r.Code);
    c("texture", r.TextureName);
    c("icon", r.IconNumber);
    c("type", r.Type);
    c("grade", r.Grade);
    c("stat1", r.StatValue1);
    c("stat2", r.StatValue2);
    c("stat3", r.StatValue3);
    c("enchantMax", r.LimitEnchant);
    c("materialExp", r.MaterialExp);
    c("enchantExp", r.EnchantExp);
    c("enchantGold", r.EnchantGold);
    c("upgrade", r.UpGradeID);
    c("upgradeCount", r.UpGradeValue);
    c("upgradeGold", r.UpGradeGold);
    c.since(4, "fixedUpgrade", r.FixUpGradeId);
    c.since(4, "fixedUpgradeGold", r.FixUpGradeGold);
    c("sell", r.SellGold);
    c("tooltip", r.TooltipType);
    c("name", r.Name);
}

void columns(Columns& c, const CItemOpData& r) {
    c("option", r.OptionID);
    c("stat", r.Option);
    c("min", r.NinValue);
    c("max", r.MaxValue);
    c("enchant", r.EnchatPlusValue);
}

void columns(Columns& c, const CItemMakeData& r) {
    c("make", r.MakeType);
    c("type1", r.MaterialType1);
    c("grade1", r.MaterialGrade1);
    c("count1", r.MaterialValue1);
    c("type2", r.MaterialType2);
    c("grade2", r.MaterialGrade2);
    c("count2", r.MaterialValue2);
    c("type3", r.MaterialType3);
    c("grade3", r.MaterialGrade3);
    c("count3", r.MaterialValue3);
    c("gold", r.MakeGold);
    c("grade4", r.MaterialGrade4);
    c("count4", r.MaterialValue4);
    c("type4", r.MaterialType4);
}

void columns(Columns& c, const CItemEquipUndoData& r) {
    c("grade", r.Grade);
    c("cost", r.Cost);
}

const char* faultOf(const CItemData& r) {
    const bool growthStone = r.Type >= Common::eItemType::eFriendstone_B && r.Type <= Common::eItemType::eFriendstone_S;
    return growthStone && (r.Grade < 1 || r.Grade > 5) ? "the grade of a growth stone must be between 1 and 5"
                                                       : nullptr;
}

std::vector<std::uint32_t> ItemTables::GetTypeItemList(Common::eItemType type) const {
    std::vector<std::uint32_t> codes;
    for (auto& item : MemItemDictionary)
        if (item.Type == type) codes.push_back(item.Code);
    return codes;
}

std::array<CBaseItem*, 5> ItemTables::GetMatrialItem(eMercenaryType type) const {
    using enum Common::eItemType;
    const auto wanted = type == eMercenaryType::Dealer      ? eFriendstone_D
                        : type == eMercenaryType::Tanker    ? eFriendstone_T
                        : type == eMercenaryType::Supporter ? eFriendstone_S
                                                            : eFriendstone_B;
    std::array<CBaseItem*, 5> stones{};
    for (auto& item : MemItemDictionary)
        if (item.Type == wanted && item.Grade >= 1 && item.Grade <= stones.size()) stones[item.Grade - 1] = &item;
    return stones;
}

CItemOpData* ItemTables::GetItemOption(std::uint32_t code, Common::eItemStat stat) const {
    for (auto option : GetItemOptionDictionary(code))
        if (option->Option == stat) return option;
    if (MemItemOptionDictionary.contains(code))
        Log::note("item option {} has no row for the stat {}", code, static_cast<int>(stat));
    else
        Log::note("there is no item option {}", code);
    return nullptr;
}

std::span<CItemOpData* const> ItemTables::GetItemOptionDictionary(std::uint32_t code) const {
    return MemItemOptionDictionary.group(code);
}
