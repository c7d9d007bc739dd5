#include "battle/opponent.h"
#include "data/tables.h"
#include "features/soldier/soldier_sheet.h"
#include "player/soldier_data_manager.h"
#include "ui/other_converter.h"

namespace {
using enum Common::eItemStat;
using enum Common::eToolTipArrowType;

// Shows a soldier of another player. Opened with a CServerMatchSoldierData.
class CGUIDuelSoldierInfoPopup : public SoldierSheet {
    CServerMatchSoldierData MemSoldierData;

    void Open() override {
        MemSoldierData = MemParamData.get(CServerMatchSoldierData{});
        const auto* kind = tables().GetMercenaryData(MemSoldierData.SoldierCode);
        if (!kind) return;
        MemSkillTex.useTooltip(Memtootip, {eBottomLeft, eBottomLeft, eBottomLeft});
        show(*kind, statsOf(*kind));
        MemCharLevel->text("");
        MemMaxLevel->text(MemSoldierData.Level2);
        MemCharEnchant->text("");
        for (int part = 0; auto& item : MemSoldierData.ItemData) {
            auto& card = MemItemTex[part++];
            if (const auto* worn = tables().GetItemData(item.ItemCode))
                card.set(*worn, item.ItemEnchant);
            else
                card.setEmpty();
        }
    }

    Stats statsOf(const MercenaryBase& kind) const {
        const int enchant = MemSoldierData.Level, level = MemSoldierData.Level2;
        const auto itemStat = [&](Common::eItemStat stat) { return MemSoldierData.ItemState[static_cast<int>(stat)]; };
        const auto withItems = [&](float own, Common::eItemStat flat, Common::eItemStat percent) {
            return own + itemStat(flat) + own * itemStat(percent) * 0.01;
        };
        using Soldiers = CSoldierDataManager;
        return {withItems(Soldiers::GetSoldierAttack(kind, enchant, level, false), eAttack, eAttackPer),
                withItems(Soldiers::GetSoldierDefence(kind, enchant, level, false), eDefance, eDefancePer),
                withItems(Soldiers::GetSoldierMaxHp(kind, enchant, level, false), eHeath, eHeathPer),
                itemStat(eAttackSpeed) + static_cast<float>(kind.MemAttackSpeed)};
    }

    void explainItem(int part) override {
        const auto& item = MemSoldierData.ItemData[part];
        const auto* kind = tables().GetItemData(item.ItemCode);
        if (!kind) return;
        if (part >= firstBook) return explainBook(part, MemSoldierData.ItemPasSkillCode[part - firstBook]);
        auto lines = fmt::format("{} {}", COtherConverter::GetItemOptionName(item.OptionType), item.OptionValue);
        for (int i : {0, 1})
            if (item.PlusOptionValue[i])
                lines += fmt::format("\n{} {}", COtherConverter::GetItemOptionName(item.PlusOptionType[i]),
                                     item.PlusOptionValue[i]);
        explain(part, kind->Name.localized(), lines);
    }
};

const WindowClass<CGUIDuelSoldierInfoPopup> known{"CGUIDuelSoldierInfoPopup"};
}
