#include "data/tables.h"
#include "features/shop/main/pack_win_base.h"
#include "features/shop/summon_mgr.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/open_window.h"

using namespace Common;

namespace {
void showSummoned(const char* window, Value summoned) { windows().OpenWindow(window, std::move(summoned)); }

void showSummoned(const SSoldierData& soldier) {
    const auto* kind = tables().GetMercenaryData(soldier.soldier_code);
    showSummoned(kind && kind->MemRank >= 4 ? "CUISummonChar1UI_R" : "CUISummonChar1UI_N", soldier);
}

void deliver(const C2G_SHOP_BUY_ACK& ack) {
    const auto showThanks = [&](int text = 918) { notice(917, text, Reward::bought(ack.Store_Index)); };
    switch (ShopItemType(ack.Type)) {
        using enum ShopItemType;
        case Gold: CPlayerManager::GetInst().PlayerGold(ack.Value); return showThanks();
        case Key: return showThanks();  // the keys arrive in a message of their own
        case WeekTicket: CPlayerManager::GetInst().DG_Ticket(ack.Value); return showThanks(1083);
        case MatrialCode: ownItems().AddMaterialItemList(ack.MaterialItemList); return showThanks();
        case Soldier11Gacha: return showSummoned("CUISummonChar11UI", ack.SoldierDataList);
        case Item11Gacha: return showSummoned("CUISummonEquip11UI", ack.ItemDataList);
        case SoldierGacha:
            if (!ack.SoldierDataList.empty()) showSummoned(ack.SoldierDataList.front());
            return;
        case ItemGacha:
            if (!ack.ItemDataList.empty()) showSummoned("CUISummonEquip1UI", ack.ItemDataList.front());
            return;
        default: return;
    }
}

void charge(const C2G_SHOP_BUY_ACK& ack) {
    switch (ShopCostType(ack.Cost_Type)) {
        using enum ShopCostType;
        case Cash: return CPlayerManager::GetInst().PlayerCash(ack.Cost_Value, ack.BuyCost_Value);
        case Gold: return CPlayerManager::GetInst().PlayerGold(ack.Cost_Value);
        case Honor: return CPlayerManager::GetInst().PlayerHonor(ack.Cost_Value);
        case ArenaPoint: return CPlayerManager::GetInst().PlayerArenaPoint(ack.Cost_Value);
        case Trophy: return CPlayerManager::GetInst().PlayerWarfareTrophy(ack.Cost_Value);
        case AurelLight: return CPlayerManager::GetInst().PlayerAurelLight(ack.Cost_Value);
        default: return;
    }
}

const Answer<C2G_SHOP_BUY_ACK> sale{[](const auto& ack) {
    ownItems().AddPremiumBuyIndexList(ack.Store_Index);
    deliver(ack);
    charge(ack);
    player().Mileage = ack.ChangeMileage;
    CPlayerManager::GetInst().ShopFreeDataSet(ack.ShopTimeBuy);
}};

// The player has paid. If the response can't be read, the player's data is requested again, which includes
// the purchase.
void bought(const C2G_SHOP_CASH_BUY_ACK& ack) { CGUISummonMgr::GetInst().ShopCashBuyAck(ack); }
const Answer<C2G_SHOP_CASH_BUY_ACK> purchase{bought, {}, [] { server().SendUserDataReq(); }};

const Answer<C2G_MILEAGE_BUY_ACK> mileage{[](const auto& ack) {
    showSummoned(ack.SoldierData);
    player().Mileage = 0;
}};

const Answer<C2G_CARAT_PACK_BUY_ACK> caratPack{[](const auto& ack) {
    CPlayerManager::GetInst().PlayerCash(ack.Carat, ack.BuyCarat);
    if (auto* list = findOpenWindow<CGUIPackWinBase>("CGUICaratPurchaseWin")) list->ScrollUpdate();
}};

const Answer<C2G_CARAT_ACCRUE_REWARD_ACK> accrualTaken{[](const auto& ack) {
    player().CaratReward = ack.Index;
    if (auto* list = findOpenWindow<CGUIPackWinBase>("CGUIAccumulateBonusWin")) list->ScrollUpdate();
}};

const Answer<C2G_CARAT_ACCRUE_INIT_ACK> accrualReset{[](const auto& ack) {
    player().CashSavePoint = ack.Accrue;
    player().CaratReward = ack.Type;
}};

const Answer<C2G_CARAT_ACCRUE_CHANGE_ACK> accrued{[](const auto& ack) { player().CashSavePoint = ack.AccrueCarat; }};
}
