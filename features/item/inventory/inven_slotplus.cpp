#include "features/item/inventory/inven_slotplus.h"

#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

static const WindowClass<CGUIInven_Slotplus> known{"CGUIInven_Slotplus"};

void CGUIInven_Slotplus::Init() {
    closeOn(at("Body/Btn_Close"));
    soldiers.button->onClick([] { SlotPurchase::soldiers.offer(); });
    items.button->onClick([] { SlotPurchase::items.offer(); });
}

void CGUIInven_Slotplus::DataUpdate() {
    soldiers.set(SlotPurchase::soldiers, roster().MemSoldierData.size(), "/");
    items.set(SlotPurchase::items, ownItems().MemItemDataList.size(), " / ");
}

void CGUIInven_Slotplus::Side::set(const SlotPurchase& places, std::size_t taken, std::string_view between) {
    count->text(taken, between, places.places());
    maximum->text(places.maxPlaces());
    price.set(Price::crystals, places.price());
    noMore->show(places.places() >= places.maxPlaces());
}
