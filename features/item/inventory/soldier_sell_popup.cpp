#include "features/item/inventory/soldier_sell_popup.h"

#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "data/soldier_growth.h"
#include "data/tables.h"
#include "features/item/inventory/sell_each_popup.h"
#include "features/item/inventory_mngr.h"
#include "features/item/requests.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/in_formation.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "ui/exit_manager.h"

namespace {
const WindowClass<CInvenSoldierSell_Popup> known{"CInvenSoldierSell_Popup"};

constexpr unsigned highestCommonGrade = 4;
const NumberText limit{4953};

bool locked(std::int64_t soldier) { return inventory().MemLockList.contains(soldier); }

bool forSale(std::int64_t soldier) {
    return !roster().LeaderYtoN(soldier) &&
           std::ranges::none_of(roster().CheckDefencePKCheck(soldier), std::identity{});
}

bool isMaterial(const CItemData& kind) { return kind.Code >= 50025 && kind.Code <= 50027; }

// The text that warns against selling this soldier or item; 0: no warning is needed.
int warningOf(const CSoldierDataBase& soldier) {
    const auto& kind = *soldier.MemMercenaryBase;
    if (isInAttackFormation(soldier.MemServerId)) return 2105;
    const bool valuable = kind.MemRank > highestCommonGrade || roster().CheckSoldierEquipItem(soldier.MemServerId) ||
                          kind.MemSoldierType == eMercenaryBattleType::eAdventurer;
    return valuable ? 2301 : 0;
}
int warningOf(const CItem& item) { return item.BaseItem->Grade > highestCommonGrade ? 2326 : 0; }

void unlockPopup(PACKET request) {
    if (request != PACKET::C2G_SOLDIER_SALE_MULTI_REQ && request != PACKET::C2G_ITEM_SALE_MULTI_REQ) return;
    if (auto* popup = findBuiltWindow<CInvenSoldierSell_Popup>("CInvenSoldierSell_Popup")) popup->ReUpdate();
}
const Listener unanswered{News::requestGivenUp, unlockPopup};
}

void CInvenSoldierSell_Popup::CInvenSoldierSell_PopupBar::SetData(const SellPopupInfo& sold) {
    const auto soldier = roster().FindSoldierPKData(sold.SerID);
    if (!soldier) return setEmpty();
    set(*soldier);
    check->show(sold.BtnState);
    entry->show(standsInFormation(sold.SerID));
    lock->show(locked(sold.SerID));
}

void CInvenSoldierSell_Popup::InvenSoldierSell_Popup_Bar_equip::SetData(const SellPopupInfo& sold) {
    const auto item = ownItems().GetItem(sold.SerID);
    showItem(item.get());
    check->show(item && sold.BtnState);
}

void CInvenSoldierSell_Popup::Init() {
    for (auto* button : {"Body/Btn_X", "Body/Btn_Cancel"}) at(button)->onClick([this] { CloseDelegate(); });
    at("Body/check")->onClick([this] { SortBtn(); });
    at("Body/Btn_Ok")->onClick([this] {
        if (MemEndSellClose || MemCorver->shown()) return Click::Ignored;
        CheckBtn();
        return Click::Done;
    });
    MemTap.Init({2309, 2310},
                [this](int tab) { MemEndSellClose ? MemTap.choose(MemTapIdx) : openTab(static_cast<Tab>(tab)); });
    const auto fill = [this](auto& row, int i) {
        row.SetData(MemSellPopupList[i]);
        row.onClick([this, i] {
            const auto before = MemSelNum;
            ScrollBtn(MemSellPopupList[i]);
            return MemSelNum == before ? Click::Ignored : Click::Done;  // refusals and questions make no sound
        });
    };
    MemScroll.Init(0, fill);
    MemScroll2.Init(0, fill);
}

void CInvenSoldierSell_Popup::Open() {
    if (!MemEndSellClose) openTab(soldiers);
}

// A sale whose request hasn't been sent yet is cancelled.
void CInvenSoldierSell_Popup::Close() {
    if (!sale.done()) CSceneLoadingManager::GetInst().CloseRunLoading();
    sale.stop();
    MemEndSellClose = false;
    CExitManager::GetInst().SetCloseFlag(false);
}

void CInvenSoldierSell_Popup::CloseDelegate() {
    if (!MemEndSellClose) windows().ClouseWindow(MemClassName);
}

void CInvenSoldierSell_Popup::ReUpdate() {
    if (!MemOpen) return;
    MemEndSellClose = false;
    updateList();
    CExitManager::GetInst().SetCloseFlag(false);
}

// The lists

void CInvenSoldierSell_Popup::openTab(Tab tab) {
    MemTapIdx = tab;
    MemTap.choose(tab);
    MemSort = false;
    updateList();
}

void CInvenSoldierSell_Popup::SortBtn() {
    if (MemEndSellClose) return;
    MemSort = !MemSort;
    updateList();
}

