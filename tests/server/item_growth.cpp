#include "data/item_growth.h"

#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
struct ServerItemGrowth : ServerWorld {
    ServerItemGrowth() { play("smith"); }

    SItemData item(std::int32_t code, int which = 0) const {
        for (auto& one : user().data.ItemDataList)
            if (one.item_code == code && !which--) return one;
        return {};
    }
    Key key(std::int32_t code, int which = 0) const { return item(code, which).item_pk; }
    Key stack(std::int32_t code) const {
        return find(user().data.MaterialItemDataList, &SMaterialItemData::item_code, code)->item_pk;
    }

    template <class Ack, class Req>
    void expectRefusal(const Req& request, ERR_CODE why) {
        const auto before = encode(user().data);
        EXPECT_EQ(ask<Ack>(request).Result, why);
        EXPECT_EQ(encode(user().data), before) << why;
    }
};
}

TEST_F(ServerItemGrowth, MaterialsRaiseAnItemUpToItsLimit) {
    const CItemData kind{.LimitEnchant = 10, .EnchantExp = 200, .EnchantGold = 1001}, scrap{.MaterialExp = 250};
    const struct {
        int level, exp, materials;
        ItemGrowth::Factors events;
        std::array<int, 4> expLevelPercentPrice;
    } cases[] = {{0, 0, 0, {}, {0, 0, 0, 0}},
                 {2, 550, 1, {}, {800, 4, 200, 1001}},
                 {9, 1800, 5, {}, {3050, 10, 625, 5005}},
                 {0, 0, 1, {2, 0.5f}, {500, 2, 250, 500}},
                 {3, 0, 1, {}, {250, 3, 0, 1001}}};  // a level is kept even if its experience is missing
    for (auto& one : cases) {
        const auto got =
            ItemGrowth::strengthen(kind, one.level, one.exp, std::vector(one.materials, &scrap), one.events);
        EXPECT_EQ((std::array{got.exp, got.level, got.percent, got.price}), one.expLevelPercentPrice);
    }
}

TEST_F(ServerItemGrowth, WornItemsStayWornWhileTheyGrow) {
    const auto bow = item(10013);
    const auto fed = ask<C2G_ITEM_ENCHANT_ACK>(C2G_ITEM_ENCHANT_REQ{bow.item_pk, {key(50025), key(50025, 1)}});
    EXPECT_EQ(fed.ItemData.enchant, 10);
    EXPECT_EQ(fed.ChangeMoney, 900000 - 2 * 900);
    EXPECT_EQ(key(50025), 0);

    change([&](User& user) {
        itemOf(user, bow.item_pk).mainvalue = 140;
        itemOf(user, bow.item_pk).suboption1 = 5;
        itemOf(user, bow.item_pk).suboption1value = 9;
    });
    const auto ack = ask<C2G_ITEM_ADVANCE_ACK>(C2G_ITEM_ADVANCE_REQ{bow.item_pk, 1});
    const auto now = item(10014);
    EXPECT_EQ(ack.ChangeMoney, fed.ChangeMoney - 54000);
    EXPECT_EQ(std::tie(ack.ChangeItem.item_pk, ack.ChangeItem.mainvalue), std::tie(now.item_pk, now.mainvalue));
    EXPECT_EQ(std::tie(now.item_pk, now.equiped_soldier, now.equiped_type),
              std::tie(bow.item_pk, bow.equiped_soldier, bow.equiped_type));
    EXPECT_EQ(now.enchant + now.enchant_exp, 0);
    EXPECT_GE(now.mainvalue, 140 + 10 * 4);
    EXPECT_EQ(now.suboption1, 5);
    EXPECT_GE(now.suboption1value, 9);
}

TEST_F(ServerItemGrowth, TwoBooksBecomeTheNextVolumeOfTheFirst) {
    const auto ack = ask<C2G_ITEM_PRODUCE_ACK>(C2G_ITEM_PRODUCE_REQ{3, key(40021), key(40011), stack(50001)});
    EXPECT_EQ(ack.NewItem.item_code, 40022);
    EXPECT_EQ(ack.MaterialItemCount, 42 - 8);
    EXPECT_EQ(ack.ChangeMoney, 900000 - 200);
    EXPECT_EQ(key(40021) + key(40011, 1), 0);
    // Books can't be worn, so the next volume must sell for more than the two books and the gold that it costs.
    for (std::uint32_t code = 40011; code < 40017; ++code) {
        const auto* book = tables().GetItemData(code);
        const auto* recipe = tables().GetItemMake(static_cast<Common::eRareItemType>(book->Grade + 2));
        EXPECT_GT(tables().GetItemData(book->UpGradeID)->SellGold, 2 * book->SellGold + recipe->MakeGold) << code;
    }
}

