#include "devserver/bots.h"
#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
struct Arena : ServerWorld {
    Arena() { play("returning"); }

    Key soldier(int i) const { return user().data.SoldierDataList.at(i).soldier_pk; }
    ArenaData standing() { return ask<C2G_ARENA_ENTER_ACK>(C2G_ARENA_ENTER_REQ{}).MyData; }
    std::vector<SArenaBattleRecord> records() {
        return ask<C2G_ARENA_BATTLERECORD_ACK>(C2G_ARENA_BATTLERECORD_REQ{}).RecordList;
    }
    // tab: 0 this season, 1 last week, 2 the ladder of places, 3 the player's tier, 4 friends
    C2G_ARENA_RANKING_ACK ranking(int tab, int page = 1) {
        return ask<C2G_ARENA_RANKING_ACK>(C2G_ARENA_RANKING_REQ{tab, page});
    }
    C2G_ARENA_BATTLESTART_REQ attackRequest(Key other, std::uint8_t paid = 0) const {
        return {other, 1, {soldier(0), soldier(1)}, {4, 8}, paid};
    }
    C2G_ARENA_BATTLESTART_ACK start(Key other, std::uint8_t paid = 0) {
        return ask<C2G_ARENA_BATTLESTART_ACK>(attackRequest(other, paid));
    }
    // reward: 0 won, 1 lost; ran: 1 if the player has left the battle early
    C2G_ARENA_BATTLEEND_ACK finish(Key other, std::int8_t reward = 0, std::int8_t ran = 0) {
        return ask<C2G_ARENA_BATTLEEND_ACK>(C2G_ARENA_BATTLEEND_REQ{other, reward, ran});
    }
    C2G_ARENA_BATTLEEND_ACK beat(Key other) {
        start(other);
        return finish(other);
    }

    const Key hazel = botNamed("Hazel");
};
}

TEST_F(Arena, WinsTakeTheHigherPlaceAndLossesHelpDefenders) {
    EXPECT_EQ(standing().Rank, 0);
    const int ranked = ranking(0).MaxCount;
    const auto found = ask<C2G_ARENA_FIND_ACK>(C2G_ARENA_FIND_REQ{}).MatchUserDataList;
    ASSERT_EQ(found.size(), 9u);
    for (auto& one : found)
        EXPECT_NEAR(one.Lv, user().own().level * 3 / 4, 3) << "too strong or too weak for a first attack";
    const auto other = found.back();

    const auto begun = start(other.UserPK);
    EXPECT_EQ(begun.MatchUserSoldierList.size(), 5u);
    EXPECT_EQ(begun.MatchUserSoldierList.at(0).User_PK, other.UserPK);
    const auto won = finish(other.UserPK);
    EXPECT_EQ(std::pair(won.AfterRank, won.AfterScore), std::pair(other.Rank, 18));
    EXPECT_EQ(finish(other.UserPK).Result, ERR_ARENA_BATTLE_NOT_FINDUSER);
    EXPECT_EQ(beat(other.UserPK).AfterRank, other.Rank)
        << "beating a player with a lower rank must not change the player's own";

    start(other.UserPK);
    finish(other.UserPK, 0, 1);
    start(other.UserPK);
    standing();  // the last attack is still open, and counts as lost
    start(hazel);
    EXPECT_EQ(ranking(2, 2).TopRankList.back().S_Score, other.S_Score + 2 * 5);
    const auto all = records();
    ASSERT_EQ(all.size(), 4u);
    EXPECT_EQ(std::tuple(all[0].battlereward, all[0].rankgap, all[0].addscore), std::tuple(0, other.Rank, 18))
        << "a first rank must be recorded as a gap from 0, as the game shows it";
    EXPECT_EQ(std::tuple(all[3].battlereward, all[3].rankgap, all[3].addscore), std::tuple(1, 0, 0));
    EXPECT_EQ(std::pair(+standing().AtkCount, user().data.StarData.arena_count), std::pair(0, 2));
    EXPECT_EQ(ranking(4).MaxCount, 7);
    EXPECT_EQ(ranking(3).MaxCount, ranked + 1 - 90);
}

