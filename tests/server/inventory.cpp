// The leader, the sale of soldiers, and more places for soldiers and items.
#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
struct ServerInventory : ServerWorld {
    Key soldier(int index) const { return user().data.SoldierDataList.at(index).soldier_pk; }
    auto sell(std::vector<Key> keys) { return ask<C2G_SOLDIER_SALE_MULTI_ACK>(C2G_SOLDIER_SALE_MULTI_REQ{keys}); }
    auto enlargeBag() { return ask<C2G_USER_ITEMINVEN_UPGRADE_ACK>(C2G_USER_ITEMINVEN_UPGRADE_REQ{1}); }
};
}

TEST_F(ServerInventory, SalesPayForEnchantLevelsAndIncludeWornItems) {
    play("returning", {"gold=0", "aurelLight=0"});
    const auto items = user().data.ItemDataList.size();
    const auto ack = sell({soldier(1), soldier(9)});
    EXPECT_EQ(ack.ChangeMoney, 1520 + 80);  // a soldier with 4 stars at +4, and one with 1 star at +0
    EXPECT_EQ(ack.ChangeAurelLight, soldierKind(1054).MemAurelLight + soldierKind(2091).MemAurelLight);
    EXPECT_EQ(ack.SaleSoldierList.at(0).DeleteEquipItemPK.size(), 2u);
    EXPECT_EQ(user().data.ItemDataList.size(), items - 2);
    EXPECT_EQ(user().data.SoldierDataList.size(), 8u);
}

TEST_F(ServerInventory, ARefusedSaleChangesNothing) {
    play("returning");
    const auto before = encode(user().data);
    const std::pair<std::vector<Key>, ERR_CODE> cases[] = {
        {{}, ERR_SOLDIER_SALE_SOLDIERCOUNT_EMPTY},
        {std::vector(21, soldier(1)), ERR_SOLDIER_SALE_SOLDIERCOUNT_TOMUCH},
        {{soldier(1), soldier(0)}, ERR_SOLDIER_LEADER},
        {{soldier(1), soldier(1)}, ERR_SOLDIER_ISNOTFOUNT},
        {{soldier(1), -5}, ERR_SOLDIER_ISNOTFOUNT},
    };
    for (auto& [keys, code] : cases) {
        EXPECT_EQ(sell(keys).Result, code);
        EXPECT_EQ(encode(user().data), before);
    }
}

TEST_F(ServerInventory, OnlyOwnSoldiersCanLead) {
    play("returning");
    EXPECT_EQ(ask<C2G_SOLDIER_CHANGELEADER_ACK>(C2G_SOLDIER_CHANGELEADER_REQ{-5}).Result, ERR_SOLDIER_ISNOTFOUNT);
    ask<C2G_SOLDIER_CHANGELEADER_ACK>(C2G_SOLDIER_CHANGELEADER_REQ{soldier(1)});
    EXPECT_EQ(user().own().leadersoldier_code, 1054);
}

TEST_F(ServerInventory, PlacesCostCrystalsUpToTheirLimit) {
    play("returning", {"itemRoom=148", "soldierRoom=70", "cash=100", "boughtCash=68"});
    const auto ack = enlargeBag();
    EXPECT_EQ(std::tuple(ack.ChangeItemInven, ack.ChangeCash, ack.ChangeBuyCash), std::tuple(150, 0, 20));
    EXPECT_EQ(enlargeBag().Result, ERR_ITEMINVEN_ISMAX);
    EXPECT_EQ(ask<C2G_USER_SOLDIERINVEN_UPGRADE_ACK>(C2G_USER_SOLDIERINVEN_UPGRADE_REQ{1}).Result, ERR_USER_WANT_CASH);
    EXPECT_EQ(user().own().mercenary_inven, 70);
}
