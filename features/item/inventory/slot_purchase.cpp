#include "features/item/inventory/slot_purchase.h"

#include "data/formula.h"
#include "data/text_marks.h"
#include "features/item/requests.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"

const SlotPurchase SlotPurchase::soldiers{false}, SlotPurchase::items{true};

int SlotPurchase::places() const { return forItems ? ownItems().ItemInvenCount : roster().MemMaxSoldierCount; }

int SlotPurchase::maxPlaces() const { return static_cast<int>(NumberText(forItems ? 4058 : 4057)()); }

int SlotPurchase::price() const {
    return static_cast<int>(CAurelFunction::FunctionA(GetString(2724), {double(places())}).value_or(0));
}

void SlotPurchase::offer() const {
    if (forItems && places() >= maxPlaces())
        return void(notice(854, 97421));  // for soldiers, the windows with the buttons check this
    question(854, filled(GetString(forItems ? 883 : 892), "<c>", price()), 836, [this] { SoltExtendBtn(); });
}

void SlotPurchase::SoltExtendBtn() const {
    using Content = CContentOpenManager;
    if (forItems) navi().QuestNaviClear();
    if (!Content::GetInst().CheckContentOpen(forItems ? Content::ItemInvenSlot : Content::SoldierInvenSlot))
        notice(854, 882);  // not available at the moment
    else if (player().Cash() < price())
        navi().PopupOpen(Common::eNaviPopUpType::Cash);
    else if (forItems)
        SendItemInvenAdd();
    else
        SendSoldierInvenAdd();
}
