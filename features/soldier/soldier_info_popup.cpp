#include "data/soldier_growth.h"
#include "data/tables.h"
#include "features/soldier/soldier_sheet.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/other_converter.h"

namespace {
using Common::eItemStat;

std::string optionLines(const CItem& item) {
    const auto& kind = *item.BaseItem;
    std::string lines;
    const auto add = [&](std::uint32_t set, std::uint32_t stat, std::int32_t value) {
        if (const auto* row = tables().GetItemOption(set, static_cast<eItemStat>(stat)))
            lines += fmt::format("{}{} {}", lines.empty() ? "" : "\n", COtherConverter::GetItemOptionName(row->Option),
                                 value);
    };
    add(kind.StatValue1, item.OptionOne, item.OptionOneValue);
    if (item.OptionTwo) add(kind.StatValue2, item.OptionTwo, item.OptionTwoValue);
    if (item.OptionThree || kind.Grade > 6) add(kind.StatValue3, item.OptionThree, item.OptionThreeValue);
    return lines;
}

// Shows one of the player's soldiers. It is opened with the soldier's key.
class CGUISoldierInfoPopup : public SoldierSheet {
    std::array<std::optional<CItem>, 5> MemItemslot;

    void Open() override {
        const auto found = roster().FindSoldierPKData(MemParamData.get(std::int64_t{}));
        if (!found) return;
        const auto& soldier = *found;
        show(*soldier.MemMercenaryBase, statsOf(soldier));
        MemCharLevel->text("LV.", soldier.MemLevel2, "/");
        MemMaxLevel->text(Growth::levelCap(player().Level, soldier.MemTranscend));
        MemCharEnchant->text(soldier.MemTranscend ? fmt::format("+{}", soldier.MemTranscend) : "");
        showItems(soldier);
    }

    static Stats statsOf(const CSoldierDataBase& soldier) {
        const auto key = soldier.MemServerId;
        const auto rank = soldier.MemMercenaryBase->MemRank;
        const int enchant = soldier.MemLevel, level = soldier.MemLevel2;
        const auto worn = ownItems().SoliderEquipItemStatValue(key);
        const auto withItems = [&](float own, eItemStat stat) { return own + worn[static_cast<int>(stat)]; };
        return {withItems(roster().GetSoldierAttack(key, enchant, level, rank), eItemStat::eAttack),
                withItems(roster().GetSoldierDefence(key, enchant, level, rank), eItemStat::eDefance),
                withItems(roster().GetSoldierMaxHp(key, enchant, level, rank), eItemStat::eHeath),
                withItems(static_cast<float>(soldier.MemMercenaryBase->MemAttackSpeed), eItemStat::eAttackSpeed)};
    }

    void showItems(const CSoldierDataBase& soldier) {
        const auto worn = ownItems().GetChrEquipItemData(soldier.MemServerId);
        for (int part = 0; part < MemItemTex.size(); ++part) {
            auto& item = MemItemslot[part];
            item = worn[part] && worn[part]->BaseItem ? std::optional(*worn[part]) : std::nullopt;
            item ? MemItemTex[part].set(*item) : MemItemTex[part].setEmpty();
        }
        if (!soldier.MemEquipSkillBook) return;
        auto& book = MemSkillTex.MemPassiveSkill[1];
        book.setPassive(soldier.MemEquipSkillBook->code_);
        book.onClick([] {});  // a tap on the book's slot explains the skill
    }

    void explainItem(int part) override {
        const auto& item = MemItemslot[part];
        if (!item) return;
        const auto& kind = *item->BaseItem;
        if (part < firstBook)
            explain(part, kind.Name.localized(), optionLines(*item));
        else
            explainBook(part, kind.StatValue3);
    }
};

const WindowClass<CGUISoldierInfoPopup> known{"CGUISoldierInfoPopup"};
}
