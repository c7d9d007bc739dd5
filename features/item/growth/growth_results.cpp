#include "features/item/growth/growth_results.h"

#include "features/item/item_options.h"
#include "player/item_inventory_data_mgr.h"
#include "ui/cards.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

std::string StrengthenResult::levelText() const {
    return fmt::format("[7FBF55]{}[FFD2AF] / {}", after.level, before.BaseItem->LimitEnchant);
}

std::string StrengthenResult::statText() const {
    return "[7FBF55]" + grouped(static_cast<int>(CItemInventoryDataMgr::NextItemUpGradetValue(before, after.level)));
}

namespace {
// Base of the popups that show an improved item and offer a way to the inventory.
class GrowthResultPopup : public INGUIWin {
protected:
    void showItem(const CItemData& kind, int level) {
        card.set(kind, level);
        name->text(kind.Name.localized());
    }

private:
    ItemCard card = at("Body/Card");
    Ref<Label> name = at("Body/Name");

    void Init() override {
        for (auto* button : {"Body/Button_X", "Body/OkBtn"}) closeOn(at(button));
        at("Body/InvenBtn")->onClick(InvenDelegate);
    }

    static void InvenDelegate() {
        CPopupManager::GetInst().ClosePopup();
        windows().ALLCloseWindow();
        windows().OpenWindow("CGUIInventoryWin");
    }
};

// Shows an item's level and main stat before and after it was strengthened.
class CItemgrowth_UI_Popup_Result : public GrowthResultPopup {
    Ref<Picture> MemExpProg = at("Body/Exp/Bar");
    Ref<Label> MemBar = at("Body/Exp/Value");
    Ref<Label> MemLv1 = at("Body/Level/Value"), MemLv2 = at("Body/Level/PlusValue");
    Ref<Label> statName = at("Body/Stat");
    Ref<Label> MemValue1 = at("Body/Stat/Value"), MemValue2 = at("Body/Stat/PlusValue");

    void Open(const Value& value) override {
        const auto result = value.get(StrengthenResult());
        const auto& [item, after] = result;
        showItem(*item.BaseItem, after.level);
        MemLv1->text(item.Level);
        MemLv2->text(result.levelText());
        statName->text(optionName(item.OptionOne));
        MemValue1->text(mainStatOf(item));
        MemValue2->text(result.statText());

        const bool highest = after.level == StrengthenResult::highestLevel;
        MemExpProg->fill(highest ? 1 : static_cast<float>(after.percent % 100) / 100);
        MemBar->text(highest ? "MAX" : fmt::format("{}%", after.percent % 100));
    }
};
const WindowClass<CItemgrowth_UI_Popup_Result> strengthened{"CItemgrowth_UI_Popup_Result"};

// Shows an item after its promotion.
class CItemgrowth_UI_Popup_Upgrade : public GrowthResultPopup {
    ItemOptions options = at("Body/ItemInfo");

    void Open(const Value& value) override {
        const auto item = value.get(ItemPtr());
        if (!item || !item->BaseItem) return;
        showItem(*item->BaseItem, item->Level);
        options.show(item->BaseItem->IsEquip());
        options.set(*item);
    }
};
const WindowClass<CItemgrowth_UI_Popup_Upgrade> promoted{"CItemgrowth_UI_Popup_Upgrade"};
}
