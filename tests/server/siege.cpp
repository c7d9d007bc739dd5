#include "data/siege_rules.h"
#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
struct Siege : ServerWorld {
    explicit Siege(std::vector<std::string> changes = {"level=34", "siegeKeys=5"}) { play("returning", changes); }

    Key soldier(int i) const { return user().data.SoldierDataList.at(i).soldier_pk; }
    C2G_SIEGE_MYDATA_ACK standing() { return ask<C2G_SIEGE_MYDATA_ACK>(C2G_SIEGE_MYDATA_REQ{}); }
    std::vector<SSiegeBattleRecord> records() {
        return ask<C2G_SIEGE_BATTLERECORD_ACK>(C2G_SIEGE_BATTLERECORD_REQ{}).SiegeBattleRecordDataList;
    }
    // The tabs are 10 for this season, 11 for last week, 13 for the player's tier, and 14 for friends.
    C2G_SIEGE_RANKING_ACK ranking(int tab, int page = 1) {
        return ask<C2G_SIEGE_RANKING_ACK>(C2G_SIEGE_RANKING_REQ{tab, page});
    }
    C2G_SIEGE_STARTBATTLE_REQ siegeRequest(std::uint8_t paid = 0) const {
        return {.BoardType = 1,
                .Soldier_PK_List = {soldier(0), soldier(1)},
                .Soldier_Place_List = {4, 8},
                .DefWeapon_CodeList = {2},
                .DefWeapon_PlaceList = {3},
                .AtkWeapon_CodeList = {1, 4},
                .AtkWeapon_PlaceList = {0, 2},
                .SpendCarat = paid};
    }
    C2G_SIEGE_STARTBATTLE_ACK start(std::uint8_t paid = 0) {
        return ask<C2G_SIEGE_STARTBATTLE_ACK>(siegeRequest(paid));
    }
    // The siege is won if `reward` and `ran` are 0. `ran` is 1 if the connection was lost while another app was in use.
    C2G_SIEGE_ENDBATTLE_ACK finish(Key other, std::int8_t reward = 0, std::int8_t ran = 0) {
        return ask<C2G_SIEGE_ENDBATTLE_ACK>(C2G_SIEGE_ENDBATTLE_REQ{other, reward, ran});
    }
    int siegeKeys() const { return dataOf(*world, user()).KeyDataList.at(0).siege_key_count; }
    int stones(std::int32_t code) const {
        const auto* stack = find(user().data.MaterialItemDataList, &SMaterialItemData::item_code, code);
        return stack ? stack->itemcount : 0;
    }
};
// Two players with such high scores that they meet nobody but each other.
struct SiegeOfTwo : Siege {
    SiegeOfTwo() : Siege({"level=34", "siegeScore=9000"}) {}
};
struct StrongBesieger : Siege {
    StrongBesieger() : Siege({"level=72", "siegeKeys=30"}) {}
};
struct Engineer : ServerWorld {
    Engineer() { play("engineer"); }
};
}

TEST_F(Siege, WinsBringPointsHonorAndCogs) {
    EXPECT_EQ(std::pair(standing().MyRank.SC, standing().MyRank.RK), std::pair(std::int64_t{1000}, 0));
    const int ranked = standing().MaxCount, honor = user().own().honor;

    const auto begun = start();
    const auto& other = begun.MatchUser_Defence;
    EXPECT_EQ(std::tuple(begun.MatchUser_Soldier.size(), begun.MatchUser_SoldierItem.size()), std::tuple(5u, 5u));
    const auto engines = static_cast<std::size_t>(SiegeRules::placesOpen(SiegeRules::Side::Siege, other.User_Level));
    EXPECT_EQ(std::tuple(other.Atk_Unit.size(), other.Def_Unit.size()), std::tuple(engines, engines));
    EXPECT_NEAR(other.User_Level, 34, 10);
    EXPECT_EQ(siegeKeys(), 4);

    const auto won = finish(other.User_PK);
    EXPECT_EQ(std::pair(won.ChangeScore, +won.Siege_AtkCount), std::pair(1000 + other.ExpectScore, 1));
    EXPECT_GE(won.ChangeHonor, honor + 30);
    ASSERT_FALSE(won.ChangeMaterialItem.empty());
    for (auto& stack : won.ChangeMaterialItem) EXPECT_EQ(stack.itemcount, stones(stack.item_code));
    EXPECT_EQ(finish(other.User_PK).Result, ERR_SIEGE_BATTLE_ALREADYCOMPLETE);

    const auto next = start().MatchUser_Defence;
    const auto after = start().MatchUser_Defence;  // the previous siege is still open, and counts as lost
    EXPECT_TRUE(finish(after.User_PK, 0, 1).ChangeMaterialItem.empty());
    const auto all = records();
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(std::tuple(all[0].anotheruser_pk, all[0].battlereward, all[0].AddScore),
              std::tuple(other.User_PK, 0, other.ExpectScore));
    EXPECT_EQ(std::tuple(all[1].anotheruser_pk, all[1].battlereward, all[1].AddScore),
              std::tuple(next.User_PK, 1, -next.ExpectScoreL));
    EXPECT_EQ(std::tuple(all[0].SoldierList.size(), all[0].Def_Weapon.size(), all[0].Atk_Weapon.size()),
              std::tuple(5u, engines, engines));
    const auto now = standing();
    EXPECT_EQ(std::tuple(now.Siege_AtkWinCount, now.Siege_AtkLoseCount, user().data.StarData.townbattle_count),
              std::tuple(1, 2, 1));
    EXPECT_EQ(now.MaxCount, ranked + 1);
    EXPECT_GT(now.MyRank.RK, 0);
    EXPECT_EQ(ranking(14).MaxCount, 7);
    EXPECT_LT(ranking(13).MaxCount, now.MaxCount);
    EXPECT_NE(ranking(12).Result, 0);
}