void CInvenSoldierSell_Popup::updateList() {
    MemScroll.ReSelectData(0);
    MemScroll2.ReSelectData(0);
    MemSellPopupList.clear();
    if (MemTapIdx == soldiers) {
        for (auto& [key, soldier] : roster().MemSoldierData)
            if (forSale(key) && !(MemSort && Growth::isFodder(*soldier->MemMercenaryBase)))
                MemSellPopupList.push_back({key});
        std::ranges::sort(MemSellPopupList, Common::SellSoldierSort{});
    } else {
        for (auto& [key, item] : ownItems().MemItemDataList)
            if (item->BaseItem && !(MemSort && isMaterial(*item->BaseItem))) MemSellPopupList.push_back({key});
        std::ranges::sort(MemSellPopupList, Common::SellItemSort{});
    }
    at("Body/Scroll")->show(MemTapIdx == soldiers);
    at("Body/Scroll_item")->show(MemTapIdx == items);
    aurel.show(MemTapIdx == soldiers);
    MemCheckImg->show(MemSort);
    draw();
}

// Adds up the ticked entries, and redraws the totals and the list.
void CInvenSoldierSell_Popup::draw() {
    MemSelNum = MemSellGold = MemSellAurel = 0;
    for (auto& [key, ticked] : MemSellPopupList) {
        if (!ticked) continue;
        ++MemSelNum;
        if (MemTapIdx == items) {
            if (const auto item = ownItems().GetItem(key)) MemSellGold += item->BaseItem->SellGold;
        } else if (const auto soldier = roster().FindSoldierPKData(key)) {
            const auto& kind = *soldier->MemMercenaryBase;
            MemSellGold += tables().GetSoldierSellGold(kind.MemRank, soldier->MemLevel);
            MemSellAurel += kind.MemAurelLight;
        }
    }
    counter->text(MemSelNum, "/", limit());
    MemGold.set(Price::gold, MemSellGold);
    aurel.set(Price::aurelLight, MemSellAurel);
    MemCorver->show(MemSellGold < 1);
    auto& rows = MemTapIdx == soldiers ? static_cast<RowsBase&>(MemScroll) : MemScroll2;
    rows.ReSelectDataSavePos(static_cast<int>(MemSellPopupList.size()));
}

// Ticking

void CInvenSoldierSell_Popup::ScrollBtn(SellPopupInfo entry) {
    const auto key = entry.SerID;
    const auto soldier = MemTapIdx == soldiers ? roster().FindSoldierPKData(key) : nullptr;
    const auto item = MemTapIdx == items ? ownItems().GetItem(key) : nullptr;
    if (MemEndSellClose || (!soldier && !item)) return;
    if (entry.BtnState) return toggle(key);
    if (MemSelNum >= limit()) return void(notice(854, 4952));  // no more at once
    if (soldier && locked(key)) return void(notice(854, 5479));
    const int warning = soldier ? warningOf(*soldier) : warningOf(*item);
    if (!warning) return toggle(key);
    question(878, GetString(warning), 1448, [this, key] { toggle(key); });
}

void CInvenSoldierSell_Popup::tapAll(Tab tab) {
    if (tab != MemTapIdx) return;
    for (const auto& entry : std::vector(MemSellPopupList)) ScrollBtn(entry);
}

void CInvenSoldierSell_Popup::toggle(std::int64_t key) {
    const auto entry = std::ranges::find(MemSellPopupList, key, &SellPopupInfo::SerID);
    if (entry == MemSellPopupList.end()) return;
    entry->BtnState = !entry->BtnState;
    draw();
}

// Selling

void CInvenSoldierSell_Popup::CheckBtn() {
    using Question = CGUIInvensoldiersell_each_popup;
    if (MemEndSellClose) return;
    Question::ask(MemTapIdx == soldiers ? Question::Soldiers : Question::Items, MemSellAurel, MemSellGold,
                  [this] { SellBtn(); });
}

void CInvenSoldierSell_Popup::SellBtn() {
    CGUIInvensoldiersell_each_popup::dismiss();
    if (!MemOpen || MemEndSellClose || !MemSelNum) return;
    MemEndSellClose = true;
    CExitManager::GetInst().SetCloseFlag(true);
    sale = MemWin->start(sell());
}

Routine CInvenSoldierSell_Popup::sell() {
    CSceneLoadingManager::GetInst().OpenServerLoding();
    co_await realSeconds(0.5f);
    CSceneLoadingManager::GetInst().CloseRunLoading();

    std::vector<std::int64_t> keys;
    for (auto& [key, ticked] : MemSellPopupList)
        if (ticked) keys.push_back(key);
    std::erase_if(MemSellPopupList, [](auto& entry) { return entry.BtnState; });
    draw();
    MemTapIdx == items ? SendListItmSale(keys) : ListSoliderSale(keys);
}
