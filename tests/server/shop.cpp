#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
using std::chrono::days;

struct ServerShop : ServerWorld {
    C2G_SHOP_BUY_ACK buy(int offer, bool free = false) { return ask<C2G_SHOP_BUY_ACK>(C2G_SHOP_BUY_REQ{offer, free}); }
    C2G_SHOP_CASH_BUY_ACK buyForMoney(int offer) { return ask<C2G_SHOP_CASH_BUY_ACK>(C2G_SHOP_CASH_BUY_REQ{offer}); }
    auto claim(std::int64_t step) { return ask<C2G_CARAT_ACCRUE_REWARD_ACK>(C2G_CARAT_ACCRUE_REWARD_REQ{step}); }
    auto buyPack(int index) { return ask<C2G_CARAT_PACK_BUY_ACK>(C2G_CARAT_PACK_BUY_REQ{index}); }
    auto spendMileage() { return ask<C2G_MILEAGE_BUY_ACK>(C2G_MILEAGE_BUY_REQ{1}); }

    std::vector<int> mails() const {
        std::vector<int> codes;
        for (auto& mail : user().data.MailBoxDataList) codes.push_back(mail.rewardcode);
        return codes;
    }
    void event(EVENT_TYPE type, float value) {
        world->events.push_back({.eventtype = static_cast<std::int16_t>(type),
                                 .value = value,
                                 .starttime = DateTime(world->now.day()),
                                 .end_hour = 23});
    }
};

TEST_F(ServerShop, ARefusalChangesNothing) {
    play("returning", {"cash=99", "boughtCash=400", "soldierRoom=20", "itemRoom=20", "newcomerDays=0", "level=5"});
    const auto before = encode(user().data);
    EXPECT_EQ(buy(1).Result, ERR_SHOPBASE_NONEXISTENT);
    EXPECT_EQ(buy(12000).Result, ERR_SHOPBASE_NONEXISTENT) << "an offer for real money must not be sold for crystals";
    EXPECT_EQ(buy(19000).Result, ERR_SHOPBASE_NONEXISTENT)
        << "an offer of the market day must be refused on other days";
    EXPECT_EQ(buy(100001).Result, ERR_SHOPBASE_NONEXISTENT)
        << "an offer of the golden week must be refused outside of it";
    EXPECT_EQ(buy(13002).Result, ERR_USER_WANT_CASH);
    EXPECT_EQ(buy(4000).Result, ERR_SOLDIER_INVEN_OVER);
    EXPECT_EQ(buy(7000).Result, ERR_ITEM_INVEN_OVER);
    EXPECT_EQ(buy(6000, true).Result, ERR_NOT_FREESHOP_TIME);
    EXPECT_EQ(buyForMoney(13000).Result, ERR_SHOPBASE_NONEXISTENT)
        << "an offer for crystals must not be sold for real money";
    EXPECT_EQ(buyForMoney(32000).Result, ERR_SHOPBASE_NONEXISTENT)
        << "a row that only stands for the packs must not be sold";
    EXPECT_EQ(buyForMoney(10000002).Result, ERR_SHOP_ERROR);
    EXPECT_EQ(buyForMoney(10000081).Result, ERR_SHOP_TIMEOVER);
    EXPECT_EQ(spendMileage().Result, ERR_USER_WANT_MILEAGEPOINT);
    EXPECT_EQ(buyPack(2).Result, ERR_BUY_LEVEL_LACK);
    EXPECT_EQ(buyPack(9).Result, ERR_SHOPBASE_NONEXISTENT);
    EXPECT_EQ(claim(2).Result, ERR_LACK_CARAT_ACCRUE_NOT_REWARD);
    EXPECT_EQ(claim((1ll << 32) + 1).Result, ERR_NOFIND_REWARD);
    EXPECT_EQ(encode(user().data), before);
}

TEST_F(ServerShop, EveryOfferCanBeBought) {
    play("returning", {"cash=99999", "aurelLight=9999", "medals=9999", "trophies=9999"});
    event(EVENT_TYPE::SHOP, 2);
    event(EVENT_TYPE::GOLDENWEEK, 1);
    for (int tab = 1; tab <= 10; ++tab) {
        const auto offers = tables().GetShopData(tab, tab < 3 ? 1 : 2, true);
        EXPECT_FALSE(offers.empty()) << tab;
        for (auto* offer : offers) {
            const int index = offer->StoreIndex;
            if (index >= 31000 && index <= 32500) continue;  // these rows only open windows with packages
            if (offer->CostType == Common::ShopCostType::Pay) {
                EXPECT_EQ(buyForMoney(index).Result, 0) << index;
                continue;
            }
            const auto ack = buy(index);
            EXPECT_EQ(ack.Result, 0) << index;
            EXPECT_EQ(ack.MaterialItemList.size(), offer->ItemType == Common::ShopItemType::MatrialCode) << index;
        }
    }
    for (const int index : tables().MemShopPremiumData.keys()) EXPECT_EQ(buyForMoney(index).Result, 0) << index;
    EXPECT_EQ(user().own().premiumcode, 10000003);
}

