#include "features/item/inventory/inventory_win.h"
#include "features/item/inventory/soldier_sell_popup.h"
#include "features/item/inventory_mngr.h"
#include "net/answer.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"

namespace {
const Answer<C2G_SOLDIER_CHANGELEADER_ACK> leader{
    [](const auto& ack) { roster().MainInvenChangeLeader(ack.SoldierPK); }};

const Answer<C2G_SOLDIER_SALE_ACK> soldOne{[](const auto& ack) { inventory().SoliderSela_Ack(ack); }};

// After a sale the sell popup ignores taps until ReUpdate is called, so a refusal must call it too.
const Answer<C2G_SOLDIER_SALE_MULTI_ACK> soldSeveral{
    [](const auto& ack) { inventory().SoliderSela_Ack(ack); },
    [](const auto& ack) {
        server().ErrorPopup(ack.Result);
        if (auto* popup = findOpenWindow<CInvenSoldierSell_Popup>("CInvenSoldierSell_Popup")) popup->ReUpdate();
    }};

void updateCrystals(const auto& ack) { CPlayerManager::GetInst().PlayerCash(ack.ChangeCash, ack.ChangeBuyCash); }

const Answer<C2G_USER_SOLDIERINVEN_UPGRADE_ACK> placesForSoldiers{[](const auto& ack) {
    updateCrystals(ack);
    roster().MemMaxSoldierCount = ack.ChangeSoldierInven;
    if (auto* window = findOpenWindow<CGUIInventoryWin>("CGUIInventoryWin")) window->SoldierInvenUpgrade();
}};

const Answer<C2G_USER_ITEMINVEN_UPGRADE_ACK> placesForItems{[](const auto& ack) {
    updateCrystals(ack);
    ownItems().ItemInvenCount = ack.ChangeItemInven;
    if (auto* window = findOpenWindow<CGUIInventoryWin>("CGUIInventoryWin")) window->InvenUpgrade();
}};
}
