#include "app/news.h"
#include "data/shop_rules.h"
#include "data/tables.h"
#include "features/quest/event_manager.h"
#include "features/shop/main/shop_scroll_bar.h"
#include "features/shop/purchase.h"
#include "features/shop/shop_tabs.h"
#include "features/shop/summon_mgr.h"
#include "player/item_inventory_data_mgr.h"
#include "tests/data/samples.h"
#include "tests/game/lobby.h"
#include "ui/popup_manager.h"

using namespace Common;
using namespace std::chrono_literals;

namespace {
struct MainShop : Lobby {
    static constexpr auto shop = "CGUIShopNormalUI";
    CItemInventoryDataMgr& bag = ownItems();

    void openShop(ShopTapName tab) {
        enterLobby();
        windows.OpenWindow(shop, tab);
        advance(1);
    }
    static std::string row(int index) { return fmt::format("ShopBG/ShopList/Scrollview/Grid/item index:{}", index); }
    std::string price(int index) { return text(shop, row(index) + "/Price/Label"); }
    static void receivePurchase(int index) { CGUISummonMgr::GetInst().ShopCashBuyAck({.Store_Index = index}); }
};

TEST_F(MainShop, PacksShowTheirPriceAndHowManyWereBought) {
    openShop(ShopTapName::ePackage);
    const auto soldOut = GetString(3112), stillGrowing = GetString(3111);
    const struct {
        int package, row;
        std::string price, count;
    } steps[] = {{10000001, 2, "¥2,400", "0/1"},    {10000002, 2, "¥5,400", "0/1"}, {10000003, 2, soldOut, "1/1"},
                 {10000041, 1, "¥1,200", "1/3"},    {10000041, 1, "¥1,200", "2/3"}, {10000041, 1, soldOut, "3/3"},
                 {10000051, 0, stillGrowing, "1/1"}};
    for (auto& step : steps) {
        SCOPED_TRACE(fmt::format("after the purchase of package {}", step.package));
        receivePurchase(step.package);
        advance();
        EXPECT_EQ(price(step.row), step.price);
        EXPECT_EQ(text(shop, row(step.row) + "/limit/Label_number"), step.count);
        EXPECT_EQ(at(shop, row(step.row) + "/Price")->get<Picture>()->name() == "button_plain", step.price == soldOut);
    }
    EXPECT_TRUE(isVisible(shop, row(0) + "/New"))
        << "the pack must be marked while the reward for level 10 can be collected";
    events().MemEventType3 = {};
}

TEST_F(MainShop, TimedFreeOfferNeedsNoMoney) {
    player().FreeCash = player().BuyCash = 0;
    player().MemShopFreeTime[13000] = now() + 60s;
    openShop(ShopTapName::eGold);
    EXPECT_TRUE(isVisible(shop, row(0) + "/FreeSet/Time_Text") && isVisible(shop, row(0) + "/Price"));
    player().MemShopFreeTime[13000] = now() - 1s;
    advance();
    EXPECT_TRUE(isVisible(shop, row(0) + "/FreeSet/Price") && !isVisible(shop, row(0) + "/Price"));
    tap(shop, row(0) + "/BG");
    EXPECT_TRUE(popupText().starts_with("[FF7D42]")) << "the question about a free offer must not name a price";
}

TEST_F(MainShop, PassIsOfferedAgainOnceItHasExpired) {
    player().MonthPaymentDay = now() + 60s;
    openShop(ShopTapName::ePackage);
    EXPECT_TRUE(isVisible(shop, row(4) + "/period") && !isVisible(shop, row(4) + "/Price"));
    player().MonthPaymentDay = now() - 1s;
    advance();
    EXPECT_TRUE(!isVisible(shop, row(4) + "/period") && isVisible(shop, row(4) + "/Price"));
}

TEST_F(MainShop, OfferThatBecomesFreeDuringTheQuestionIsFree) {
    createConnection();
    player().FreeCash = 100;
    player().MemShopFreeTime[13000] = now() + 60s;
    openShop(ShopTapName::eGold);
    tap(shop, row(0) + "/BG");
    player().MemShopFreeTime[13000] = now() - 1s;
    tap("CPopup", "PopupBg/OkBtn");
    const auto purchase = pendingRequest<C2G_SHOP_BUY_REQ>();
    EXPECT_TRUE(purchase && purchase->FreeBuy);
    server().DestroyInst();
}

TEST_F(MainShop, PlayerIsAskedAgainIfASaleEndsDuringTheQuestion) {
    auto& sales = CContentOpenManager::GetInst().MemEventOpenList;
    player().FreeCash = 100;
    sales = 1 << 10;  // gold is cheaper
    openShop(ShopTapName::eGold);
    const auto salePrice = price(0);
    tap(shop, row(0) + "/BG");
    sales = 0;
    tap("CPopup", "PopupBg/OkBtn");
    advance();
    EXPECT_NE(price(0), salePrice);
    EXPECT_THAT(popupText(), testing::HasSubstr(price(0)));
}

TEST_F(MainShop, OffersComeAndGoWithTheirEvent) {
    openShop(ShopTapName::eLimit);
    for (const bool runs : {true, false}) {
        events().MemEventList = {{EVENT_TYPE::GOLDENWEEK, {}, now() + (runs ? 1h : 0h), 1}};
        advance(0.5f);
        EXPECT_EQ(isVisible(shop, row(2)), runs);
    }
    events().MemEventList.clear();
}

TEST_F(MainShop, OnlyCrystalSummonsWarnAboutTheFullGauge) {
    player().Mileage = Shop::mileageGoal();
    player().Honor = player().FreeCash = 5000;
    const auto questionAbout = [&](std::uint32_t offer) {
        Shop::offerToBuy(*tables().GetShopData_byCode(offer), {.warnsOfFullGauge = true});
        const auto question = popupText();
        CPopupManager::GetInst().ClosePopup();
        advance();
        return question;
    };
    constexpr int gaugeIsFull = 553;
    EXPECT_EQ(questionAbout(4000), GetString(gaugeIsFull));
    EXPECT_NE(questionAbout(2000), GetString(gaugeIsFull))
        << "a summon for honour must not warn about the gauge, which it doesn't fill";
}

TEST_F(MainShop, PackForAHigherLevelDoesNotAskForCrystals) {
    constexpr auto packs = "CGUICaratPurchaseWin";
    player().Level = 1;
    player().FreeCash = player().BuyCash = 0;
    enterLobby();
    windows.OpenWindow(packs);
    advance(0.5f);
    tap(packs, "Body/Scroll/Grid/item index:2/Btn_OK");
    EXPECT_EQ(CPopupManager::GetInst().popup()->purpose, CPopupData::Purpose::error);
}

TEST_F(MainShop, PurchaseLimitsResetWhileThePlayerIsOnline) {
    const auto purchasesAfter = [&](DateTime midnight, int daysLater = 1) {
        News::dayBegan.announce({.NextTime = midnight});
        bag.MemPremiumBuyIndexList = {
            {16002, 1}, {18000, 1}, {18001, 1}, {10000071, 1}};  // limits per month, day and week, and forever
        News::dayBegan.announce({.NextTime = midnight + std::chrono::days(daysLater)});
        std::vector<int> offers;
        for (auto [offer, count] : bag.MemPremiumBuyIndexList) offers.push_back(offer);
        return offers;
    };
    EXPECT_EQ(purchasesAfter({2024, 5, 2}), (std::vector{16002, 18001, 10000071}));
    EXPECT_EQ(purchasesAfter({2024, 5, 6}), (std::vector{16002, 10000071}))
        << "a Monday must reset the daily and the weekly limits";
    EXPECT_EQ(purchasesAfter({2024, 5, 6}, 2), (std::vector{16002, 10000071}))
        << "weekly limits must also be reset if the device has slept through Monday";
    EXPECT_EQ(purchasesAfter({2024, 6, 1}), (std::vector{18001, 10000071}))
        << "the first of a month must reset the daily and the monthly limits";
}

TEST_F(MainShop, RowShowsOneIconAndOnePointer) {
    openShop(ShopTapName::eKey);
    CGUIShopScroll_Bar bar;
    bar.put(at(shop, row(0)));
    bar.ItemIconType(4);
    bar.ItemIconType(6);
    bar.CreateFinger();
    bar.CreateFinger();
    const Ref<Picture> icon = bar.at("Icon");
    EXPECT_EQ(icon->cell(), 4);
    EXPECT_EQ(icon->object().children().size(), 1u);
}

TEST_F(MainShop, PurchasesForHonourAreCounted) {
    bag.AddHonorItemList({4, 2});
    EXPECT_EQ(CGUIShopScroll_Bar::HonorItemBuyCount(4), 2);
    EXPECT_EQ(CGUIShopScroll_Bar::HonorItemBuyCount(5), 0);
}

TEST(ShopTable, ReturnsTheRowsOfTheRunningEvent) {
    const auto& tables = loadGame();
    const DateTime start(2024, 5, 5, 12);
    events().MemEventList = {{EVENT_TYPE::SHOP, start, start + 1h, 2.9f}};
    for (auto [time, event] : {std::pair{start - 1s, 1u}, {start, 2u}, {start + 1h, 1u}}) {
        CTimeManager::GetInst().DestroyInst();
        CTimeManager::GetInst().SetServerTime(time.ticks);
        EXPECT_EQ(tables.GetShopData(4).at(0)->EventCode, event);
    }
    events().DestroyInst();
}
}