TEST_F(Arena, AfterLossesAllButTheNextOpponentAboveAreWeaker) {
    change([](User& me) { me.data.Arena_AtkCount = 99; });
    const auto offered = [&] {
        auto found = ask<C2G_ARENA_FIND_ACK>(C2G_ARENA_FIND_REQ{}).MatchUserDataList;
        std::ranges::sort(found, {}, &ArenaData::Rank);
        return found;
    };
    for (int win = 0; win < 8; ++win) beat(offered().front().UserPK);
    const auto near = offered();
    EXPECT_NEAR(near.back().Rank, standing().Rank, 5);
    for (int loss = 0; loss < 3; ++loss) {
        start(near.front().UserPK);
        finish(near.front().UserPK, 1);
    }
    const auto weaker = offered();
    EXPECT_EQ(weaker[0].Rank, standing().Rank - 1);
    EXPECT_GT(weaker[1].Rank, near.back().Rank);
    for (int win = 0; win < 6; ++win) beat(weaker.back().UserPK);
    EXPECT_EQ(offered().back().Rank, near.back().Rank)
        << "after new victories, opponents near the player's rank must be offered again";
}

TEST_F(Arena, ARefusedAttackChangesNothing) {
    const auto with = [&](std::int8_t board, std::vector<Key> soldiers, std::vector<std::int8_t> places) {
        return C2G_ARENA_BATTLESTART_REQ{hazel, board, soldiers, places};
    };
    Key twin = 0;
    change([&](User& me) {
        twin = gainSoldier(*world, me, 1014).soldier_pk;
        me.data.Arena_AtkCount = 0;
        me.own().cash = 4;
        me.own().buycash = 5;
    });
    const std::pair<C2G_ARENA_BATTLESTART_REQ, ERR_CODE> cases[] = {
        {with(0, {}, {}), ERR_ARENA_FAIL_BATTLESTART},
        {with(3, {twin}, {0}), ERR_ARENA_FAIL_BATTLESTART},
        {with(0, {twin}, {9}), ERR_ARENA_FAIL_BATTLESTART},
        {with(0, {hazel + 1}, {0}), ERR_ARENA_FAIL_BATTLESTART},
        {with(0, {twin, soldier(0)}, {0, 1}), ERR_ARENA_FAIL_BATTLESTART},
        {with(0, {twin, soldier(1)}, {1, 1}), ERR_ARENA_FAIL_BATTLESTART},
        {with(0, {twin, soldier(1)}, {1}), ERR_ARENA_FAIL_BATTLESTART},
        {attackRequest(user().pk()), ERR_ARENA_BATTLE_NOT_FINDUSER},
        {attackRequest(77777), ERR_ARENA_BATTLE_NOT_FINDUSER},
        {attackRequest(hazel), ERR_ARENA_NOTENOUGH_ATKCOUNT},
        {attackRequest(hazel, 1), ERR_USER_WANT_CASH}};
    const auto before = encode(user().data);
    for (auto& [request, why] : cases) EXPECT_EQ(ask<C2G_ARENA_BATTLESTART_ACK>(request).Result, why);
    EXPECT_EQ(finish(hazel).Result, ERR_ARENA_BATTLE_NOT_FINDUSER);
    EXPECT_EQ(encode(user().data), before);

    change([](User& me) { me.own().buycash = 10; });
    const auto paid = start(hazel, 1);
    EXPECT_EQ(std::pair(paid.ChangeCash, paid.ChangeBuyCash), std::pair(0, 4));
}

TEST_F(Arena, RepeatedRequestsCountOnceEvenAfterARestart) {
    start(hazel);
    restart(noon + 1min);
    reconnect();
    EXPECT_EQ(start(hazel).Result, 0);
    pong();
    const auto won = finish(hazel);
    reconnect();
    EXPECT_EQ(finish(hazel).AfterScore, won.AfterScore);
    pong();
    EXPECT_EQ(std::pair(+standing().AtkCount, records().size()), std::pair(4, std::size_t{1}));

    const auto data = dataOf(*world, user());
    EXPECT_EQ(data.ArenaDefenceData.User_BoardType, 1);
    ASSERT_EQ(data.ArenaDefenceData_Soldier.size(), 2u);
    EXPECT_EQ(std::pair(data.ArenaDefenceData_Soldier[1].PK, +data.ArenaDefenceData_Soldier[1].Place),
              std::pair(soldier(1), 8));
}

