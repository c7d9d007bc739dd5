#include "devserver/guild.h"

#include <list>

#include "data/tables.h"
#include "devserver/bots.h"
#include "tests/server/world.h"

namespace {
struct Guilds : ServerWorld {
    // These send requests, and return the response or its result.
    int foundGuild(const String& name, const String& text = "Hello", int emblem = 7) {
        return ask<C2G_GUILD_BUILD_ACK>(C2G_GUILD_BUILD_REQ{name, text, static_cast<std::int8_t>(emblem)}).Result;
    }
    C2G_GUILD_REQUEST_ACK apply(Key guild) { return ask<C2G_GUILD_REQUEST_ACK>(C2G_GUILD_REQUEST_REQ{guild}); }
    C2G_GUILD_INFO_ACK info() { return ask<C2G_GUILD_INFO_ACK>(C2G_GUILD_INFO_REQ{1}); }
    int answer(Key user, int yes = 1) {
        return ask<C2G_GUILD_JOIN_ACK>(C2G_GUILD_JOIN_REQ{static_cast<std::int8_t>(yes), user}).Result;
    }
    int rank(Key user, Common::eGuildPostion position) {
        return ask<C2G_GUILD_MASTER_ACK>(C2G_GUILD_MASTER_REQ{user, position}).Result;
    }
    int expel(Key user) { return ask<C2G_GUILD_OUT_ACK>(C2G_GUILD_OUT_REQ{user}).Result; }
    int upgrade(int type) {
        return ask<C2G_GUILD_AGIT_UPGRADE_ACK>(C2G_GUILD_AGIT_UPGRADE_REQ{static_cast<std::int8_t>(type)}).Result;
    }
    C2G_GUILD_GOLD_DONATE_ACK donate(int gold) {
        return ask<C2G_GUILD_GOLD_DONATE_ACK>(C2G_GUILD_GOLD_DONATE_REQ{gold});
    }

    const Guild& own() const { return *findGuildOf(*world, session.user); }
    void changeGuild(const std::function<void(Guild&)>& work) {
        world->transact([&] { work(guilds.edit(*world, own().pk)); });
    }

    // Creates another player, whose connection becomes `session`. The previous player's connection moves to `others`,
    // and still receives messages.
    std::list<Session> others;
    void addPlayer(const std::string& name, const std::vector<std::string>& changes = {}) {
        others.push_back(session);
        session = {};
        play("returning", changes, name);
        world->sessions = {&session};
        for (auto& other : others) world->sessions.push_back(&other);
    }
    // Swaps `session` with that of another player.
    void switchTo(const std::string& name) {
        for (auto& other : others)
            if (world->findUser(other.user)->own().nickname == name) return std::swap(session, other);
        throw std::invalid_argument(name);
    }
    Key keyOf(const std::string& name) const {
        for (auto& [pk, one] : world->users())
            if (one.own().nickname == name) return pk;
        return 0;
    }
    template <class Record>
    bool hasReceived(const std::string& name) const {
        for (auto& other : others)
            if (world->findUser(other.user)->own().nickname == name)
                return find(other.outbox, &Message::id, packetOf<Record>) != nullptr;
        return false;
    }
    void fundGuild() {
        changeGuild([](Guild& guild) {
            guild.level = 5;
            guild.fund = 10'000'000;
        });
    }
};
using enum Common::eGuildPostion;
}

