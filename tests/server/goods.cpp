#include "devserver/drops.h"
#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
struct ServerGoods : ServerWorld {};
}

TEST_F(ServerGoods, EarnedCrystalsAreSpentFirst) {
    play("past-tutorial", {"cash=30", "boughtCash=50"});
    const auto left = [&](int price) {
        change([&](User& user) { pay(*world, user, Goods::crystals, price); });
        return std::pair(user().own().cash, user().own().buycash);
    };
    EXPECT_EQ(left(10), std::pair(20, 50));
    EXPECT_THROW(left(71), Refusal);
    EXPECT_EQ(left(45), std::pair(0, 25));
}

// The limit is 20, and a key takes six minutes.
TEST_F(ServerGoods, ChangingKeysDoesntRestartTheirTimer) {
    const struct {
        int held, more, count;
        std::chrono::minutes fullIn;
    } table[] = {{10, -2, 8, 71min},  {10, 3, 13, 41min},  {10, 15, 25, 0min},
                 {20, -3, 17, 18min}, {25, -7, 18, 12min}, {25, -2, 23, -1min}};
    for (int number = 0; auto [held, more, count, fullIn] : table) {
        play("past-tutorial", {"keys=" + std::to_string(held)}, "Mira" + std::to_string(++number));
        world->setTime(world->now + 1min);
        change([&](User& user) {
            more < 0 ? pay(*world, user, Goods::keys, -more) : grant(*world, user, {Goods::keys, more}).total;
        });
        const auto notice = received<C2G_KEY_LOAD_ACK>();
        EXPECT_EQ(notice.KeyData.key_count, count) << number;
        EXPECT_EQ(notice.KeyData.key_Max_time, world->now + fullIn) << number;
        EXPECT_EQ(notice.KeyData.siege_key_count, 5);
        EXPECT_EQ(notice.ServerTime, world->now);
    }
}