TEST_F(ServerShop, SummonsAddTheirPriceToTheMileage) {
    play("returning", {"cash=500", "boughtCash=400", "mileage=2200", "playEvents=2048"});
    const auto free = buy(3000, true);
    EXPECT_EQ(free.Cost_Value, 500);
    EXPECT_EQ(free.ChangeMileage, 2200);
    EXPECT_EQ(free.ShopTimeBuy.cashsoldiertime, noon + 24h);
    EXPECT_EQ(buy(3000, true).Result, ERR_NOT_FREESHOP_TIME);

    const auto eleven = buy(4000);  // at a reduced price: playEvents=2048 is the sale of summons
    EXPECT_EQ(eleven.SoldierDataList.size(), 11u);
    EXPECT_EQ(std::tuple(eleven.Cost_Value, eleven.BuyCost_Value, eleven.ChangeMileage), std::tuple(0, 100, 3000));
    EXPECT_EQ(buy(11000).ChangeMileage, 3000);
    EXPECT_EQ(soldierKind(spendMileage().SoldierData.soldier_code).MemRank, 5u);
    EXPECT_EQ(user().own().mileage, 0);
}

TEST_F(ServerShop, TheFirstSummonBringsANewSoldier) {
    for (int player = 0; player < 40; ++player) {
        play("raw", {}, "Mira" + std::to_string(player));
        const auto& all = user().data.SoldierDataList;
        const auto came = soldierKind(buy(3000, true).SoldierDataList.at(0).soldier_code).MemEName;
        const auto isOne = [&](auto& soldier) { return soldierKind(soldier.soldier_code).MemEName == came; };
        EXPECT_EQ(std::ranges::count_if(all, isOne), 1);
    }
}

TEST_F(ServerShop, PurchaseLimitsResetWithTheirPeriod) {
    play("returning", {"aurelLight=9999"});
    const auto sold = [&](DateTime day) {
        world->setTime(day);
        return std::vector{!buy(18000).Result, !buy(18001).Result, !buy(16002).Result, !buyForMoney(10000071).Result};
    };
    EXPECT_THAT(sold(noon), ElementsAre(true, true, true, true));
    EXPECT_THAT(sold(noon + 11h), ElementsAre(false, false, false, false));
    EXPECT_THAT(sold(noon + days(4)), ElementsAre(true, false, false, false));
    EXPECT_THAT(sold(noon + days(5)), ElementsAre(true, true, false, false));
    EXPECT_THAT(sold(noon + days(31)), ElementsAre(true, true, true, false));
}

TEST_F(ServerShop, ThePassPaysForThirtyDays) {
    play("returning", {"mails=0"});
    EXPECT_EQ(buyForMoney(17500).Shoplist.at(0).Type, 3);
    world->setTime(noon + days(3));
    EXPECT_EQ(std::ranges::count(mails(), 4030), 4);
    world->setTime(noon + days(30) - 2min);
    EXPECT_EQ(std::ranges::count(mails(), 4030), 30);
    EXPECT_EQ(buyForMoney(17500).Result, ERR_SHOP_ALREADY_BUY);
    world->setTime(noon + days(30));
    EXPECT_EQ(buyForMoney(17500).Result, 0);
}

TEST_F(ServerShop, AWrongClockDoesntChangeWhatThePassPays) {
    play("returning", {"mails=0"});
    buyForMoney(17500);
    world->setTime(DateTime(2000, 1, 1));
    world->setTime(noon + days(3));
    EXPECT_EQ(std::ranges::count(mails(), 4030), 30) << "all missed days of the pass must be mailed at once";

    world->setTime(noon + days(400));
    buyForMoney(17500);
    world->setTime(noon + days(40));
    world->setTime(noon + days(69));
    EXPECT_EQ(std::ranges::count(mails(), 4030), 30) << "the mails of the first pass must have expired";
}

TEST_F(ServerShop, BoughtCrystalsBringExtraRewards) {
    play("returning", {"mails=0"});
    const auto ack = buyForMoney(12002);
    EXPECT_EQ(std::tuple(ack.BuyCash, ack.Vip_level, ack.Vip_Exp), std::tuple(1450, 3, 600));
    EXPECT_EQ(received<C2G_CARAT_ACCRUE_CHANGE_ACK>().AccrueCarat, 1450);
    EXPECT_EQ(claim(2).Index, 2);
    EXPECT_EQ(claim(1).Index, 3);
    EXPECT_EQ(claim(2).Result, ERR_ALREADY_GET_CARAT_REWARD);
    EXPECT_THAT(mails(), ElementsAre(2030, 1010, 5003, 2010, 1005, 5003));
}
}
