#include "features/item/growth/item_upgrade_slot.h"

#include <algorithm>

#include "data/tables.h"
#include "features/item/growth/growth_effect.h"
#include "features/item/item_options.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

// During an upgrade animation, a long press has no effect, since the details would cover the result.
void showDetailsOnHold(Object& row, ItemPtr item) {
    row.onHold([item] {
        if (!GrowthEffect::isRunning()) windows().OpenWindow("NGUIItemUpgradePopup", item);
    });
}

std::string gradeBar(unsigned lit) { return "[F2B441]" + starsOf(lit) + "[4A5288]" + starsOf(6 - std::min(lit, 6u)); }

void NGUIItemUpgradeSlot::showItem(const CItem* item) {
    if (!item || !item->BaseItem) {
        setEmpty("place_item");
        m_EquipCharacterIcon->show(false);
        return MemInfoText->text("");
    }
    set(*item);
    showWearer(*m_EquipCharacterIcon, *item);
    if (item->BaseItem->IsSkillBook()) return MemInfoText->text("");
    const auto options = tables().GetItemOptionDictionary(item->BaseItem->StatValue1);
    MemInfoText->text(options.empty() ? "" : COtherConverter::GetItemOptionName(options.back()->Option), " ",
                      mainStatOf(*item));
}

void NGUIItemUpgradeSlot::SetEmptyData() {
    showItem(nullptr);
    setEmpty();
    onClick({});
    object().onHold({});
}

void NGUIItemUpgradeSlot::SetStrengthenData(const ItemPtr& item, const StrengthenChoice& choice, OnClick tapped) {
    const bool target = choice[0] == item->ItemPk;
    const bool material = !target && std::ranges::count(choice, item->ItemPk);
    const bool full = !std::ranges::count(choice, 0);
    const bool fits = choice[0] ? !item->EquipPk : ItemGrowth::canStrengthen(*item->BaseItem, item->Level);

    showItem(item.get());
    chosen->show(target);
    check->show(material);
    dim(!material && (full || !fits));
    onClick(std::move(tapped));
    showDetailsOnHold(object(), item);
}

void NGUIItemUpgradeSlot::SetPromotionData(const CItem& item, std::int64_t selected, OnClick tapped) {
    showItem(&item);
    chosen->show(item.ItemPk == selected);
    onClick(std::move(tapped));
}

void NGUIItemUpgradeSlot::SetBazzoItemData(std::uint32_t itemCode, int level, OnClick tapped) {
    showItem(nullptr);
    if (const auto* kind = tables().GetBaseItem(itemCode)) set(*kind, std::max(level, 0));
    onClick(std::move(tapped));
}
