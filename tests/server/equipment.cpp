#include "tests/server/world.h"

namespace {
struct Equipment : ServerWorld {
    Equipment() { play("returning"); }

    Key item(std::int32_t code) const { return find(user().data.ItemDataList, &SItemData::item_code, code)->item_pk; }
    Key soldier(int place) const { return user().data.SoldierDataList.at(place).soldier_pk; }
    auto equip(Key soldier, Key item, std::int8_t type) {
        return ask<C2G_ITEM_EQUIP_ACK>(C2G_ITEM_EQUIP_REQ{soldier, item, type});
    }
    auto sell(std::vector<Key> items) { return ask<C2G_ITEM_SALE_MULTI_ACK>(C2G_ITEM_SALE_MULTI_REQ{items}); }
    auto combine(std::int32_t code) { return ask<C2G_MATERIALITEM_COMBINE_ACK>(C2G_MATERIALITEM_COMBINE_REQ{code, 1}); }
    std::string stored() const { return encode(user().data); }
};

TEST_F(Equipment, ReplacedItemsAreLostAndTakingOffCostsLight) {
    const Key bare = soldier(4), first = item(10002), second = item(10003);
    EXPECT_EQ(equip(bare, first, 1).ResultType, 1);
    const auto swap = equip(bare, second, 1);
    EXPECT_EQ(std::tie(swap.ResultType, swap.DeleteItemPK), std::tuple(2, first));
    EXPECT_FALSE(find(user().data.ItemDataList, &SItemData::item_pk, first));

    const auto off = equip(bare, second, 11);
    EXPECT_EQ(std::tie(off.ResultType, off.ChangeAurelLight), std::tuple(3, 86 - 9));
    EXPECT_TRUE(wornBy(user(), bare).empty());
}

TEST_F(Equipment, RefusedRequestsChangeNothing) {
    const Key leader = soldier(0), worn = item(10014), spare = item(10002), unknown = 987654;
    change([](User& user) {
        user.own().aurellight = 15;
        user.own().gold = 499;
    });
    const auto before = stored();

    EXPECT_EQ(equip(unknown, spare, 1).Result, ERR_SOLDIER_ISNOTFOUNT);
    EXPECT_EQ(equip(leader, unknown, 1).Result, ERR_ITEM_ISNOTFOUNT);
    EXPECT_EQ(equip(soldier(4), worn, 1).Result, ERR_ITEM_EQUIPED_OTHERCHAR);
    EXPECT_EQ(equip(leader, spare, 2).Result, ERR_ITEM_ISERROR);
    EXPECT_EQ(equip(leader, item(40011), 4).Result, ERR_ITEM_ISERROR);
    EXPECT_EQ(equip(soldier(1), worn, 11).Result, ERR_ITEM_UNEQUIP_NOEQUIP_OR_NOTSOLDIER);
    EXPECT_EQ(equip(leader, worn, 12).Result, ERR_ITEM_UNEQUIP_NOEQUIP_OR_NOTSOLDIER);
    EXPECT_EQ(equip(leader, worn, 11).Result, ERR_USER_WANT_AURELLIGHT);

    EXPECT_EQ(sell({}).Result, ERR_ITEM_SALE_ITEMCOUNT_EMPTY);
    EXPECT_EQ(sell(std::vector(21, spare)).Result, ERR_ITEM_SALE_ITEMCOUNT_TOMUCH);
    EXPECT_EQ(sell({spare, spare}).Result, ERR_ITEM_ISNOTFOUNT);
    EXPECT_EQ(sell({spare, worn}).Result, ERR_ITEM_EQUIPED_OTHERCHAR);

    EXPECT_EQ(combine(1).Result, ERR_ITEM_ISNOTINEXCELDATABASE);
    EXPECT_EQ(combine(50004).Result, ERR_ITEM_RACIPE_ISNOTFOUNT);
    EXPECT_EQ(combine(50003).Result, ERR_ITEM_NOTENOUGH_COUNT);
    EXPECT_NE(combine(50001).Result, 0) << "combining must be refused without enough gold";
    EXPECT_EQ(stored(), before);

    change([](User& user) {
        user.own().aurellight = 99;
        user.own().item_inven = 10;
    });
    EXPECT_EQ(equip(leader, worn, 11).Result, ERR_ITEM_INVEN_OVER);
}

TEST_F(Equipment, CombiningReturnsTheUsedStackEvenIfEmpty) {
    const auto ack = combine(50041);
    ASSERT_EQ(ack.MaterialItemDataList.size(), 2u);
    const auto &used = ack.MaterialItemDataList[0], &made = ack.MaterialItemDataList[1];
    EXPECT_EQ(std::tie(used.item_code, used.itemcount, made.item_code, made.itemcount), std::tuple(50041, 0, 50042, 1));
    EXPECT_EQ(ack.ChangeMoney, user().own().gold);
}
}
