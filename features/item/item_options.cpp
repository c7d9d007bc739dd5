#include "features/item/item_options.h"

#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "ui/other_converter.h"

std::string optionName(std::uint32_t stat) {
    return COtherConverter::GetItemOptionName(static_cast<Common::eItemStat>(stat));
}

std::int32_t mainStatOf(const CItem& item) {
    return static_cast<std::int32_t>(CItemInventoryDataMgr::ItemUpGradetValue(item, 1));
}

void showWearer(Picture& face, const CItem& item) {
    const auto wearer = item.EquipPk ? roster().FindSoldierPKData(item.EquipPk) : nullptr;
    face.show(wearer && wearer->MemMercenaryBase);
    if (face.shown()) face.cell(wearer->MemMercenaryBase->MemTexture);
}

void ItemOptions::Line::set(std::uint32_t stat, std::int32_t amount) {
    show(amount != 0);
    name->text(optionName(stat));
    value->text(amount);
}

void ItemOptions::set(const CItem& item) {
    main.set(item.OptionOne, mainStatOf(item));
    main.show();
    second.set(item.OptionTwo, item.OptionTwoValue);
    third.set(item.OptionThree, item.OptionThreeValue);
    comparison->text("");
}