TEST_F(Arena, DefendersAreToldOfAttacks) {
    const auto defender = user().pk();
    const int place = beat(hazel).AfterRank;
    auto defending = std::exchange(session, {});
    world->sessions.push_back(&defending);
    play("returning", {}, "Rival");
    defending.outbox.clear();
    EXPECT_EQ(beat(defender).AfterRank, place);
    EXPECT_TRUE(find(defending.outbox, &Message::id, PACKET::C2G_ARENA_BATTLEEND_NTF));
    world->transact([&] { world->user(defender).data.ArenaDefenceData_Soldier.clear(); });
    EXPECT_EQ(start(defender).MatchUserSoldierList.size(), 5u)
        << "missing defenders must be replaced by other soldiers";

    world->sessions.pop_back();
    session = defending;
    EXPECT_EQ(user().data.Arena_MatchCount, 1);
    const auto last = records().back();
    EXPECT_EQ(std::tuple(last.username, last.battletype, last.battlereward, last.SoldierList.size()),
              std::tuple(String("Rival"), 1, 1, 2u));
    EXPECT_EQ(user().data.Arena_MatchCount, 0);
}

TEST_F(Arena, RewardsComeAtMidnightAndSeasonsEndOnMonday) {
    const auto mailed = [&] {
        std::vector<int> rewards;
        for (auto& mail : user().data.MailBoxDataList)
            if (mail.rewardcode / 1000 == 19 || mail.rewardcode == 4020) rewards.push_back(mail.rewardcode);
        change([](User& me) { me.data.MailBoxDataList.clear(); });
        return rewards;
    };
    start(hazel);
    mailed();
    world->setTime(DateTime(2024, 5, 2, 0, 30));
    EXPECT_EQ(start(hazel).Result, ERR_ARENA_BLOCK_PAUSETIME);
    const auto won = finish(hazel);
    EXPECT_EQ(won.Result, 0);
    EXPECT_THAT(mailed(), ElementsAre()) << "a player who had no rank at midnight must get no medals";

    restart(DateTime(2024, 5, 3, 9));
    reconnect();
    EXPECT_THAT(mailed(), ElementsAre(19010)) << "a player who has fought little must get 10 medals";
    EXPECT_EQ(std::pair(standing().S_Score, +standing().AtkCount), std::pair(won.AfterScore + 40, 5));

    world->setTime(DateTime(2024, 5, 6));
    EXPECT_THAT(mailed(), ElementsAre(19010, 4020, 19050));
    EXPECT_EQ(std::tuple(standing().S_Score, standing().Rank, user().data.StarData.arena_count),
              std::tuple(0, won.AfterRank, 0));
    EXPECT_EQ(ranking(1, 2).TopRankList.back().S_Score, won.AfterScore + 80);
    EXPECT_EQ(ranking(0).TopRankList.front().S_Score, 720)
        << "other players must start the season with points, or a single victory would lead it";
}

TEST_F(Arena, OnlyTheTopOfTheLadderCanLeadTheSeason) {
    auto time = DateTime(2024, 5, 5, 12);
    const auto rankAfterWeeks = [&](int weeks, auto better) {
        for (int day = 0; day < 7 * weeks; ++day) {
            restart(time += 24h);
            reconnect();
            for (int attack = 0; attack < 5; ++attack) {
                const auto found = ask<C2G_ARENA_FIND_ACK>(C2G_ARENA_FIND_REQ{}).MatchUserDataList;
                beat(std::ranges::min_element(found, better, &ArenaData::Rank)->UserPK);
            }
        }
        return standing().S_Rank;
    };
    EXPECT_GT(rankAfterWeeks(1, std::greater()), 20) << "a player who beats only the weakest must stay below rank 20";
    EXPECT_EQ(rankAfterWeeks(2, std::less()), 1) << "a player who beats the best must lead the season";
}

TEST_F(Arena, RewardsOfAllTiersCanBeMailed) {
    for (auto& tier : tables().MemArenaData)
        for (int code : {19000 + tier.DailyArenaMedal, 19000 + tier.WeekArenaMedal, 4000 + tier.WeekCash})
            EXPECT_TRUE(tables().GetMailRewardData(code)) << code;
}