TEST_F(Guilds, FoundingAGuildIsCheckedAndPaidOnce) {
    play("returning", {"level=11"});
    EXPECT_EQ(foundGuild("Kettle"), ERR_GUILD_NOT_LEVEL);
    addPlayer("Robin", {"gold=99999"});
    EXPECT_EQ(foundGuild("Kettle"), ERR_GUILD_BUILD_SPEND_LACK);
    EXPECT_EQ(findGuildOf(*world, session.user), nullptr);
    change([](User& user) { user.own().gold = 100'001; });
    const std::pair<String, int> names[] = {
        {{}, ERR_GUILD_NAME_NULL},         {"", ERR_GUILD_NAME_NULL},
        {" Kettle", ERR_GUILD_NAME_SPACE}, {"The Last Log", ERR_GUILD_NAME_USING},
        {"a\nb", ERR_GUILD_NAME_NOTMAKE},  {"mudwick", ERR_GUILD_NAME_NOTMAKE},
        {"0", ERR_GUILD_NAME_NOTMAKE},     {std::string(17, 'a'), ERR_GUILD_NAME_OVER}};
    for (auto& [name, result] : names) EXPECT_EQ(foundGuild(name), result) << name.value_or("-");
    EXPECT_EQ(foundGuild("Kettle", std::string(81, 'a')), ERR_GUILD_TEXT_OVER);
    EXPECT_EQ(foundGuild("Kettle", ""), ERR_GUILD_TEXT_NOTMAKE);
    EXPECT_NE(foundGuild("Kettle", "Hello", 41), 0);
    EXPECT_EQ(foundGuild("The [FF0000] Ox"), 0);
    EXPECT_EQ(user().own().gold, 1);
    EXPECT_EQ(foundGuild("Another"), ERR_GUILD_INTO);

    restart(noon);
    reconnect();
    const auto all = info();
    EXPECT_EQ(all.JoinCheck, 1);
    EXPECT_EQ(std::tuple(all.GuildInfo.name, all.GuildInfo.max_member_count, all.GuildMemberList.at(0).position),
              std::tuple("The [FF0000] Ox", 20, eMaster));
    for (const int level : {all.CastleInfo.level, all.MarketInfo.level, all.TempleInfo.level, all.CoinMakeInfo.level})
        EXPECT_EQ(level, 1);
    EXPECT_EQ(dataOf(*world, user()).GuildInfo.guild_pk, all.GuildInfo.guild_pk);
}

TEST_F(Guilds, NewGuildsAreFoundAmongMany) {
    play("returning");
    world->transact([&] {
        for (Key pk = 1; pk <= 40; ++pk) guilds.edit(*world, pk) = {.pk = pk, .name = pk < 40 ? "Roses " : "Rose"};
    });
    const auto search = [&](const char* name) {
        return ask<C2G_GUILD_FIND_ACK>(C2G_GUILD_FIND_REQ{name}).GuildInfoList;
    };
    EXPECT_EQ(search("rose").at(0).guild_pk, 40);
    int tries = 0;
    while (tries < 50 && search("0").back().guild_pk < 40) ++tries;
    EXPECT_LT(tries, 50);
}

TEST_F(Guilds, GuildsOfBotsAcceptPlayers) {
    play("returning", {"level=25"});
    EXPECT_EQ(ask<C2G_GUILD_FIND_ACK>(C2G_GUILD_FIND_REQ{"0"}).GuildInfoList.size(), 8u);
    EXPECT_EQ(ask<C2G_GUILD_FIND_ACK>(C2G_GUILD_FIND_REQ{"log"}).GuildInfoList.at(0).guild_pk, botNamed("LastLog"));
    EXPECT_EQ(ask<C2G_GUILD_MEMBERINFO_ACK>(C2G_GUILD_MEMBERINFO_REQ{botNamed("LastLog")}).GuildMemberList.size(), 12u);
    EXPECT_EQ(apply(4711).Result, ERR_GUILD_NOT_EXIST);

    EXPECT_EQ(apply(botNamed("LastLog")).Check, 1);
    EXPECT_EQ(apply(botNamed("LostHelm")).GuildRequest.name, "Lost & Found");
    EXPECT_EQ(apply(botNamed("LostHelm")).Check, 1);
    EXPECT_EQ(info().RequestList.size(), 2u);
    world->setTime(noon + 21s);
    EXPECT_EQ(info().GuildInfo.guild_pk, botNamed("LostHelm"))
        << "a guild that requires level 60 must not accept this player";
    EXPECT_TRUE(guilds.read(*world, botNamed("LastLog")).applicants.empty());
    EXPECT_EQ(apply(botNamed("Biscuit")).Result, ERR_GUILD_INTO);
    EXPECT_EQ(ask<C2G_GUILD_REQUEST_CANCEL_ACK>(C2G_GUILD_REQUEST_CANCEL_REQ{botNamed("LostHelm")}).Result,
              ERR_GUILD_INTO)
        << "withdrawing an accepted application must be refused";

    EXPECT_EQ(ask<C2G_GUILD_WITHDRAWAL_ACK>(C2G_GUILD_WITHDRAWAL_REQ{}).Result, 0);
    const auto joined = apply(botNamed("Biscuit"));
    EXPECT_EQ(std::pair(joined.Check, joined.GuildMemberList.size()), std::pair(std::int8_t(2), 5ul));
    world->setTime(noon + 11h);
    EXPECT_EQ(std::ranges::count(own().members, DateTime(), &GuildMember::attendedAt), 1)
        << "by the evening, all members but the player must have attended";
}

TEST_F(Guilds, EachRankHasItsRights) {
    play("returning", {"gold=900000"}, "Founder");
    EXPECT_EQ(foundGuild("Kettle"), 0);
    fundGuild();
    EXPECT_EQ(ask<C2G_GUILD_JOIN_TYPE_ACK>(C2G_GUILD_JOIN_TYPE_REQ{0, 2}).Result, 0);
    const auto guild = own().pk;
    for (auto* name : {"Ada", "Bea", "Cid", "Dot", "Eve"}) {
        addPlayer(name);
        EXPECT_EQ(apply(guild).Check, 1);
    }
    const auto expectRefusals = [&] {
        for (const int result :
             {answer(keyOf("Dot")), rank(keyOf("Ada"), eSubMaster), expel(keyOf("Founder")), upgrade(1),
              int(ask<C2G_GUILD_TEXT_UPDATE_ACK>(C2G_GUILD_TEXT_UPDATE_REQ{1, "Mine"}).Result),
              int(ask<C2G_GUILD_JOIN_TYPE_ACK>(C2G_GUILD_JOIN_TYPE_REQ{0, 1}).Result),
              int(ask<C2G_GUILD_DISBAND_ACK>(C2G_GUILD_DISBAND_REQ{}).Result)})
            EXPECT_THAT(result, testing::AnyOf(ERR_GUILD_NOT_JOIN, ERR_GUILD_NOT_POWER));
    };
    expectRefusals();  // as an applicant
    switchTo("Founder");
    for (auto* name : {"Ada", "Bea", "Cid", "Eve"}) EXPECT_EQ(answer(keyOf(name)), 0);
    switchTo("Ada");
    expectRefusals();  // as a member
    EXPECT_TRUE(ask<C2G_GUILD_REQUEST_LIST_ACK>(C2G_GUILD_REQUEST_LIST_REQ{}).RequestList.empty());

    switchTo("Founder");
    for (auto* name : {"Ada", "Bea", "Cid"}) EXPECT_EQ(rank(keyOf(name), eSubMaster), 0);
    EXPECT_TRUE(hasReceived<C2G_GUILD_POSITION_CHANGE_ACK>("Ada"));
    EXPECT_EQ(rank(keyOf("Eve"), eSubMaster), ERR_GUILD_NOT_SECOND_POSITION);
    EXPECT_EQ(rank(keyOf("Founder"), eNone), ERR_GUILD_NOT_POSITION);
    EXPECT_EQ(ask<C2G_GUILD_WITHDRAWAL_ACK>(C2G_GUILD_WITHDRAWAL_REQ{}).Result, ERR_GUILD_NOT_WITHDRAWAL);

    switchTo("Ada");  // now a sub-master
    EXPECT_EQ(ask<C2G_GUILD_REQUEST_LIST_ACK>(C2G_GUILD_REQUEST_LIST_REQ{}).RequestList.size(), 1u);
    EXPECT_EQ(upgrade(1), 0);
    change([](User& user) { user.flags.ContentsFlags = 0; });  // sub-masters can no longer upgrade buildings
    EXPECT_EQ(upgrade(2), ERR_GUILD_NOT_POWER);
    EXPECT_EQ(expel(keyOf("Eve")), ERR_GUILD_NOT_POWER);

    switchTo("Founder");
    EXPECT_EQ(rank(keyOf("Bea"), eMaster), 0);
    switchTo("Bea");
    EXPECT_EQ(expel(keyOf("Founder")), 0);
    EXPECT_TRUE(hasReceived<C2G_GUILD_OUT_RESULT_ACK>("Founder"));
    EXPECT_TRUE(hasReceived<C2G_GUILD_OUT_ACK>("Eve")) << "the other members must be told that a member was expelled";
    EXPECT_EQ(findGuildOf(*world, keyOf("Founder")), nullptr);
    EXPECT_EQ(ask<C2G_GUILD_DISBAND_ACK>(C2G_GUILD_DISBAND_REQ{guild}).Guild_PK, guild);
    EXPECT_TRUE(hasReceived<C2G_GUILD_DISBAND_ACK>("Eve"));
    EXPECT_EQ(guilds.find(*world, guild), nullptr);
}

TEST_F(Guilds, TwoOfficersCantDoTheSameThingTwice) {
    play("returning", {"gold=900000"}, "Founder");
    EXPECT_EQ(foundGuild("Kettle"), 0);
    fundGuild();
    const auto guild = own().pk;
    addPlayer("Ada");
    EXPECT_EQ(apply(guild).Check, 2);
    switchTo("Founder");
    EXPECT_EQ(rank(keyOf("Ada"), eSubMaster), 0);
    EXPECT_EQ(ask<C2G_GUILD_JOIN_TYPE_ACK>(C2G_GUILD_JOIN_TYPE_REQ{0, 2}).Result, 0);
    addPlayer("Bea");
    apply(guild);
    apply(botNamed("LostHelm"));

    switchTo("Founder");
    EXPECT_EQ(upgrade(1), 0);
    EXPECT_TRUE(hasReceived<C2G_GUILD_AGIT_UPGRADE_ACK>("Ada"));
    EXPECT_EQ(answer(keyOf("Bea")), 0);
    switchTo("Ada");
    EXPECT_EQ(upgrade(1), ERR_GUILD_GOODS_GET_NOT_TIME);
    EXPECT_EQ(answer(keyOf("Bea")), ERR_GUILD_INTO);
    EXPECT_EQ(answer(keyOf("Bea"), 2), 0)
        << "turning down an applicant who is already a member must succeed, so that the row disappears";
    EXPECT_EQ(std::pair(own().castle.level, own().fund), std::pair(std::int8_t(2), 10'000'000 - 20'000));
    EXPECT_EQ(own().members.size(), 3u);
    world->setTime(noon + 10s);
    EXPECT_EQ(upgrade(1), 0);
}

TEST_F(Guilds, BuildingsCantExceedTheGuildsLevel) {
    play("returning", {"gold=900000"});
    EXPECT_EQ(foundGuild("Kettle"), 0);
    EXPECT_EQ(donate(999).Result, ERR_USER_WANT_MONEY);
    EXPECT_EQ(donate(800'001).Result, ERR_USER_WANT_MONEY);
    EXPECT_EQ(upgrade(1), ERR_GUILD_BUILD_SPEND_LACK);
    const auto given = donate(19'900);
    EXPECT_EQ(std::tuple(given.User_DonateGold, given.Guild_DonateGold, given.Gold),
              std::tuple(19'900, 19'900, 780'100));
    changeGuild([](Guild& guild) { guild.fund = 20'000; });
    EXPECT_EQ(upgrade(1), ERR_GUILD_LEVEL_OVER);
    EXPECT_EQ(own().exp, 199);
    donate(1'000);
    EXPECT_EQ(std::pair(own().level, own().exp), std::pair(2, 9))
        << "a guild's experience must start again at each level";
    EXPECT_EQ(upgrade(1), 0);
    EXPECT_EQ(received<C2G_GUILD_AGIT_UPGRADE_ACK>().MaxMember, 21);
    for (const int type : {0, 5, 6}) EXPECT_EQ(upgrade(type), ERR_GUILD_AGIT_MAX_LEVEL);
    changeGuild([](Guild& guild) {
        guild.level = guild.altar.level = 15;
        guild.fund = std::numeric_limits<std::int32_t>::max() - 5000;
    });
    EXPECT_EQ(upgrade(3), ERR_GUILD_AGIT_MAX_LEVEL);
    EXPECT_EQ(donate(6000).Result, ERR_GUILD_DONATE_OVER);
    donate(2000);
    EXPECT_EQ(std::pair(own().level, own().exp), std::pair(15, 0));
}

TEST_F(Guilds, AttendancePaysOnceADayAndMoreIfManyAttend) {
    play("returning", {"gold=900000", "mails=0"}, "Founder");
    EXPECT_EQ(foundGuild("Kettle"), 0);
    const auto guild = own().pk;
    const auto attend = [&] {
        return ask<C2G_GUILD_AGIT_ATTENDANCE_ACK>(C2G_GUILD_AGIT_ATTENDANCE_REQ{1}).CheckMemberList.size();
    };
    const auto mails = [&] {
        std::multiset<int> codes;
        for (auto& mail : user().data.MailBoxDataList) codes.insert(mail.rewardcode);
        return codes;
    };
    EXPECT_EQ(attend(), 1u);
    EXPECT_EQ(attend(), 1u);
    EXPECT_EQ(mails(), (std::multiset{1005, 2005}));
    for (auto* name : {"Ada", "Bea", "Cid", "Dot", "Eve"}) {
        addPlayer(name, {"mails=0"});
        apply(guild);
        attend();
    }
    EXPECT_EQ(mails(), (std::multiset{1005, 1010, 2005}))
        << "the sixth member to attend must also get the bonus for five";
    const auto exp = own().exp;
    for (int i = 0; i < 2; ++i) {
        ask<C2G_GUILD_WITHDRAWAL_ACK>(C2G_GUILD_WITHDRAWAL_REQ{});
        apply(guild);
        EXPECT_EQ(attend(), 6u);
    }
    EXPECT_EQ(mails(), (std::multiset{1005, 1010, 2005})) << "leaving and joining again must not repeat the rewards";
    EXPECT_EQ(own().exp, exp);
    switchTo("Founder");
    EXPECT_EQ(mails(), (std::multiset{1005, 1010, 2005}));

    // The texts of the game's window must have the same numbers of members.
    std::set<int> steps;
    for (auto& reward : tables().MemGuildAttendData) steps.insert(reward.Cnt);
    for (const int text : {2315, 2316, 2317})
        EXPECT_EQ(steps.erase(std::stoi(CStringManager::GetInst().rule(text))), 1u);
    EXPECT_EQ(steps, std::set{1});

    session.outbox.clear();
    world->setTime(noon + 12h);
    EXPECT_TRUE(find(session.outbox, &Message::id, PACKET::C2G_GUILD_INIT_ACK));
    EXPECT_EQ(attend(), 1u);
}

TEST_F(Guilds, GuildSkillsNeedSlotsAndAltarLevels) {
    play("returning", {"gold=900000"});
    EXPECT_EQ(foundGuild("Kettle"), 0);
    const auto choose = [&](std::int32_t a, std::int32_t b, std::int32_t c = 0) {
        return ask<C2G_GUILD_SKILL_EQUIP_ACK>(C2G_GUILD_SKILL_EQUIP_REQ{a, b, c, 0, 1}).Result;
    };
    EXPECT_EQ(choose(1, 0), 0);
    EXPECT_EQ(choose(2, 0), ERR_GUILD_SKILL_LAB_LEVEL_OVER);
    EXPECT_EQ(choose(0, 1), ERR_GUILD_SKILL_OVER);
    changeGuild([](Guild& guild) { guild.altar.level = 5; });
    EXPECT_EQ(choose(1, 1), ERR_GUILD_SKILL_NOT_EQUIP);
    EXPECT_EQ(choose(1, 99), ERR_GUILD_SKILL_NOT_EQUIP);
    EXPECT_EQ(choose(0, 4), 0);
    const auto me = dataOf(*world, user()).GuildMemberList.at(0);
    EXPECT_EQ(std::pair(me.skill_1, me.skill_2), std::pair(0, 4));
}

TEST_F(Guilds, TheRefineryAlsoTakesWornItems) {
    play("grower", {"gold=900000"});
    EXPECT_EQ(foundGuild("Kettle"), 0);
    const auto& roster = user().data.SoldierDataList;
    const auto refine = [&](Key soldier, Key second = 0, Key item = 0) {
        return ask<C2G_GUILD_COIN_MAKE_ACK>(
            C2G_GUILD_COIN_MAKE_REQ{.SoldierPK_2 = soldier, .SoldierPK_3 = second, .ItemPK_5 = item});
    };
    const auto coded = [&](int code) { return find(roster, &SSoldierData::soldier_code, code)->soldier_pk; };
    const auto loose = find(user().data.ItemDataList, &SItemData::equiped_soldier, 0)->item_pk;
    const auto armed = coded(2064), lantern = coded(9024), worn = wornBy(user(), armed).at(0).item_pk;
    EXPECT_NE(refine(0).Result, 0);
    EXPECT_EQ(refine(user().own().leadersoldier_pk).Result, ERR_SOLDIER_LEADER);
    EXPECT_EQ(refine(lantern).Result, ERR_SOLDIER_TRANSCEND_IN_ENCHANT);
    EXPECT_NE(refine(armed, armed).Result, 0);
    EXPECT_EQ(refine(0, 0, worn).Result, ERR_ITEM_EQUIPED_OTHERCHAR);
    EXPECT_EQ(user().gallons, 0);

    const auto first = refine(armed, 0, loose);
    EXPECT_THAT(first.ItemPKList, ElementsAre(worn, loose));
    EXPECT_GT(first.Coin, 4);
    EXPECT_EQ(first.Coin, first.Exp);
    EXPECT_EQ(find(user().data.ItemDataList, &SItemData::item_pk, worn), nullptr);

    changeGuild([](Guild& guild) {
        guild.refineryExp = 499;
        guild.refinery.level = 1;
    });
    EXPECT_EQ(refine(coded(2074)).Exp, 500) << "the bar must stop when it is full: the next refining pays the bonus";
    changeGuild([](Guild& guild) { guild.refineryExp = 7000; });
    EXPECT_EQ(info().CoinMakeInfo.exp, 500) << "a stored value beyond the end of the bar must be limited to it";
    const auto before = user().gallons;
    const auto paid = refine(coded(1083));  // 3 stars, +30
    EXPECT_EQ(std::pair(paid.Coin - before, paid.Exp), std::pair(12 + 6, 0));
}

TEST_F(Guilds, TheMarketReturnsThePriceAndTheGoods) {
    play("returning", {"gold=900000"});
    EXPECT_EQ(foundGuild("Kettle"), 0);
    const auto buy = [&](int index) { return ask<C2G_GUILD_MARKET_BUY_ACK>(C2G_GUILD_MARKET_BUY_REQ{index}); };
    EXPECT_EQ(buy(1).Result, ERR_GUILD_GOODS_LACK);
    change([](User& user) { user.gallons = 100'000; });
    EXPECT_EQ(buy(99).Result, ERR_SHOPBASE_NONEXISTENT);
    EXPECT_EQ(buy(16).Result, ERR_GUILD_LEVEL_OVER);
    changeGuild([](Guild& guild) { guild.market.level = 15; });
    std::set<int> kinds;
    int spent = 0;
    for (auto& offer : tables().MemGuildMarketData) {
        const auto ack = buy(offer.ShopIndex);
        EXPECT_EQ(std::pair(ack.Result, ack.Cost_Value), std::pair(std::uint16_t(0), offer.CostValue));
        EXPECT_TRUE(ack.Reward_Type == 1 || ack.Reward_Type == 4 || ack.SoldierData.soldier_pk ||
                    ack.ItemData.item_pk || ack.MaterialItemData.itemcount >= ack.Reward_Value)
            << offer.ShopIndex;
        kinds.insert(ack.Reward_Type);
        spent += ack.Cost_Value;
    }
    EXPECT_EQ(kinds.size(), 5u);
    EXPECT_EQ(user().gallons, 100'000 - spent);
    change([](User& user) { user.own().item_inven = 0; });
    EXPECT_EQ(buy(8).Result, ERR_ITEM_INVEN_OVER);
    EXPECT_EQ(user().gallons, 100'000 - spent);
}

TEST_F(Guilds, TheLastPuzzlePieceRewardsAllMembers) {
    play("returning", {"gold=900000", "mails=0"}, "Founder");
    EXPECT_EQ(foundGuild("Kettle"), 0);
    const auto guild = own().pk;
    addPlayer("Ada", {"mails=0"});
    apply(guild);
    const auto draw = [&] { return ask<C2G_GUILD_PUZZLE_DRAW_ACK>(C2G_GUILD_PUZZLE_DRAW_REQ{1}); };
    EXPECT_EQ(draw().Coin, 0) << "the first draw must be free";
    EXPECT_EQ(draw().Result, ERR_GUILD_GOODS_LACK);
    ask<C2G_GUILD_WITHDRAWAL_ACK>(C2G_GUILD_WITHDRAWAL_REQ{});
    apply(guild);
    EXPECT_EQ(draw().Result, ERR_GUILD_GOODS_LACK) << "leaving and joining again must not give another free draw";
    change([](User& user) { user.gallons = 100'000; });
    int draws = 1;
    while (std::ranges::count(own().pieces, 0)) {
        const auto ack = draw();
        ASSERT_EQ(ack.Result, 0);
        EXPECT_EQ(ack.UserDraw_Count, ++draws);
        EXPECT_EQ(own().pieces.at(ack.Draw_Num - 1), session.user);
    }
    EXPECT_EQ(user().gallons, 100'000 - 10 * (draws - 1));
    EXPECT_EQ(received<C2G_GUILD_PUZZLE_DRAW_ACK>().PuzzleInfo.draw_count, 16);
    EXPECT_EQ(draw().Result, ERR_GUILD_AGIT_ALL_PUZZLE_DRAW);
    for (auto* name : {"Founder", "Ada"})
        EXPECT_EQ(world->findUser(keyOf(name))->data.MailBoxDataList.at(0).rewardcode, 2050) << name;
    world->setTime(noon + 12h);
    EXPECT_EQ(std::pair(own().puzzle, std::ranges::count(own().pieces, 0)), std::pair(std::int8_t(2), 16l));
    for (auto& puzzle : tables().MemGuildPuzzleData) EXPECT_NO_THROW(Gift::ofMail(puzzle.RewardCode));
}

TEST_F(Guilds, BotsFindPuzzlePiecesToo) {
    play("member", {"mails=0"});
    const auto lacksOne = [&](std::int8_t puzzle) {
        changeGuild([&](Guild& guild) {
            guild.puzzle = puzzle;
            guild.pieces.fill(session.user);
            guild.pieces[3] = 0;
        });
    };
    lacksOne(5);
    for (int day = 1; day <= 40 && own().puzzle == 5; ++day) world->setTime(noon + day * 24h);
    EXPECT_EQ(own().puzzle, 6);
    EXPECT_TRUE(find(user().data.MailBoxDataList, &SMailBox::rewardcode, 8500));

    lacksOne(99);
    EXPECT_NO_THROW(changeGuild([&](Guild& guild) { addPuzzlePiece(*world, guild, session.user, 4); }))
        << "a puzzle that is missing in the table must be ignored";
}

TEST_F(Guilds, TheChatIsForMembersAndKeepsFiftyLines) {
    play("returning", {"gold=900000"}, "Founder");
    const auto say = [&](const std::string& text) {
        return ask<C2G_GUILDCHAT_MESSAGE_ACK>(C2G_GUILDCHAT_MESSAGE_REQ{text, 1});
    };
    const auto lines = [&](Key after) {
        return ask<C2G_REQUEST_GUILDMESSAGE_ACK>(C2G_REQUEST_GUILDMESSAGE_REQ{after, 1});
    };
    EXPECT_EQ(say("Hello?").Result, ERR_GUILD_NOT_JOIN);
    EXPECT_EQ(foundGuild("Kettle"), 0);
    EXPECT_EQ(lines(0).Result, ERR_GUILDCHAT_NORESULT);
    const auto guild = own().pk;
    addPlayer("Ada");
    apply(guild);
    const auto first = say("Hello");
    EXPECT_EQ(std::pair(int(first.MessageType), first.ChatMsg), std::pair(3, String("Ada\r\nHello")));
    EXPECT_TRUE(hasReceived<C2G_GUILDCHAT_MESSAGE_ACK>("Founder"));
    EXPECT_EQ(std::ranges::count(receivedIds(), PACKET::C2G_GUILDCHAT_MESSAGE_ACK), 1)
        << "the writer must receive their own message once";
    EXPECT_EQ(lines(first.NewSeq).Result, ERR_GUILDCHAT_LASTNOCHANGE);
    for (int i = 1; i <= 60; ++i) {
        world->setTime(noon + std::chrono::seconds(i));
        EXPECT_EQ(say(fmt::format("Line {}", i)).NewSeq, first.NewSeq + i);
    }
    EXPECT_EQ(lines(0).ChatMsg.size(), 50u);
    EXPECT_EQ(lines(first.NewSeq + 59).ChatMsg.at(0).chatmessage, "Line 60");
    send(Message::of(C2G_USER_DATA_REQ{1}));
    EXPECT_EQ(received<C2G_USER_DATA_GUILDMESSAGE_ACK>().ChatMsg.size(), 50u);
    const auto parts = receivedIds();
    EXPECT_LT(std::ranges::find(parts, PACKET::C2G_USER_DATA_ACK5),
              std::ranges::find(parts, PACKET::C2G_USER_DATA_GUILDMESSAGE_ACK))
        << "the guild's messages must follow the last part of the player's data";
}

TEST_F(Guilds, TheNextInRankFollowsADeletedMaster) {
    play("returning", {"gold=900000"}, "Founder");
    EXPECT_EQ(foundGuild("Kettle"), 0);
    const auto guild = own().pk;
    for (auto* name : {"Ada", "Bea"}) {
        addPlayer(name, {name == std::string("Ada") ? "level=20" : "level=30"});
        apply(guild);
    }
    switchTo("Founder");
    rank(keyOf("Ada"), eSubMaster);
    const auto deleteAccount = [&] { world->transact([&] { world->remove(world->account(session.account)); }); };
    deleteAccount();
    switchTo("Ada");
    EXPECT_TRUE(find(own().members, &GuildMember::user, session.user)->isMaster())
        << "a sub-master must take over the guild of a master whose account is deleted";
    deleteAccount();
    switchTo("Bea");
    EXPECT_EQ(info().GuildMemberList.size(), 1u);
    deleteAccount();
    EXPECT_EQ(guilds.find(*world, guild), nullptr);
}

TEST_F(Guilds, DamagedMembersAndApplicantsAreSkipped) {
    play("returning", {"gold=900000"}, "Founder");
    const auto founder = account;
    EXPECT_EQ(foundGuild("Kettle"), 0);
    const auto guild = own().pk;
    addPlayer("Ada");
    EXPECT_EQ(apply(guild).Check, 2);
    switchTo("Founder");
    EXPECT_EQ(ask<C2G_GUILD_JOIN_TYPE_ACK>(C2G_GUILD_JOIN_TYPE_REQ{0, 2}).Result, 0);
    addPlayer("Bea");
    EXPECT_EQ(apply(guild).Check, 1);
    for (auto* name : {"Ada", "Bea"})
        Database(folder / "world.db").write(std::array{Database::Change{"user", keyOf(name), "\x0A\x7F"}});
    restart(noon);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("damaged"), HasSubstr("damaged")));
    account = founder;
    reconnect();
    EXPECT_TRUE(ask<C2G_GUILD_REQUEST_LIST_ACK>(C2G_GUILD_REQUEST_LIST_REQ{}).RequestList.empty());
    EXPECT_EQ(ask<C2G_ACCOUNT_LEAVE_ACK>(C2G_ACCOUNT_LEAVE_REQ{}).Result, 0);
}

TEST_F(Guilds, BotsJoinTheGuildsOfPlayers) {
    play("returning", {"gold=900000"});
    EXPECT_EQ(foundGuild("Kettle"), 0);
    ask<C2G_GUILD_JOIN_TYPE_ACK>(C2G_GUILD_JOIN_TYPE_REQ{0, 2});
    for (int i = 0; i <= 6; ++i) world->setTime(noon + 1min + i * 10min);
    const auto list = ask<C2G_GUILD_REQUEST_LIST_ACK>(C2G_GUILD_REQUEST_LIST_REQ{}).RequestList;
    ASSERT_EQ(list.size(), 3u) << "at most three applicants must wait at the same time";
    EXPECT_GE(list[0].level, 12);
    EXPECT_EQ(answer(list[0].user_pk), 0);
    EXPECT_EQ(received<C2G_GUILD_JOIN_ACK>().GuildMemberInfo.nickname, list[0].nickname);

    const auto hammer = guilds.read(*world, botNamed("Bellows"));
    world->setTime(noon + 12h);
    EXPECT_EQ(own().members.size(), 2u);
    EXPECT_GT(own().fund, 0) << "the new member, a bot, must have donated";
    EXPECT_GT(guilds.read(*world, botNamed("Bellows")).fund + guilds.read(*world, botNamed("Bellows")).market.spent,
              hammer.fund);
}

TEST_F(Guilds, BotsLeaveRoomForPlayersInGuilds) {
    play("returning", {"gold=900000"}, "Founder");
    EXPECT_EQ(foundGuild("Kettle"), 0);
    const auto guild = own().pk;
    for (int i = 0; i <= 30; ++i) world->setTime(noon + 1min + i * 10min);
    EXPECT_GT(own().members.size(), 10u);
    addPlayer("Friend");
    EXPECT_EQ(apply(guild).Check, 2) << "a guild must keep places free for players";
}
