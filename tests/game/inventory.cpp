// The inventory's sort orders, its locks, and visits to other players. Tests only what the walks don't cover.
#include "features/item/inventory/slot_purchase.h"
#include "features/item/inventory/sort_orders.h"
#include "features/item/inventory_mngr.h"
#include "features/social/friend_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

using namespace Common::SoldierKeys;
using Ids = std::vector<std::int64_t>;

namespace {
constexpr auto inventoryWin = "CGUIInventoryWin";

Value visit(const std::vector<SSoldierData>& soldiers) {
    friends().MemSaveInfoData.NicName = "Hazel";
    friends().MemFriendSoldier.clear();
    for (auto& one : soldiers)
        friends().MemFriendSoldier[one.soldier_pk] = CSoldierDataManager::ServerSoldierDataPasing(one, false);
    friends().MemFriendItem[902][0] = CItemInventoryDataMgr::ServerItemDataPasing(
        {.item_pk = 990, .item_code = 10014, .equiped_soldier = 902, .equiped_type = 1, .mainvalue = 40}, false);
    inventory().SetFriendSoldierInven();
    return std::string("Friend");
}

// Creates the list of soldiers, through which the inventory selects one.
void createSoldierList() {
    INGUIWinMgr::GetInst().Create("CGUIInvenCharScrollUI", "cguiinvencharscrollui", 5, Common::eSide::Center,
                                  Common::eWinType::Popup, false);
}
const SweepCase ownInventory{inventoryWin, createSoldierList};
const SweepCase visitedInventory{inventoryWin, [] {
                                     createSoldierList();
                                     return visit({{901, 2091, 3}, {902, 1017, 40, 0, 0, 12}});
                                 }};

struct Inventory : Lobby {
    Inventory() { inventory().DestroyInst(); }
    ~Inventory() override {
        inventory().DestroyInst();
        friends().DestroyInst();
    }

    // Gives the player soldiers with the keys 1 to 5: 1 is the leader, 3 is in the attack formation for sieges, 4 only
    // in the defence, which the sort orders ignore, and 5 is new.
    static void addFiveSoldiers() {
        using enum Common::eFormationSlot;
        roster().MemSoldierData.clear();
        roster().SelectServerSoldier(
            {{1, 1015, 1, 0, 0, 1}, {2, 1014, 1, 0, 0, 7}, {3, 2091, 1}, {4, 1014, 1, 0, 0, 7}, {5, 2091, 1, 0, 0, 2}});
        for (auto& [pk, soldier] : roster().MemSoldierData) soldier->MemNew = pk == 5;
        roster().ChangeLeader(1);
        for (auto slot : {Dungeon, ArenaAtt, HellDun}) roster().SetFormation(slot, {});
        roster().SetFormation(TownAtt, {3});
        roster().SetFormation(TownDef1Wave, {4});
    }
    template <class Order>
    static Ids sortedBy() {
        Ids keys{1, 2, 3, 4, 5};
        std::ranges::sort(keys, Order{}, [](auto pk) { return roster().FindSoldierPKData(pk); });
        return keys;
    }
    template <class Order>
    static Ids sortedForSale(Ids keys) {
        std::ranges::sort(keys, Order{}, [](auto pk) { return SellPopupInfo{pk}; });
        return keys;
    }
    void open(Value data = {}) {
        windows.OpenWindow(inventoryWin, std::move(data));
        advance(0.3f);
    }
};
}

TEST_F(Inventory, SortsSoldiers) {
    addFiveSoldiers();
    EXPECT_EQ(sortedBy<SoldierRankDownSort>(), (Ids{5, 3, 1, 4, 2}));
    EXPECT_EQ(sortedBy<Common::SoldierRankDownSort2>(), (Ids{1, 4, 2, 5, 3}));
    EXPECT_EQ(sortedBy<SoldierLevelDownSort>(), (Ids{5, 3, 4, 2, 1}));
    EXPECT_EQ(sortedBy<SoldierLevelUpSort>(), (Ids{5, 1, 3, 2, 4}));
    EXPECT_EQ(sortedBy<SoldierAttackUpSort>(), (Ids{3, 5, 2, 4, 1}));
    EXPECT_EQ(sortedForSale<Common::SellSoldierSort>({1, 2, 3, 4, 5}), (Ids{5, 2, 4, 1, 3}));
    inventory().MemLockList = {5};
    EXPECT_EQ(sortedForSale<Common::SellSoldierSort>({1, 2, 3, 4, 5}), (Ids{2, 4, 1, 3, 5}));
    inventory().MemLockList = {1, 3};
    EXPECT_EQ(sortedForSale<Common::SellSoldierSort>({1, 2, 3, 4, 5}), (Ids{5, 2, 4, 3, 1}));
}