TEST_F(StrongBesieger, WinsBringEqualOpponentsAndLossesWeakerOnes) {
    const auto metAfter = [&](int times, std::int8_t reward) {
        for (; times > 0; --times) finish(start().MatchUser_Defence.User_PK, reward);
        return +start().MatchUser_Defence.User_Level;
    };
    EXPECT_NEAR(metAfter(15, 0), 72, 10);
    EXPECT_LT(metAfter(8, 1), 55);
}

TEST_F(Siege, RefusedSiegesChangeNothing) {
    const auto with = [&](auto change) {
        auto request = siegeRequest();
        change(request);
        return request;
    };
    using Request = C2G_SIEGE_STARTBATTLE_REQ;
    const std::pair<Request, ERR_CODE> cases[] = {
        {with([](Request& r) { r.BoardType = 3; }), ERR_SIEGE_FAIL_BATTLESTART},
        {with([](Request& r) { r.Soldier_PK_List[0] = 77777; }), ERR_SIEGE_FAIL_BATTLESTART},
        {with([](Request& r) { r.AtkWeapon_CodeList = r.AtkWeapon_PlaceList = {}; }), ERR_SIEGE_FAIL_BATTLESTART},
        {with([](Request& r) { r.AtkWeapon_PlaceList = {0}; }), ERR_SIEGE_FAIL_BATTLESTART},
        {with([](Request& r) {
             r.AtkWeapon_PlaceList = {0, 0};
         }),
         ERR_SIEGE_FAIL_BATTLESTART},
        {with([](Request& r) {
             r.AtkWeapon_PlaceList = {0, 4};
         }),
         ERR_SIEGE_FAIL_BATTLESTART},
        {with([](Request& r) { r.DefWeapon_PlaceList = {-1}; }), ERR_SIEGE_FAIL_BATTLESTART},
        {with([](Request& r) { r.DefWeapon_CodeList = {5}; }), ERR_SIEGE_FAIL_BATTLESTART},  // still locked
        {with([](Request& r) {
             r.AtkWeapon_CodeList = {4, 4};
         }),
         ERR_SIEGE_FAIL_BATTLESTART},
        {siegeRequest(), ERR_DUNGEON_ENTER_KEY_LACK},
        {siegeRequest(1), ERR_USER_WANT_CASH}};
    change([&](User& me) {
        pay(*world, me, Goods::siegeKeys, 5);
        me.own().cash = 40;
        me.own().buycash = 9;
    });
    const auto before = encode(user().data);
    for (auto& [request, why] : cases) EXPECT_EQ(ask<C2G_SIEGE_STARTBATTLE_ACK>(request).Result, why);
    EXPECT_EQ(finish(soldier(0)).Result, ERR_SIEGE_BATTLE_ALREADYCOMPLETE);
    EXPECT_EQ(finish(0).Result, ERR_SIEGE_BATTLE_ALREADYCOMPLETE);
    EXPECT_EQ(encode(user().data), before);
    EXPECT_TRUE(records().empty());

    change([](User& me) { me.own().buycash = 20; });
    const auto paid = start(1);
    EXPECT_EQ(std::pair(paid.ChangeCash, paid.ChangeBuyCash), std::pair(0, 10));
}

