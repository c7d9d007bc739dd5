#include "tests/server/world.h"

namespace {
struct SoldierGrowth : ServerWorld {
    // Returns the key of the n-th soldier with this code, starting with 0.
    Key key(int code, int n = 0) const {
        for (auto& soldier : user().data.SoldierDataList)
            if (soldier.soldier_code == code && n-- == 0) return soldier.soldier_pk;
        throw std::runtime_error("no such soldier");
    }
    bool has(Key pk) const { return find(user().data.SoldierDataList, &SSoldierData::soldier_pk, pk); }

    auto enchant(Key target, std::vector<Key> materials) {
        return ask<C2G_SOLDIER_ENCHANT_ACK>(C2G_SOLDIER_ENCHANT_REQ{target, materials});
    }
    auto evolve(Key target) { return ask<C2G_SOLDIER_EVOLUTION_ACK>(C2G_SOLDIER_EVOLUTION_REQ{target}); }
    auto awaken(Key a, Key b) { return ask<C2G_SOLDIER_WAKEUP_ACK>(C2G_SOLDIER_WAKEUP_REQ{a, b}); }
    auto transcend(Key a, Key b) { return ask<C2G_SOLDIER_TRANSCEND_ACK>(C2G_SOLDIER_TRANSCEND_REQ{a, b}); }
    auto combine(Key a, Key b) { return ask<C2G_SOLDIER_COMBINE_ACK>(C2G_SOLDIER_COMBINE_REQ{a, b}); }
};
}

TEST_F(SoldierGrowth, EnchantingUsesUpMaterialsWithTheirItems) {
    play("grower");
    const auto wearer = key(2091), item = wornBy(user(), wearer).at(0).item_pk;
    change([&](User& user) { user.data.ArenaDefenceData_Soldier = {{.PK = wearer}}; });
    const auto ack = enchant(key(1015), {key(9013), wearer});
    EXPECT_EQ(ack.SoldierData.enchantexp, 7500 + 5400 + 50);
    EXPECT_EQ(ack.SoldierData.enchant, 6);
    EXPECT_EQ(ack.ChangeMoney, 480000 - 2 * 5000);
    EXPECT_THAT(ack.DeleteSoldierDataList.at(1).DeleteEquipItemPK, ElementsAre(item));
    EXPECT_FALSE(has(wearer) || find(user().data.ItemDataList, &SItemData::item_pk, item));
    EXPECT_TRUE(user().data.ArenaDefenceData_Soldier.empty());
    EXPECT_EQ(user().own().leadersoldier_enchant, 6);
}

TEST_F(SoldierGrowth, EventsAndEqualTypesAddExperienceUpToTheCap) {
    play("grower");
    world->events = {{.eventtype = 11, .value = 0.5f, .starttime = noon, .end_hour = 23},
                     {.eventtype = 12, .value = 1.5f, .starttime = noon, .end_hour = 23}};
    const auto doubled = enchant(key(2064), {key(9011)});
    EXPECT_EQ(doubled.SoldierData.enchantexp, 600 * 2 * 1.5);
    EXPECT_EQ(doubled.ChangeMoney, 480000 - 1600);
    const auto capped = enchant(key(2091), {key(9015)}).SoldierData;
    EXPECT_EQ(capped.enchant, 30);
    EXPECT_EQ(capped.enchantexp, 9300);
}

TEST_F(SoldierGrowth, EvolvingKeepsTheKeyAndTheLevel) {
    play("grower");
    const auto pk = key(1083);
    const auto ack = evolve(pk);
    EXPECT_EQ(key(1084), pk);
    EXPECT_THAT((std::array{ack.SoldierData.level, ack.SoldierData.enchant, ack.SoldierData.enchantexp}),
                ElementsAre(30, 0, 0));
    EXPECT_THAT((std::array{ack.MaterialItemCount_1, ack.MaterialItemCount_2, ack.MaterialItemCount_3}),
                ElementsAre(0, 2, 5));
    EXPECT_EQ(ack.ChangeMoney, 480000 - 13500);
    EXPECT_THAT(receivedIds(), testing::Contains(PACKET::C2G_SOLDIER_COLLECTION_ACK));
}

