#include "features/market/market.h"

#include "data/tables.h"
#include "features/market/calls.h"
#include "player/item_inventory_data_mgr.h"
#include "tests/fuzz.h"
#include "tests/game/sweep.h"
#include "tests/game/web_service.h"

namespace {
const SweepCase itemList{"CGUIBazzoItem", [] {}, "bazzoitemui"};
const SweepCase login{"CGUIBazzoPopup", [] {}, "bazzopopup"};
const SweepCase deposit{"CGUIBazzoDepositPopup", [] {}, "bazzodepositpopup"};
const SweepCase complete{"CGUIBazzoCompletePopup", [] {}, "bazzocompletepopup"};

// An item in the market, and a response that contains such items.
std::string item(const std::string& id, int code = 10003) {
    return fmt::format(R"({{"game_item_master_id":{},"game_item_id":"{}","purchased":"False","attribute_overrides":{{)"
                       R"("item_pk":"900001","level":3,"grade":"3","opt_code1":103,"opt_code2":113,"opt_stat1":0,)"
                       R"("opt_stat2":4,"opt_value1":20,"opt_value2":5,"exp":0}}}})",
                       code, id);
}
std::string response(const std::string& data) { return R"({"recv_data":)" + data + "}"; }

struct AtMarket : WebService {
    CItemInventoryDataMgr& bag = ownItems();
    ~AtMarket() override { server.m_bazzoHasAccount = 0; }
};
}

TEST_F(AtMarket, DepositSendsTheItemsValuesAsStrings) {
    const CItem deposited{.BaseItem = tables().GetBaseItem(10003),
                          .ItemPk = 5'000'000'000,
                          .OptionOneValue = 20,
                          .OptionTwoValue = 7,
                          .Expvalue = 9};
    bool done = false;
    respondWith("", [&] { Market::BazzoDepositSend(deposited, [&](bool ok) { done = ok; }); });
    EXPECT_TRUE(done);
    EXPECT_EQ(requests.at(0).get_header_value("Authorization"), "Bearer token");
    EXPECT_EQ(requests[0].body,
              R"({"account":"a>?~","game_master_id":"10003","itemId":"5000000000","attribute_overrides":)"
              R"({"eAttack":"7","level":"0","grade":"3","opt_code1":"103","opt_code2":"113",)"
              R"("opt_stat1":"0","opt_stat2":"0","opt_value1":"20","opt_value2":"7","exp":"9"}})");
}

TEST_F(AtMarket, AchievementIsReportedToTheMarketFirst) {
    int rewards = 0;
    const auto report = [&] { Market::reportAchievement(12, [&] { ++rewards; }); };
    respondWith("", report);  // without an account, the reward comes at once
    server.m_bazzoHasAccount = 1;
    respondWith("", report);
    unsetenv("HEARTHMARCH_MARKET_TOKEN");
    respondWith("", report);  // can't be sent without a token, so there is no reward
    EXPECT_EQ(rewards, 2);
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].target, "/api/app/bazzo/achievement?account=YT4_fg&aId=12");
}

TEST_F(AtMarket, LoginCodeIsEscapedInTheAddress) {
    respondWith(R"({"hasAccount":false,"otp":"../x?y"})", [] { Market::withAccount([] { ADD_FAILURE(); }); });
    advance(0.5f);
    tap("CGUIBazzoPopup", "Body/OK");
    EXPECT_EQ(Web::browsed(), server.BAZZO_HOME() + "/ott/log/..%2Fx%3Fy/");
}

TEST_F(AtMarket, ChosenItemIsReceivedEvenIfTheWindowIsGone) {
    std::vector<std::string> items;
    for (int i = 0; i < 90; ++i) items.push_back(item(std::to_string(i)));
    server.m_bazzoHasAccount = 1;
    respondWith(response(fmt::format("[{}]", fmt::join(items, ","))), Market::openItems);
    tap("CGUIBazzoItem", "GrowthBG/ItemList/Scrollview/Grid/item index:1");
    const int perLevel = tables().GetItemOption(103, Common::eItemStat::eAttack)->EnchatPlusValue;
    EXPECT_EQ(text("CGUIBazzoItem", "Left_Upgrade/Info/Info_02/2/Value"), std::to_string(20 + 3 * perLevel));
    Ref<ScrollView>(at("CGUIBazzoItem", "GrowthBG/ItemList/Scrollview"))->offset(1200);
    advance();
    respondWith(response(item("1")), [&] {
        tap("CGUIBazzoItem", "Left_Upgrade/Button");
        leave();
    });
    EXPECT_EQ(requests.back().body, R"({"account":"a>?~","game_item_id":"1"})");
    EXPECT_TRUE(bag.SearchItem(900001));
}

TEST_F(AtMarket, IncompleteResponseAddsNothing) {
    for (auto& text : {std::string(), std::string("[]"), response("{}"), response(item("1", 77)),
                       response(item("1", 50014)), std::string(200'000, '[') + std::string(200'000, ']')}) {
        bool failed = false;
        respondWith(text, [&] { Market::BazzoPickupSend("1", [&](bool ok) { failed = !ok; }); });
        EXPECT_TRUE(failed && !bag.SearchItem(900001)) << text.substr(0, 80);
    }
}

TEST_F(AtMarket, NothingIsKeptForAnotherAccount) {
    bool failed = false;
    respondWith(response(item("1")), [&] {
        Market::BazzoPickupSend("1", [&](bool ok) { failed = !ok; });
        server.SetAccountData("another");
    });
    EXPECT_TRUE(failed && !bag.SearchItem(900001));
    server.m_bazzoHasAccount = 1;
    CPlayerManager::GetInst().NewUserRewardNum = 3;
    server.Logout();
    EXPECT_EQ(server.m_bazzoHasAccount, 0);
    EXPECT_EQ(CPlayerManager::GetInst().NewUserRewardNum, -1);
}

TEST_F(AtMarket, ReturnedItemKeepsAllItsOptions) {
    auto text = item("1");
    text.insert(text.find(R"("exp")"), R"("opt_stat3":18,"opt_value3":6,)");
    respondWith(response(text), [&] { Market::BazzoPickupSend("1", [](bool) {}); });
    const auto returned = bag.GetAllItem(900001);
    ASSERT_TRUE(returned);
    EXPECT_EQ(std::pair(returned->OptionThree, returned->OptionThreeValue), std::pair(18u, 6));
}

using MarketFuzz = AtMarket;
TEST_F(MarketFuzz, SurvivesAnyResponse) {
    const auto read = [&](const std::string& bytes) {
        const auto owned = bag.MemItemDataList.size();
        bool taken = false;
        respondWith(bytes, [&] {
            server.m_bazzoHasAccount = 0;
            Market::withAccount([] {});
            Market::BazzoPickupSend("1", [&](bool ok) { taken = ok; });
            Market::BazzoOutboxListSend([](auto) {});
        });
        ASSERT_TRUE(taken || bag.MemItemDataList.size() == owned);
        ASSERT_FALSE(server.WEB_SENDING || CSceneLoadingManager::GetInst().IsLoadingOpen());
    };
    fuzz({response(item("1")), response("[" + item("1") + "]"), R"({"hasAccount":false,"otp":"abc"})"}, read, 300);
}