TEST_F(Inventory, SortsItems) {
    ownItems().ClearItems();
    ownItems().AddItemList(
        {{1, 20003}, {2, 10002}, {.item_pk = 3, .item_code = 10002, .enchant = 4}, {4, 10003}, {5, 10022}}, false);
    inventory().SetEquipItemDataList(Common::eEquipTap::ALL);
    Ids listed;
    for (auto& item : inventory().MemItemDataList) listed.push_back(item->ItemPk);
    EXPECT_EQ(listed, (Ids{4, 3, 2, 5, 1}));
    EXPECT_EQ(sortedForSale<Common::SellItemSort>(listed), (Ids{5, 2, 3, 4, 1}));
}

TEST_F(Inventory, KeepsLocksAndSkipsInvalidKeys) {
    const auto key = std::to_string(player().userpk) + "_SoldierLock";
    Prefs::set(key, ",,12,abc,13");
    inventory().LoadSoldierLock();
    inventory().SoldierLock(501);
    inventory().SoldierUnlock(12);
    EXPECT_EQ(Prefs::get(key, ""), "13,501,");
}

TEST_F(Inventory, SlotsAreNotSoldBeyondTheLimit) {
    ownItems().ItemInvenCount = SlotPurchase::items.maxPlaces();
    SlotPurchase::items.offer();
    EXPECT_EQ(CPopupManager::GetInst().popup()->MemBody, GetString(97421));
}

TEST_F(Inventory, VisitShowsAnotherPlayersSoldiers) {
    enterLobby();
    open(visit({{901, 2091, 3}, {902, 1015, 20}, {-1, 1016, 30}}));
    EXPECT_EQ(text(inventoryWin, "TopBar/NameTex/Text"), "Hazel" + GetString(273));
    EXPECT_EQ(text(inventoryWin, "InvenBG/Info/Data/Level"), "Lv. 20");
    EXPECT_EQ(text(inventoryWin, "InvenBG/Info/Data/Info_Atk_Text/PlusValue"), " +40");
    EXPECT_FALSE(isVisible(inventoryWin, "InvenBG/BtnInfo/03_Btn_Sell"));

    windows.CloseWindow();
    open(visit({}));
    EXPECT_FALSE(isVisible(inventoryWin, "InvenBG/Info"));

    windows.CloseWindow();
    open();
    EXPECT_EQ(text(inventoryWin, "InvenBG/Info/Data/Level"), "Lv. 27");
    EXPECT_TRUE(isVisible(inventoryWin, "InvenBG/BtnInfo/03_Btn_Sell"));
}

TEST_F(Inventory, SelectsTheLeaderIfTheSelectedSoldierIsGone) {
    enterLobby();
    open();
    tap("CGUIInvenCharScrollUI", "Soldier_Scroll/Scrollview/Grid/item index:1");
    windows.OpenWindow("CUISelectContentsDunUI");
    advance();
    EXPECT_FALSE(isVisible("CGUIInvenCharScrollUI", "Soldier_Scroll"));
    roster().Delete(inventory().MemSelectID());
    windows.CloseWindow();
    EXPECT_EQ(text(inventoryWin, "InvenBG/Info/Data/Level"), "Lv. 27");
    EXPECT_TRUE(isVisible("CGUIInvenCharScrollUI", "Soldier_Scroll/Scrollview/Grid/item index:0/Cover"));
}

// Figures are flat drawings, which would be only a line from the side.
TEST_F(Inventory, TurnedFigureIsNeverSeenFromTheSide) {
    enterLobby();
    open();
    const auto width = [&] { return std::abs(at(inventoryWin, "InvenBG/Char_Pos/Model_Pos")->world()[0].x); };
    const float front = width();
    for (int i = 0; i < 10; ++i) {
        at(inventoryWin, "InvenBG/Char_Pos/ModelTouch")->touch()->drag({60, 0});
        EXPECT_FLOAT_EQ(width(), front);
    }
}

TEST_F(Inventory, UnavailableButtonsAreGrey) {
    enterLobby();
    open();
    const auto isGrey = [&](const char* button) {
        return Ref<Picture>(at(inventoryWin, button))->name() == "button_grey";
    };
    const auto expect = [&](bool leader, bool sell) {
        EXPECT_EQ(isGrey("InvenBG/BtnInfo/01_Btn_Leader"), leader);
        EXPECT_EQ(isGrey("InvenBG/BtnInfo/03_Btn_Sell"), sell);
    };
    expect(true, true);
    tap("CGUIInvenCharScrollUI", "Soldier_Scroll/Scrollview/Grid/item index:1");
    expect(false, false);
    tap("CGUIInvenEquipUI", "InvenEquip/btn_lock");
    expect(false, true);
    tap("CGUIInvenEquipUI", "InvenEquip/btn_lock");
    receive(C2G_SOLDIER_CHANGELEADER_ACK{.SoldierPK = inventory().MemSelectID()});
    expect(true, true);
}