TEST_F(Siege, RepeatedRequestsCountOnceEvenAfterARestart) {
    const auto begun = start();
    restart(noon + 1min);
    reconnect();
    EXPECT_EQ(start().MatchUser_Defence.User_PK, begun.MatchUser_Defence.User_PK);
    pong();
    const auto won = finish(begun.MatchUser_Defence.User_PK);
    reconnect();
    EXPECT_EQ(encode(finish(begun.MatchUser_Defence.User_PK)), encode(won));
    pong();
    EXPECT_EQ(std::tuple(siegeKeys(), records().size(), standing().Siege_AtkWinCount), std::tuple(4, 1u, 1));
}

TEST_F(SiegeOfTwo, TheAttackingTeamAlsoDefends) {
    start();
    const auto defender = user().pk();
    auto defending = std::exchange(session, {});
    world->sessions.push_back(&defending);
    play("returning", {"level=34", "siegeScore=9300"}, "Rival");
    defending.outbox.clear();

    const auto begun = start();
    const auto& there = begun.MatchUser_Defence;
    ASSERT_EQ(there.User_PK, defender);
    EXPECT_EQ(std::tuple(begun.MatchUser_Soldier.size(), +there.User_BoardType), std::tuple(2u, 1));
    ASSERT_EQ(std::tuple(there.Atk_Unit.size(), there.Def_Unit.size()), std::tuple(2u, 1u));
    EXPECT_EQ(std::tuple(+there.Def_Unit.at(0).Code, +there.Def_Unit[0].Advance, +there.Def_Unit[0].Place),
              std::tuple(2, 1, 3));
    EXPECT_EQ(std::pair(there.ExpectScore, there.ExpectScoreL), std::pair(8, 24))
        << "against a player with fewer points, a victory must bring little and a defeat cost much";
    EXPECT_EQ(finish(defender).ChangeScore, 9300 + 8);
    EXPECT_TRUE(find(defending.outbox, &Message::id, PACKET::C2G_SIEGE_BATTLEEND_NTF));
    start();
    EXPECT_EQ(finish(defender, 1).ChangeScore, 9300 + 8 - 24);
    world->transact([&] {
        for (auto& one : begun.MatchUser_Soldier)
            std::erase_if(world->user(defender).data.SoldierDataList,
                          [&](auto& soldier) { return soldier.soldier_pk == one.PK; });
    });
    EXPECT_EQ(start().MatchUser_Defence.User_PK, defender) << "missing defenders must be replaced by other soldiers";

    world->sessions.pop_back();
    session = defending;
    EXPECT_EQ(user().data.Siege_MatchCount, 1);
    const auto held = records();
    ASSERT_EQ(held.size(), 2u);
    EXPECT_EQ(std::tuple(held[0].username, held[0].battletype, held[0].battlereward, held[0].SoldierList.size()),
              std::tuple(String("Rival"), 1, 1, 2u));
    EXPECT_EQ(std::tuple(held[0].AddScore, held[1].AddScore, held[1].battlereward), std::tuple(-8, 24, 0));
    EXPECT_EQ(user().data.Siege_MatchCount, 0);
}

TEST_F(Siege, SeasonsBeginOnMondayAfterAnHoursPause) {
    const auto isPaid = [&](std::int32_t reward) {
        return find(user().data.MailBoxDataList, &SMailBox::rewardcode, reward) != nullptr;
    };
    const auto begun = start();
    EXPECT_EQ(dataOf(*world, user()).CheckWeek, 0);

    world->setTime(DateTime(2024, 5, 6, 0, 30));
    EXPECT_EQ(start().Result, ERR_SIEGE_BLOCK_PAUSETIME);
    const auto late = finish(begun.MatchUser_Defence.User_PK);
    EXPECT_EQ(std::pair(int{late.Result}, +late.Siege_AtkCount), std::pair(0, 0))
        << "a siege that began yesterday must not use up an attack of today";
    EXPECT_FALSE(isPaid(20050)) << "a player who had no rank before midnight must get no reward";
    EXPECT_EQ(dataOf(*world, user()).CheckWeek, 1);
    const auto score = standing().MyRank.SC;
    const int rank = standing().MyRank.RK;

    world->setTime(DateTime(2024, 5, 13, 1));
    EXPECT_TRUE(isPaid(4020) && isPaid(20050));
    EXPECT_EQ(standing().MyRank.SC, 1000);
    EXPECT_EQ(dataOf(*world, user()).CheckWeek, 0);
    const auto last = ranking(11, (rank - 1) / 50 + 1).TopRankList.at((rank - 1) % 50);
    EXPECT_EQ(std::pair(last.UserPK, last.Score), std::pair(user().pk(), static_cast<std::int32_t>(score)));
    EXPECT_EQ(start().Result, 0);
}