TEST_F(ServerGoods, ExperienceStopsAtItsLimits) {
    play();
    change([&](User& user) { gainExp(*world, user, 59); });
    EXPECT_THAT(receivedIds(), ElementsAre());
    change([&](User& user) { gainExp(*world, user, 111); });
    EXPECT_EQ(user().own().level, 3);
    EXPECT_EQ(received<C2G_KEY_LOAD_ACK>().KeyData.key_count, 21);

    const auto grown = [&](SSoldierData soldier) {
        gainExp(user(), soldier, 100'000'000);
        return std::pair<int, unsigned>(soldier.level, soldier.exp);
    };
    EXPECT_EQ(grown({.level = 1}), std::pair(3, 429u));
    EXPECT_EQ(grown({.level = 5, .exp = 800}), std::pair(5, 800u))
        << "a soldier above the current limit must not lose levels";
    change([&](User& user) {
        gainExp(*world, user, 2'000'000'000);
        gainExp(*world, user, 2'147'000'000);
    });
    EXPECT_EQ(user().own().level, 80);
    EXPECT_EQ(grown({.level = 1, .transcend = 2}), std::pair(34, tables().GetTotalLowMerCenaryLvData(34) - 1));
}

TEST_F(ServerGoods, EachSoldierInTheBookCanBeSummoned) {
    for (auto& entry : tables().MemCollectionSoilderData2)
        EXPECT_LE(soldierKind(entry.SoilderCode).MemRank, 6u) << entry.SoilderCode;
}

TEST_F(ServerGoods, SoldiersOfOneSummonDiffer) {
    play();
    std::set<std::int32_t> codes;
    change([&](User& user) {
        for (auto& soldier : grant(*world, user, {Goods::summon, 9, 6}).soldiers) codes.insert(soldier.soldier_code);
    });
    EXPECT_EQ(codes.size(), 9u);
}

TEST_F(ServerGoods, TheCollectionBookGetsNewSoldiersAndItems) {
    play();
    const int stars = user().data.StarData.soldier_collection;
    EXPECT_EQ(stars, 4 + 4 + 3 + 1);
    change([&](User& user) {
        gainSoldier(*world, user, 1014);
        gainItem(*world, user, 10011);
    });
    EXPECT_THAT(receivedIds(), ElementsAre());

    change([&](User& user) {
        user.data.SoldierDataList[0].soldier_code = 1015;
        gainItem(*world, user, 10036);
    });
    const auto soldiers = received<C2G_SOLDIER_COLLECTION_ACK>();
    EXPECT_THAT(soldiers.SoldierCodeList, ElementsAre(testing::Field(&SSoldierCollection::soldiercode, 1015)));
    EXPECT_EQ(soldiers.Count, stars + 5);
    EXPECT_THAT(received<C2G_ITEM_COLLECTION_ACK>().ItemCollectionList,
                ElementsAre(testing::Field(&SItemCollection::Itemcode, 10036)));
    EXPECT_EQ(user().own().leadersoldier_code, 1015);
}

TEST_F(ServerGoods, MailsComeAndExpire) {
    play();
    world->now = noon + 24h;
    change([&](User& user) { sendMail(*world, user, 2001); });
    EXPECT_EQ(received<C2G_MAILBOX_LOAD_ACK>().Mail.size(), 2u);
    world->now = noon + 30 * 24h;
    EXPECT_THAT(ask<C2G_MAILBOX_LOAD_ACK>(C2G_MAILBOX_LOAD_REQ{1}).Mail,
                ElementsAre(testing::Field(&SMailBox::rewardcode, 2001)));
    EXPECT_EQ(user().data.MailBoxDataList.size(), 1u);
}

TEST_F(ServerGoods, EveryRewardOfTheTablesCanBeGranted) {
    play();
    std::vector<Gift> gifts;
    for (auto& row : tables().MemMailRewared) gifts.push_back(Gift::ofMail(row.Code));
    for (auto& row : tables().MemQuestCompleteData)
        for (auto& reward : row.m_Reward)
            if (reward.m_Type) gifts.push_back(Gift::ofQuest(reward));
    for (int kind = 1; kind <= 12; ++kind) gifts.push_back(Gift::ofAccessTime(kind, 2));
    for (int kind : {1, 2, 3, 4, 11}) gifts.push_back(Gift::ofAchievement(kind, 5003));

    change([&](User& user) {
        for (auto& gift : gifts) {
            const auto before = std::pair(encode(user.data), user.gallons);
            const auto got = grant(*world, user, gift);
            EXPECT_NE(std::pair(encode(user.data), user.gallons), before);
            for (auto& soldier : got.soldiers) EXPECT_GE(int(soldierKind(soldier.soldier_code).MemRank), gift.code);
            for (auto& item : got.items)
                if (const auto& kind = itemKind(item.item_code); kind.IsEquip()) {
                    const auto* option = tables().GetItemOption(kind.StatValue1, Common::eItemStat(item.mainoption));
                    ASSERT_TRUE(option);
                    EXPECT_TRUE(item.mainvalue >= option->NinValue && item.mainvalue <= option->MaxValue);
                }
        }
    });
}

TEST_F(ServerGoods, MailsPayTheirOwnerOnceIfThereIsRoom) {
    const auto take = [&](Key mail) { return ask<C2G_MAILBOX_REWARDGET_ACK>(C2G_MAILBOX_REWARDGET_REQ{mail}); };
    const auto mailed = [&](int reward) {
        change([&](User& user) { sendMail(*world, user, reward); });
        return user().data.MailBoxDataList.back().mailbox_pk;
    };
    play();
    const auto another = mailed(2010);
    play("past-tutorial", {"gold=1", "soldierRoom=1"}, "Second");
    EXPECT_EQ(take(another).Result, ERR_MAILBOX_NONEXISTENT);

    const auto gold = mailed(2010), late = mailed(2010), summon = mailed(5004);
    EXPECT_EQ(take(gold).Value, 10'001);
    EXPECT_EQ(take(gold).Result, ERR_MAILBOX_NONEXISTENT);
    EXPECT_EQ(take(summon).Result, ERR_SOLDIER_INVEN_OVER);
    EXPECT_EQ(user().data.MailBoxDataList.back().mailbox_pk, summon);
    world->setTime(world->now + std::chrono::days(31));
    EXPECT_EQ(take(late).Result, ERR_MAILBOX_NONEXISTENT);
}

// Cogs come mainly from sieges, all other stones from stages. Players can also combine stones of the four roles into
// better ones.
TEST_F(ServerGoods, EachStoneHasASourceAndAUse) {
    using enum Common::eItemType;
    std::set<std::uint32_t> found, needed;
    Dice dice{1};
    for (auto& stage : tables().MemDungeonBaseData)
        for (int i = 0; i < 100 && !tables().GetDungeonMonsterDB(stage.DungeonID).empty(); ++i)
            found.insert(drawListedReward(dice, stage.DungeonID).code);
    for (auto& row : tables().MemFriendEvolvData) needed.insert(row.MaterialCode.begin(), row.MaterialCode.end());
    for (auto& recipe : tables().MemItemMakeDictionary) needed.insert({recipe.MaterialGrade3, recipe.MaterialGrade4});
    for (auto& engine : tables().MemTowerRacipe)
        for (auto& recipe : engine.Racipe) needed.insert(recipe.MaterialCode.begin(), recipe.MaterialCode.end());
    for (auto& stone : tables().MemItemDictionary) {
        if (stone.Type < eEquipmentstone || stone.Grade > 4) continue;  // hearts: for awakening, which isn't open yet
        if (stone.Type >= eFriendstone_B && found.contains(stone.Code)) found.insert(stone.UpGradeID);
        EXPECT_TRUE(found.contains(stone.Code) || stone.Type == eSiegestone)
            << stone.Code << " must be found somewhere in the game";
        EXPECT_TRUE(needed.contains(stone.Code)) << stone.Code << " must be needed for something";
    }
}
