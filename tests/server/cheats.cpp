#include "devserver/players.h"
#include "devserver/raid.h"
#include "devserver/rules.h"
#include "tests/server/world.h"

namespace {
struct Cheats : ServerWorld {
    Cheats() { begin("returning"); }
    void begin(const std::string& preset, const std::vector<std::string>& changes = {},
               const std::string& name = "Mira") {
        session = {};
        play(preset, changes, name);
        world->cheaters = {session.user};
    }

    std::string stored() const { return encode(dataOf(*world, user())); }
    // Sends any request and returns its result code, which is the first field of every refusal. -1: no response.
    int result(const Message& request) {
        send(request);
        const auto* answer = find(session.outbox, &Message::id, answerOf(request.id));
        if (!answer) return -1;
        return answer->body.starts_with("\x08") ? decode<C2G_USER_CREATE_ACK>(answer->body).Result : 0;
    }
    C2G_CHEAT_MONEY_ACK money(int type, int more) {
        return ask<C2G_CHEAT_MONEY_ACK>(C2G_CHEAT_MONEY_REQ{static_cast<std::int8_t>(type), more, 1});
    }
};
}

TEST_F(Cheats, OnlyAllowedUsersCanCheat) {
    const auto allRefused = [&] {
        for (int id = 0x4301; id < 0x4330; id += 2) EXPECT_EQ(result({PACKET(id), ""}), ERR_CHEAT_IS_BAN) << id;
    };
    const auto before = stored();
    world->cheaters = {1};
    allRefused();
    EXPECT_EQ(stored(), before);
    session = {};
    allRefused();
    login();
    allRefused();
}