TEST_F(ServerItemGrowth, ARefusalChangesNothing) {
    const Key sword = key(10001), wand = key(10021), book = key(40011), other = key(40011, 1), iron = stack(50001);
    const std::pair<C2G_ITEM_ENCHANT_REQ, ERR_CODE> enchants[] = {
        {{sword, {}}, ERR_ITEM_ENCHANT_MATERIALITEMCOUNT_EMPTY},
        {{sword, {wand, key(10031), key(10022), key(20001), key(20005), key(50025)}},
         ERR_ITEM_ENCHANT_MATERIALITEMCOUNT_ISOVER},
        {{sword, {wand, wand}}, ERR_ITEM_ISNOTFOUNT},
        {{sword, {sword}}, ERR_ITEM_ISNOTFOUNT},
        {{sword, {wand, -1}}, ERR_ITEM_ISNOTFOUNT},
        {{sword, {key(10002)}}, ERR_ITEM_EQUIPED_OTHERCHAR},
        {{book, {wand}}, ERR_ITEM_NOT_ALLOW_ENCHANT},
        {{key(50025), {wand}}, ERR_ITEM_NOT_ALLOW_ENCHANT},
        {{key(30002), {wand}}, ERR_ITEM_ENCHANT_MAX}};
    for (auto& [request, why] : enchants) expectRefusal<C2G_ITEM_ENCHANT_ACK>(request, why);

    const std::pair<C2G_ITEM_ADVANCE_REQ, ERR_CODE> advances[] = {{{sword, 0}, ERR_ITEM_ADVANCE_NOTENCHANT},
                                                                  {{key(50025), 0}, ERR_ITEM_ADVANCE_NOTENCHANT},
                                                                  {{key(20036), 0}, ERR_ITEM_ADVANCE_NOTENCHANT},
                                                                  {{key(30002), 2}, ERR_ADVANCEITEM_ISNOTFOUNT}};
    for (auto& [request, why] : advances) expectRefusal<C2G_ITEM_ADVANCE_ACK>(request, why);

    const std::pair<C2G_ITEM_PRODUCE_REQ, ERR_CODE> crafts[] = {
        {{3, book, book, iron}, ERR_ITEM_ISNOTFOUNT},
        {{3, book, key(40022), iron}, ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL},
        {{3, book, wand, iron}, ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL},
        {{3, book, other, stack(50002)}, ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL},
        {{5, key(40033), key(40033, 1), stack(50002)}, ERR_ITEM_NOTENOUGH_COUNT},
        {{9, book, other, iron}, ERR_ITEM_RACIPE_ISNOTFOUNT}};
    for (auto& [request, why] : crafts) expectRefusal<C2G_ITEM_PRODUCE_ACK>(request, why);

    change([](User& user) { user.own().gold = 99; });
    const auto before = encode(user().data);
    EXPECT_NE(ask<C2G_ITEM_ENCHANT_ACK>(C2G_ITEM_ENCHANT_REQ{sword, {wand}}).Result, 0);
    EXPECT_NE(ask<C2G_ITEM_ADVANCE_ACK>(C2G_ITEM_ADVANCE_REQ{key(30002), 0}).Result, 0);
    EXPECT_NE(ask<C2G_ITEM_PRODUCE_ACK>(C2G_ITEM_PRODUCE_REQ{3, book, other, iron}).Result, 0);
    EXPECT_EQ(encode(user().data), before);
}

// The guild's factory: a worn sword with 6 stars stays worn, and two books make a rare one.
TEST_F(ServerItemGrowth, TheFactoryImprovesTheBestItems) {
    play("member", {}, "Robin");
    change([&](User& user) {
        auto& worn = itemOf(user, key(10006));
        worn.equiped_soldier = user.own().leadersoldier_pk;
        std::tie(worn.suboption1, worn.suboption1value) = std::pair(5, 9);
    });
    const Key sword = key(10006), iron = stack(50004), red = stack(50041), green = stack(50042);
    expectRefusal<C2G_ITEM_PRODUCE_ACK>(C2G_ITEM_PRODUCE_REQ{0, key(20036), 0, iron, red},
                                        ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL);
    expectRefusal<C2G_ITEM_PRODUCE_ACK>(C2G_ITEM_PRODUCE_REQ{0, sword, 0, iron, green},
                                        ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL);
    expectRefusal<C2G_ITEM_PRODUCE_ACK>(C2G_ITEM_PRODUCE_REQ{0, key(10003), 0, iron, red},
                                        ERR_ITEM_PRODUCE_MATERIALITEM_NOTEQUAL);
    const auto forged = ask<C2G_ITEM_PRODUCE_ACK>(C2G_ITEM_PRODUCE_REQ{0, sword, 0, iron, red});
    EXPECT_EQ(std::pair(forged.NewItem.item_code, forged.NewItem.equiped_soldier),
              std::pair(10007, user().own().leadersoldier_pk));
    EXPECT_EQ(forged.NewItem.suboption1, 5) << "an option that a promotion has kept must also survive the forge";
    EXPECT_GE(forged.NewItem.suboption1value, 9);
    EXPECT_THAT(forged.DeleteItemDataList, ElementsAre(sword));
    EXPECT_EQ(std::pair(forged.MaterialItemCount, forged.MaterialItemCount2), std::pair(28, 6));
    const auto bound = ask<C2G_ITEM_PRODUCE_ACK>(C2G_ITEM_PRODUCE_REQ{8, key(40026), key(40016), iron, green});
    EXPECT_EQ(std::tuple(bound.NewItem.item_code, bound.MaterialItemCount2), std::tuple(40027, 3));
}
