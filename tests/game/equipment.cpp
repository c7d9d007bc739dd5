#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "battle/engine/outfitter.h"
#include "features/item/inventory/soldier_sell_popup.h"
#include "features/item/inventory_mngr.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "ui/exit_manager.h"

namespace {
const std::string panel = "CGUIInvenEquipUI", seller = "CInvenSoldierSell_Popup";

struct Equipment : Lobby {
    static std::int64_t leader() { return roster().MemLeaderServerID; }
    void open(const std::string& window) {
        windows.OpenWindow(window);
        advance(0.4f);
    }
    static void fillBag(int count) {
        auto spare = *ownItems().GetChrEquipItemData(leader())[0];
        spare.EquipPk = spare.EquipPart = 0;
        for (spare.ItemPk = 5000; spare.ItemPk < 5000 + count; ++spare.ItemPk)
            ownItems().AddNewItem(std::make_shared<CItem>(spare));
    }
    CInvenSoldierSell_Popup& sellAllItems() {
        open(seller);
        tap(seller, "Body/Tap/Tap_equip");
        auto& popup = *windows.find<CInvenSoldierSell_Popup>(seller);
        popup.ALLSelectTap2();
        popup.CheckBtn();
        advance(0.4f);
        tap("CGUIInvensoldiersell_each_popup", "Body/Btn_Ok");
        return popup;
    }
};

TEST_F(Equipment, EquippedItemsCountInStatsAndInBattle) {
    enterLobby();
    open("CGUIInventoryWin");
    const auto shown = [&] { return text("CGUIInventoryWin", "InvenBG/Info/Data/Info_Atk_Text/PlusValue"); };
    const auto inBattle = [] {
        Fighter fighter;
        fighter.record = inventory().selectedSoldier()->MemMercenaryBase;
        fighter.MemPkID = leader();
        outfit(fighter);
        return fighter.outfit.Atk;
    };
    const auto weapon = ownItems().GetChrEquipItemData(leader())[0];
    const auto shownArmed = shown();
    const auto armed = inBattle();

    // ResultType 3 takes the weapon off, 1 puts it on.
    receive(C2G_ITEM_EQUIP_ACK{.ResultType = 3, .ChangeItemPK = weapon->ItemPk, .SoldierPK = leader()});
    EXPECT_NE(shown(), shownArmed);
    EXPECT_GE(armed - inBattle(), weapon->OptionOneValue);

    receive(C2G_ITEM_EQUIP_ACK{.ResultType = 1, .ChangeItemPK = weapon->ItemPk, .SoldierPK = leader(), .EquipType = 1});
    EXPECT_EQ(shown(), shownArmed);
    EXPECT_EQ(inBattle(), armed);
}

TEST_F(Equipment, SelectedItemIsComparedWithTheEquippedOne) {
    enterLobby();
    open("CGUIInventoryWin");
    auto item = std::make_shared<CItem>(*ownItems().GetChrEquipItemData(leader())[0]);
    const int worn = item->OptionOneValue;
    for (auto [more, mark] : {std::pair{0, ""}, {3, "▲3"}, {-2, "▼2"}}) {
        item->OptionOneValue = worn + more;
        inventory().PopupOpen(1, item);
        EXPECT_EQ(text(panel, "InvenEquip/ItemPopups/EquipPopup_1/ItemInfo/Stat_Text/ValuePlus"), mark);
    }
    inventory().PopupOpen(2, item);
    EXPECT_TRUE(isVisible(panel, "InvenEquip/ItemPopups/EquipPopup_2"));
}

TEST_F(Equipment, SkillBookShowsItsSkillAndLeadsToTheWorkshop) {
    enterLobby();
    open("CGUIInventoryWin");
    tap(panel, "InvenEquip/EqiupInfo/Tabs/EqiupTap_4");
    tap(panel, "InvenEquip/EqiupInfo/Scrollview/Grid/item index:0");
    EXPECT_NE(text(panel, "InvenEquip/ItemPopups/EquipPopup_1/SkillBookInfo"), "");
    tap(panel, "InvenEquip/ItemPopups/EquipPopup_1/Btn_Equip");
    EXPECT_EQ(popupText(), GetString(3138));  // soldiers can't wear books
    CPopupManager::GetInst().ClosePopup();
    advance();
    tap(panel, "InvenEquip/ItemPopups/EquipPopup_1/Btn_Upgrade");
    advance(0.4f);
    EXPECT_EQ(text("NGUIItemCraftSkillBook", "CraftSkillBook/Slot/Icon0/Stars"), "★★");
}

TEST_F(Equipment, ItemCannotBeTakenOffIfTheBagIsFull) {
    ownItems().ItemInvenCount = static_cast<int>(ownItems().MemItemDataList.size());
    enterLobby();
    open("CGUIInventoryWin");
    tap(panel, "InvenEquip/EquipPart/Equip_0");
    tap(panel, "InvenEquip/ItemPopups/EquipPopup_0/Btn_Equip");
    EXPECT_EQ(popupText(), GetString(887));
}

TEST_F(Equipment, SelectAllStopsAtTheLimit) {
    fillBag(20);
    enterLobby();
    open(seller);
    tap(seller, "Body/Tap/Tap_equip");
    windows.find<CInvenSoldierSell_Popup>(seller)->ALLSelectTap2();
    EXPECT_EQ(text(seller, "Body/Count"), "20/20");
    EXPECT_EQ(popupText(), GetString(4952));
}

TEST_F(Equipment, SelectAllSkipsLockedSoldiers) {
    for (auto& [key, soldier] : roster().MemSoldierData) inventory().MemLockList.insert(key);
    enterLobby();
    open(seller);
    windows.find<CInvenSoldierSell_Popup>(seller)->ALLSelectTap1();
    EXPECT_EQ(text(seller, "Body/Count"), "0/20");
    EXPECT_EQ(popupText(), GetString(5479));
    inventory().MemLockList.clear();
}

TEST_F(Equipment, ListsReturnToTheTopWhenItemsAreSoldOrUsed) {
    fillBag(80);
    enterLobby();
    open(seller);
    tap(seller, "Body/Tap/Tap_equip");
    const Ref<ScrollView> sold = at(seller, "Body/Scroll_item");
    sold->offset(300);
    receive(C2G_ITEM_SALE_MULTI_ACK{.SaleItemPK = {5000}});
    EXPECT_EQ(sold->offset(), 0);

    open("NGUIItemUpgrade");
    const Ref<ScrollView> strengthened = at("NGUIItemUpgrade", "GrowthBG/ItemList/Scrollview");
    strengthened->offset(300);
    receive(C2G_ITEM_ENCHANT_ACK{.ItemData = {.item_pk = 5002, .item_code = 10014}, .DeleteItemPKList = {5001}});
    advance(2);
    EXPECT_FALSE(CExitManager::GetInst().GetCloseFlag());
    EXPECT_EQ(strengthened->offset(), 0);

    strengthened->offset(300);
    open("CUIShopSummonUI");
    windows.ClouseWindow("CUIShopSummonUI");
    EXPECT_EQ(strengthened->offset(), 0) << "the list must return to the top after a visit to the shop";
}

TEST_F(Equipment, ClosingTheWindowEarlyCancelsTheSale) {
    enterLobby();
    sellAllItems();
    ASSERT_TRUE(CExitManager::GetInst().GetCloseFlag());
    windows.ClouseWindow(seller);
    EXPECT_FALSE(CSceneLoadingManager::GetInst().IsLoadingOpen());
    open(seller);
    tap(seller, "Body/Tap/Tap_equip");
    advance(1);
    EXPECT_TRUE(isVisible(seller, "Body/Scroll_item/Grid/item index:9"));
    EXPECT_FALSE(CExitManager::GetInst().GetCloseFlag());
}

TEST_F(Equipment, UnansweredSaleUnblocksTheScreen) {
    enterLobby();
    sellAllItems();
    advance(1);
    tap(seller, "Body/Btn_X");
    ASSERT_TRUE(windows.isOpen(seller));
    News::requestGivenUp.announce(PACKET::C2G_ITEM_SALE_MULTI_REQ);
    tap(seller, "Body/Btn_X");
    EXPECT_FALSE(windows.isOpen(seller));
}

// Jewels could only be combined into hearts, which are used only for awakening. No screen offers that.
TEST_F(Equipment, JewelsCannotBeCombined) {
    enterLobby();
    open("CUIMaterialStorageUI");
    for (auto* gem : {"03_Icon", "04_Icon"})
        tap("CUIMaterialStorageUI", std::string("Materia/Grid_Materia/01_Materia/Grid_Icon/") + gem);
    tap("CUIMaterialStorageUI", "Left_Mix/Button");
    EXPECT_EQ(popupText(), GetString(1074));  // the text says that no material is selected
}

TEST_F(Equipment, ResponseWithoutACombinedItemOnlyUpdatesTheStorage) {
    enterLobby();
    open("CUIMaterialStorageUI");
    const auto key = ownItems().GetStoneItemCodeSerchPK(50061);
    receive(C2G_MATERIALITEM_COMBINE_ACK{.MaterialItemDataList = {{key, 50061, 11}}, .ChangeMoney = 7});
    advance();
    EXPECT_EQ(text("CUIMaterialStorageUI", "Materia/Grid_Materia/02_Materia/Grid_Icon/01_Icon/Amount"), "11");
    EXPECT_EQ(player().Gold, 7);
    EXPECT_FALSE(windows.isOpen("CNGUIGetItemPopup"));
}
}