TEST_F(Cheats, ThingsThatNoPlayerCanHaveAreRefused) {
    const auto weapon = [](int enchant, int option, int value, int type = 1, int count = 1) {
        return Message::of(C2G_CHEAT_ITEM_REQ{.ItemCode = 10014,
                                              .ItemEnchant = enchant,
                                              .ItemMainOption = option,
                                              .ItemMainValue = value,
                                              .ItemCount = count,
                                              .ItemType = static_cast<std::int8_t>(type)});
    };
    const auto soldier = [](int code, int level, int enchant) {
        return Message::of(C2G_CHEAT_SOLDIER_REQ{code, level, static_cast<std::int8_t>(enchant)});
    };
    const auto of = [](const auto& request) { return Message::of(request); };
    const std::pair<Message, ERR_CODE> cases[] = {
        {soldier(1, 1, 0), ERR_SOLDIER_ISNOTINEXCELDATABASE},
        {soldier(7011, 1, 0), ERR_SOLDIER_ISNOTINEXCELDATABASE},
        {soldier(1000001, 1, 0), ERR_SOLDIER_ISNOTINEXCELDATABASE},
        {soldier(3011, 1, 0), ERR_SOLDIER_ISNOTINEXCELDATABASE},
        {soldier(1014, 28, 0), ERR_CHEAT_SOLDIERLEVEL_ISOVER},
        {soldier(1014, -1, 0), ERR_CHEAT_SOLDIERLEVEL_ISOVER},
        {soldier(1014, 1, 31), ERR_CHEAT_SOLDIERENCHANT_ISOVER},
        {soldier(1014, 1, -1), ERR_CHEAT_SOLDIERENCHANT_ISOVER},
        {weapon(0, 0, 0, 0), ERR_CHEAT_ITEMTYPE_FAIL},
        {weapon(0, 0, 0, 1, 2), ERR_CHEAT_ITEMCOUNT_ONLYONE},
        {weapon(99, 0, 0), ERR_CHEAT_SOLDIERENCHANT_ISOVER},
        {weapon(0, 0, 1'000'000), ERR_CHEAT_ITEMOPTION_FAIL},
        {weapon(0, 99, 1), ERR_CHEAT_ITEMOPTION_FAIL},
        {of(C2G_CHEAT_ITEM_REQ{.ItemCode = 50001, .ItemCount = -25536}), ERR_CHEAT_ITEMCOUNT_ISOVER},
        {of(C2G_CHEAT_ITEM_REQ{.ItemCode = 5, .ItemCount = 1}), ERR_CHEAT_ITEMTYPE_FAIL},
        {of(C2G_CHEAT_MONEY_REQ{1, -128'401}), ERR_CHEAT_MONEY_ISDOWN},
        {of(C2G_CHEAT_MONEY_REQ{1, std::numeric_limits<int>::min()}), ERR_CHEAT_MONEY_ISDOWN},
        {of(C2G_CHEAT_MONEY_REQ{1, 99'999'999}), ERR_CHEAT_MONEY_ISOVER},
        {of(C2G_CHEAT_MONEY_REQ{3, -951}), ERR_CHEAT_MONEY_ISDOWN},
        {of(C2G_CHEAT_MONEY_REQ{5, -1}), ERR_CHEAT_MONEY_ISDOWN},
        {of(C2G_CHEAT_MONEY_REQ{11, 1}), ERR_CHEAT_ITEMTYPE_FAIL},
        {of(C2G_CHEAT_LEVEL_REQ{81}), ERR_CHEAT_CHARACTERLEVEL_ISOVER},
        {of(C2G_CHEAT_LEVEL_REQ{0}), ERR_CHEAT_CHARACTERLEVEL_ISOVER},
        {of(C2G_CHEAT_VIP_LEVEL_REQ{11}), ERR_CHEAT_VIPLEVEL_OVER},
        {of(C2G_CHEAT_DUNGEON_REQ{0}), ERR_CHEAT_DUNGEON_IS_ALLCLEAR},
        {of(C2G_CHEAT_DUNGEON_REQ{1102011}), ERR_CHEAT_DUNGEONID_FAIL},
        {of(C2G_CHEAT_DUNGEON_REQ{5000111}), ERR_CHEAT_DUNGEONID_FAIL},
        {of(C2G_CHEAT_ACHIEVEMENT_REQ{-1}), ERR_NOT_REWARD},
        {of(C2G_CHEAT_PLAY_EVENT_REQ{2, -1}), ERR_CHEAT_MONEY_ISDOWN},
        {of(C2G_CHEAT_PLAY_EVENT_REQ{8, 1}), ERR_PLAY_EVENT_END},
        {of(C2G_CHEAT_CARAT_ACCRUE_REQ{-1}), ERR_CHEAT_MONEY_ISDOWN},
        {of(C2G_CHEAT_TOWNWEAPON_REQ{1, 3, 0, 1}), ERR_CHEAT_TOWNWEAPON_VALUE_INCORRECT},
        {of(C2G_CHEAT_TOWNWEAPON_REQ{9, 1, 0, 1}), ERR_CHEAT_TOWNWEAPON_VALUE_INCORRECT},
        {of(C2G_CHEAT_TOWNWEAPON_REQ{1, 1, 99, 1}), ERR_CHEAT_TOWNWEAPON_VALUE_INCORRECT},
        {of(C2G_CHEAT_TOWNWEAPON_REQ{1, 1, 0, 11}), ERR_CHEAT_TOWNWEAPON_VALUE_INCORRECT},
        {of(C2G_CHEAT_ARENA_BATTLESTART_REQ{1}), ERR_ARENA_FAIL_BATTLESTART},
        {of(C2G_CHEAT_ARENA_BATTLESTART_REQ{9999, {user().own().leadersoldier_pk}, {0}}),
         ERR_ARENA_BATTLE_NOT_FINDUSER},
        {of(C2G_CHEAT_SIEGE_BATTLESTART_REQ{.Nickname = "Nobody"}), ERR_SIEGE_BATTLE_NOT_FINDUSER},
        {of(C2G_CHEAT_GUILD_UPDATE_REQ{1, 5}), ERR_GUILD_NOT_JOIN},
        {of(C2G_CHEAT_DAILY_DUNGEON_REQ{0}), ERR_DAILYDUNGEON_NOEXIST_OPENDUNGEON}};
    const auto before = stored();
    for (auto& [request, why] : cases) {
        EXPECT_EQ(nameOf(ERR_CODE(result(request))), nameOf(why)) << nameOf(request.id);
        EXPECT_EQ(stored(), before) << nameOf(request.id);
    }
    change([](User& me) { me.own().mercenary_inven = me.own().item_inven = 0; });
    EXPECT_EQ(result(soldier(1014, 1, 0)), ERR_CHEAT_SOLDIERCOUNT_ISMAX);
    EXPECT_EQ(result(weapon(0, 0, 0)), ERR_CHEAT_ITEMCOUNT_ISMAX);
}

TEST_F(Cheats, MoneyAndPlacesCanBeAdded) {
    EXPECT_EQ(money(1, 1000).Money, 129'400);
    EXPECT_EQ(money(1, -129'400).Money, 0);
    EXPECT_EQ(money(3, -950).Money, 0);
    EXPECT_EQ(money(7, 5).Money, 305);
    EXPECT_EQ(money(4, 50).Money, 68);
    EXPECT_EQ(keys(), 68);
    EXPECT_EQ(money(5, 5).Money, 75);
    EXPECT_EQ(received<C2G_USER_SOLDIERINVEN_UPGRADE_ACK>().ChangeSoldierInven, 75);
    money(6, 1'000'000);
    EXPECT_EQ(received<C2G_USER_ITEMINVEN_UPGRADE_ACK>().ChangeItemInven, rule(4058));
    EXPECT_EQ(money(6, 5).Result, ERR_ITEMINVEN_ISMAX);
}

TEST_F(Cheats, ACheatedLevelKeepsTheKeys) {
    const auto level = [&](int to) { return ask<C2G_CHEAT_LEVEL_ACK>(C2G_CHEAT_LEVEL_REQ{to}); };
    const int before = keys();
    for (const int to : {60, 1, 80}) {
        EXPECT_EQ(level(to).Level, to);
        EXPECT_EQ(keys(), before) << to;
    }
    EXPECT_EQ(level(1).Exp, 0);
    change([&](User& me) { gainExp(*world, me, tables().MemPlayerExpData.find(1)->TotalExp); });
    EXPECT_EQ(user().own().level, 2);
    const auto vip = ask<C2G_CHEAT_VIP_LEVEL_ACK>(C2G_CHEAT_VIP_LEVEL_REQ{3});
    EXPECT_EQ(std::pair(vip.Exp, vip.KeyMaxtime),
              std::pair(std::int64_t{600}, dataOf(*world, user()).KeyDataList.at(0).key_Max_time));
}

TEST_F(Cheats, DismissingAllKeepsTheLeaderAndSoldiersWithItems) {
    const auto ack = ask<C2G_CHEAT_SOLDIER_DELETE_ACK>(C2G_CHEAT_SOLDIER_DELETE_REQ{1});
    EXPECT_EQ(ack.SoldierList.size(), 4u);
    EXPECT_EQ(user().data.SoldierDataList.size(), 4u);
}

TEST_F(Cheats, CheatedWinsBringNoStars) {
    begin("returning", {"cleared=1103004"}, "Second");
    const int stars = user().data.StarData.dungeon_count;
    const auto won = ask<C2G_CHEAT_DUNGEON_ACK>(C2G_CHEAT_DUNGEON_REQ{1106010}).DungeonData;
    EXPECT_EQ(std::tuple(won.mapid, +won.star, won.clearcount), std::tuple(1106010, 0, 1));
    EXPECT_EQ(user().data.StarData.dungeon_count, stars);
}

TEST_F(Cheats, SiegePointsAreMultipliedAndBeastsHealed) {
    begin("engineer", {}, "Ash");
    const Key own = user().own().leadersoldier_pk;
    const C2G_CHEAT_SIEGE_BATTLESTART_REQ hazel{"Hazel", 0, {own}, {4}, {1}, {0}, {1}, {0}};
    const auto plain = ask<C2G_CHEAT_SIEGE_BATTLESTART_ACK>(hazel).MatchUser_Defence;
    EXPECT_EQ(plain.User_Name, "Hazel");
    EXPECT_EQ(result(Message::of(C2G_CHEAT_PLAY_EVENT_REQ{7, 1})), 0);
    EXPECT_EQ(ask<C2G_CHEAT_SIEGE_BATTLESTART_ACK>(hazel).MatchUser_Defence.ExpectScore % 10, 0);
    auto self = hazel;
    self.Nickname = "Ash";
    EXPECT_EQ(result(Message::of(self)), ERR_CHEAT_TOWNMATCH_NICKNAME_ISSELF);

    change([&](User& me) { Raids::wake(*world, me, 1103010, true); });
    const auto beast = [&] { return ask<C2G_RAID_SEARCH_ACK>(C2G_RAID_SEARCH_REQ{1}).RoomInfoList.at(0); };
    const auto room = beast().UP;
    EXPECT_EQ(ask<C2G_RAID_BATTLESTART_ACK>(C2G_RAID_BATTLESTART_REQ{room, {own}}).Result, 0);
    EXPECT_EQ(ask<C2G_RAID_BATTLEEND_ACK>(C2G_RAID_BATTLEEND_REQ{room, 500, 1}).Result, 0);
    EXPECT_LT(beast().Hp, beast().MH);
    EXPECT_EQ(result(Message::of(C2G_CHEAT_PLAY_EVENT_REQ{6})), 0);
    EXPECT_EQ(beast().Hp, beast().MH);
}

TEST_F(Cheats, GuildsCanBeRaisedAndWeeklyDungeonsOpened) {
    begin("member", {}, "Ash");
    const auto guild = [&](std::int8_t type, int value) {
        return ask<C2G_CHEAT_GUILD_UPDATE_ACK>(C2G_CHEAT_GUILD_UPDATE_REQ{type, value});
    };
    EXPECT_EQ(guild(1, 15).Level, 15);
    EXPECT_EQ(guild(1, 14).Result, ERR_CHEAT_GUILD_LEVEL_DOWN);
    EXPECT_EQ(guild(2, 77).Coin, 77);
    EXPECT_EQ(result(Message::of(C2G_CHEAT_DAILY_DUNGEON_REQ{2})), 0);
    EXPECT_EQ(received<C2G_USER_DATA_ANCIENTTEMPLE_ACK>().AnCientTempleList.size(),
              tables().MemDailyDungeon.keys().size());
    EXPECT_EQ(result(Message::of(C2G_CHEAT_DAILY_DUNGEON_REQ{3})), 0);
    EXPECT_TRUE(received<C2G_USER_DATA_ANCIENTTEMPLE_ACK>().AnCientTempleList.empty());
}