TEST_F(SoldierGrowth, AwakeningNeedsATwinAtTheHighestEnchantLevel) {
    play("grower",
         {R"(soldiers=[{"code":1016},{"code":1016,"enchant":39},{"code":1016,"enchant":40}])", "stones=[[50065,13]]"});
    EXPECT_EQ(awaken(key(1016), key(1016, 1)).Result, ERR_SOLDIER_NOTENOUGHMATERIAL);
    const auto twin = key(1016, 2);
    const auto ack = awaken(key(1016), twin);
    EXPECT_EQ(ack.SoldierData.soldier_code, 1017);
    EXPECT_EQ(ack.MaterialItemCount, 1);
    EXPECT_EQ(ack.ChangeMoney, 480000 - 54000);
    EXPECT_FALSE(has(twin));
}

TEST_F(SoldierGrowth, TranscendingRaisesTheCapAndCombiningTheRank) {
    play("grower");
    const auto raised = transcend(key(1164), key(9024));
    EXPECT_EQ(raised.SoldierData.transcend, 2);
    EXPECT_EQ(raised.ChangeMoney, 480000 - 40000);
    EXPECT_EQ(enchant(key(1164), {key(9015)}).SoldierData.enchant, 33);

    const auto one = key(1154), other = key(2074);
    const auto made = combine(one, other);
    EXPECT_EQ(made.ChangeMoney, 70);
    EXPECT_EQ(made.SoldierData.soldier_code % 10, 5);
    EXPECT_TRUE(has(made.SoldierData.soldier_pk) && !has(one) && !has(other));
}

TEST_F(SoldierGrowth, ARefusalChangesNothing) {
    play("grower", {"gold=24500", "aurelLight=49"});
    const auto before = encode(user().data);
    const auto leader = key(1015), gard = key(1054), straw = key(9011), capped = key(1164), twin = key(1164, 1);
    const std::vector<Key> five{straw, key(9013), key(9013, 1), key(9015), key(9015, 1)};
    auto six = five;
    six.push_back(twin);
    const std::pair<int, ERR_CODE> cases[] = {
        {enchant(gard, {}).Result, ERR_SOLDIER_ENCHANT_MATERIALSOLDIERCOUNT_EMPTY},
        {enchant(gard, six).Result, ERR_SOLDIER_ENCHANT_MATERIALSOLDIERCOUNT_ISOVER},
        {enchant(gard, {straw, straw}).Result, ERR_SOLDIER_IS_EQUAL},
        {enchant(gard, {gard}).Result, ERR_SOLDIER_IS_EQUAL},
        {enchant(gard, {straw, 987654}).Result, ERR_SOLDIER_ISNOTFOUNT},
        {enchant(0, {straw}).Result, ERR_SOLDIER_ISNOTFOUNT},
        {enchant(gard, {straw, leader}).Result, ERR_SOLDIER_LEADER},
        {enchant(gard, {key(9024)}).Result, ERR_SOLDIER_TRANSCEND_IN_ENCHANT},
        {enchant(capped, {straw}).Result, ERR_SOLDIER_ENCHANT_MAX},
        {enchant(leader, five).Result, ERR_USER_WANT_MONEY},
        {evolve(gard).Result, ERR_SOLDIER_NOTENOUGHENCHANT},
        {evolve(capped).Result, ERR_SOLDIER_NOTENOUGHMATERIAL},
        {awaken(capped, twin).Result, ERR_SOLDIER_WAKEUP_NOTENOUGHRANK},
        {transcend(twin, capped).Result, ERR_SOLDIER_NOTENOUGHENCHANT},
        {transcend(capped, gard).Result, ERR_SOLDIER_TRANSCEND_NOSAME_GROUP},
        {transcend(capped, twin).Result, ERR_USER_WANT_MONEY},
        {combine(gard, gard).Result, ERR_SOLDIER_IS_EQUAL},
        {combine(gard, key(9024)).Result, ERR_SOLDIER_COMBINE_BASE_DATA_ERROR},
        {combine(gard, twin).Result, ERR_USER_WANT_AURELLIGHT},
    };
    for (auto& one : cases)
        EXPECT_EQ(one.first, one.second) << "wrong response to the request in case " << &one - cases;
    EXPECT_EQ(encode(user().data), before);
}