TEST_F(Siege, AnAbandonedSiegeIsLostWhenThePlayerIsBackInTheLobby) {
    const auto begun = start().MatchUser_Defence;
    const auto now = standing();
    EXPECT_EQ(std::pair(now.Siege_AtkLoseCount, now.MyRank.SC), std::pair(1, std::int64_t{1000 - begun.ExpectScoreL}));
    EXPECT_EQ(records().size(), 1u);
}

TEST_F(Siege, RecordsSayWhoseTownWasAttacked) {
    const auto begun = start();               // in an attack week
    world->setTime(DateTime(2024, 5, 6, 1));  // in a defence week, right after the pause at its beginning
    finish(begun.MatchUser_Defence.User_PK);
    const auto other = start().MatchUser_Defence.User_PK;
    finish(other);
    const auto all = records();
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(std::pair(+all[0].battletype, +all[1].battletype), std::pair(0, 1));
    session.user = other;
    EXPECT_EQ(+records().back().battletype, 2);
}

TEST_F(Siege, EachTiersRewardsCanBeMailed) {
    for (auto& tier : tables().MemSiegeRank_DegredList)
        for (int code : {4000 + tier.RewardCash, 20000 + tier.RewardTrophy})
            EXPECT_TRUE(tables().GetMailRewardData(code)) << code;
}

TEST_F(Siege, EveryScoreHasATierAndEveryLeadHasStakes) {
    for (int score = 0; score < 10'000; ++score) ASSERT_TRUE(tables().GetSiegeTierData(score, 0)) << score;
    const auto& stakes = tables().MemSiegeRating_PointList;
    for (std::size_t i = 1; i < stakes.size(); ++i) EXPECT_EQ(stakes[i].MinValue, stakes[i - 1].MaxValue + 1);
}

TEST_F(Siege, CrystalsFillUpTheSiegeKeys) {
    change([&](User& me) { pay(*world, me, Goods::siegeKeys, 2); });
    const auto filled = ask<C2G_SIEGEKEY_RESET_ACK>(C2G_SIEGEKEY_RESET_REQ{});
    EXPECT_EQ(std::pair(filled.UpdateCash, filled.KeyData.siege_key_count), std::pair(950 - 2 * rule(2610), 5));
    EXPECT_NE(ask<C2G_SIEGEKEY_RESET_ACK>(C2G_SIEGEKEY_RESET_REQ{}).Result, 0);
}

TEST_F(Engineer, EnginesRiseInLevelAndThenInRank) {
    const auto enchant = [&](int number) {
        return ask<C2G_SIEGE_DEFENCE_ENCHANT_ACK>(C2G_SIEGE_DEFENCE_ENCHANT_REQ{static_cast<std::int8_t>(number)});
    };
    const auto promote = [&](int number) {
        return ask<C2G_SIEGE_ATTACK_ADVANCE_ACK>(C2G_SIEGE_ATTACK_ADVANCE_REQ{static_cast<std::int8_t>(number)});
    };
    const auto raised = enchant(1);
    EXPECT_EQ(std::pair(+raised.SiegeDefData.enchant, raised.ChangeGold), std::pair(10, 480000 - 3000));
    EXPECT_EQ(enchant(1).Result, ERR_SIEGE_ENCHANT_ISMAX);
    EXPECT_EQ(enchant(5).Result, ERR_SIEGE_WEAPON_NOTCORRECT_CODE);

    EXPECT_EQ(promote(2).Result, ERR_SIEGE_NOT_ENCHANTMAX);
    const auto promoted = promote(3);  // for 9 iron and 5 brass cogs
    EXPECT_EQ(std::tuple(+promoted.SiegeAtkData.advance, +promoted.SiegeAtkData.enchant, promoted.ChangeGold),
              std::tuple(3, 0, 480000 - 3000 - 15000));
    EXPECT_THAT(promoted.MaterialItemCountList, ElementsAre(13, 7));

    const auto data = dataOf(*world, user());
    EXPECT_EQ(std::tuple(data.SiegeAtkWeaponList.size(), data.SiegeDefWeaponList.size()), std::tuple(6u, 6u));
    EXPECT_EQ(std::pair(+data.SiegeAtkWeaponList[2].advance, +data.SiegeAtkWeaponList[5].advance), std::pair(3, 1));
}
