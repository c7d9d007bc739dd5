#include "tests/server/world.h"

#include <regex>

#include "data/soldier_growth.h"
#include "devserver/bots.h"
#include "devserver/rules.h"
#include "tests/fuzz.h"

TEST_F(ServerWorld, AUserSurvivesARestart) {
    play("raw", {"keys=2"});
    EXPECT_EQ(ask<C2G_USER_TUTORIAL_ACK>(C2G_USER_TUTORIAL_REQ{1}).SideTutorial, 1);
    EXPECT_EQ(ask<C2G_USER_TUTORIAL_ACK>(C2G_USER_TUTORIAL_REQ{4}).SideTutorial, 5);
    const auto before = encode(user().data);
    const auto keyPk = user().data.KeyDataList.at(0).key_pk;

    restart(noon + 13min);
    EXPECT_EQ(login(account).UserExist, 1);
    EXPECT_EQ(encode(user().data), before);
    EXPECT_EQ(load().KeyDataList.at(0).key_count, 4) << "a key must come back every six minutes";

    EXPECT_NE(std::exchange(account, login().Account), account);
    create("Other");
    EXPECT_GT(user().pk(), keyPk);
}

TEST_F(ServerWorld, DeletedAccountsAreGone) {
    play("returning");
    const auto friendPk = user().data.AcceptFriendList.at(0).frienduser_pk;
    EXPECT_EQ(world->findUser(friendPk)->data.AcceptFriendList.size(), 1u);
    EXPECT_EQ(ask<C2G_ACCOUNT_LEAVE_ACK>(C2G_ACCOUNT_LEAVE_REQ{}).Result, 0);
    EXPECT_EQ(load().Result, ERR_ACCOUNT_NOT_LOGIN);
    restart(noon);
    EXPECT_EQ(login(account).Result, ERR_ACCOUNT_EMPTY);
    EXPECT_EQ(world->findUser(friendPk)->data.AcceptFriendList.size(), 0u);
}

TEST_F(ServerWorld, NicknamesAreChecked) {
    play("raw", {}, "Taken");
    login();
    for (auto* name : {"", "123456789", "🐺🐺🐺🐺a", "../a", "mudwick", "a\x7F", "a\u0085", "\u200B", "Taken\u200D",
                       "\u202Eabc\u202C", "\u3164", "\u2800", "a\u00A0b", "\u0301"})
        EXPECT_EQ(create(name), ERR_USER_NICK_NOTMAKE) << name;
    const std::pair<std::string, int> table[] = {{"a b", ERR_USER_NICK_CONTAIN_SPACE},
                                                 {"Taken", ERR_USER_NICK_EQUAL},
                                                 {"Hazel", ERR_USER_NICK_EQUAL},
                                                 {"あいうえお🐺é", ERR_SUCCESS},
                                                 {"Second", ERR_USER_EXIST}};
    for (auto& [name, result] : table) EXPECT_EQ(create(name), result) << name;
}

TEST_F(ServerWorld, RequestsWithoutAHandlerAreRefused) {
    EXPECT_EQ(ask<C2G_USER_TUTORIAL_ACK>(C2G_USER_TUTORIAL_REQ{1}).Result, ERR_ACCOUNT_NOT_LOGIN);
    EXPECT_EQ(send(Message::of(C2G_USER_DATA_REQ{})).size(), 5u)
        << "the player's data must always have five parts, since the game waits for the last one";
    play();
    world->cheaters = {session.user};
    EXPECT_NE(decode<C2G_USER_CREATE_ACK>(send({PACKET::C2G_CHEAT_BOTSETTING_REQ, ""}).at(0).body).Result, 0);
    EXPECT_NE(decode<C2G_USER_TUTORIAL_ACK>(send({PACKET::C2G_USER_TUTORIAL_REQ, "\x08"}).at(0).body).Result, 0);
    EXPECT_THAT(std::exchange(warnings, {}),
                ElementsAre(HasSubstr("C2G_CHEAT_BOTSETTING_REQ"), HasSubstr("C2G_USER_TUTORIAL_REQ")));
    for (auto silent : {PACKET::C2G_SERVER_HEARTBEAT_ACK, PACKET::C2G_CLIENT_PLAY_INFO_REQ, PACKET::C2G_WXYZABCD_REQ})
        EXPECT_TRUE(send({silent, ""}).empty());
}

// The text is a row of server_err.txt, or an entry in the table of net/error_popup.cpp. If there are both, the game
// uses the row. So there must be no row if the entry also names an operation for the popup's button.
TEST_F(ServerWorld, EachErrorCodeHasAText) {
    const auto textOf = [](const std::filesystem::path& file) {
        return (std::stringstream() << std::ifstream(file).rdbuf()).str();
    };
    const auto hasText = [](int id) {
        return !CStringManager::GetInst().GetString(id, Common::eStringType::ja).empty();
    };
    const auto popups = textOf(SOURCE "/net/error_popup.cpp");
    const std::regex name(R"(\bERR_[A-Z0-9_]+)");
    std::set<ERR_CODE> sent;
    for (auto& file : std::filesystem::recursive_directory_iterator(SOURCE "/devserver")) {
        const auto text = file.is_regular_file() ? textOf(file) : "";
        for (std::sregex_iterator at(text.begin(), text.end(), name), end; at != end; ++at)
            if (const auto code = errorNamed(at->str()); code && *code) sent.insert(*code);
    }
    ASSERT_TRUE(sent.contains(ERR_ACCOUNT_EMPTY));
    for (const auto code : sent) {
        const bool row = tables().MemServerErrorData.contains(code);
        std::smatch own;
        const bool popup = std::regex_search(popups, own, std::regex("\\{" + nameOf(code) + R"(, ([1-9]\d*)(.*))"));
        EXPECT_TRUE(row || (popup && hasText(std::stoi(own[1]))))
            << nameOf(code) << " is " << code << " and needs a row in server_err.txt";
        EXPECT_FALSE(row && popup && own.str(2).find('&') != std::string::npos)
            << nameOf(code) << " must have no row in server_err.txt, which would hide the popup that leads somewhere";
    }
}

namespace {
std::vector<std::pair<int, bool>> daysOfTheWorld;
const NewWorldDay recordDay{[](World&, Day day) { daysOfTheWorld.emplace_back(day.passed, day.newWeek); }};
}

TEST_F(ServerWorld, EachDayBeginsOnce) {
    play();
    daysOfTheWorld.clear();
    const auto attendance = [&] {
        const auto days = received<C2G_ATTENDANCE_CHECK_ACK>().AttendanceData;
        return std::pair<int, int>(days.chacknum, days.straight);
    };
    reconnect();
    EXPECT_EQ(attendance(), std::pair(1, 1));
    const auto spend = [](User& user) {
        user.own().dailybot = 1;
        user.data.DungeonDataList = {{.mapid = 1101001, .clearcount = 2}, {.mapid = 1102011, .clearcount = 3}};
    };
    change(spend);
    world->setTime(noon + 12h);
    EXPECT_EQ(attendance(), std::pair(2, 2));
    const auto midnight = received<C2G_DAILY_CLEAR_INFO_ACK>();
    EXPECT_EQ(midnight.NextTime, DateTime(2024, 5, 3));
    EXPECT_EQ(midnight.NextArenaTime, DateTime(2024, 5, 6));
    EXPECT_EQ(user().own().dailybot, 0);
    EXPECT_EQ(user().data.DungeonDataList[0].clearcount, 2);
    EXPECT_EQ(user().data.DungeonDataList[1].clearcount, 0) << "the tries of a hell stage must be reset at midnight";

    change(spend);
    restart(noon + 13h);
    reconnect();
    EXPECT_EQ(user().own().dailybot, 1);

    restart(noon + 5 * 24h);
    reconnect();
    EXPECT_EQ(attendance(), std::pair(3, 1));
    EXPECT_EQ(user().own().dailybot, 0);
    EXPECT_THAT(daysOfTheWorld, ElementsAre(std::pair(1, false), std::pair(4, true)));
}

TEST_F(ServerWorld, AWrongClockDoesntDelayTheNextDays) {
    const auto playOn = [&](DateTime time) {
        restart(time);
        reconnect();
        daysOfTheWorld.clear();
        world->setTime(time + 12h);
        return daysOfTheWorld.size();
    };
    play();
    EXPECT_EQ(playOn(noon + 400 * 24h), 1u);
    change([&](User& user) { pay(*world, user, Goods::keys, keys()); });
    EXPECT_EQ(ask<C2G_PANTER_RECEIPT_ACK>(C2G_PANTER_RECEIPT_REQ{}).Result, 0);
    EXPECT_EQ(ask<C2G_SHOP_BUY_ACK>(C2G_SHOP_BUY_REQ{.ShopIndex = 3000, .FreeBuy = 1}).Result, 0);
    EXPECT_EQ(playOn(noon + 24h), 1u);
    EXPECT_EQ(user().day, DateTime(2024, 5, 3));
    EXPECT_GT(keys(), 0);
    EXPECT_LT(user().data.PanterData.ReceiptTime, world->now);
    EXPECT_LT(user().data.ShopTimeBuy.cashsoldiertime, world->now + 24h);

    daysOfTheWorld.clear();
    world->setTime(noon + 35h);  // the clock is set back by an hour just after midnight
    world->setTime(noon + 36h);
    EXPECT_TRUE(daysOfTheWorld.empty());
}

TEST_F(ServerWorld, SettingTheClockBackHidesNoKeys) {
    play("returning", {"keys=20"});
    restart(noon - 9h);
    reconnect();
    const auto told = dataOf(*world, user()).KeyDataList.at(0);
    EXPECT_EQ(told.key_Max_time, world->now + 13 * 6min)
        << "the time until the keys are full must follow the server's clock, as in the game";
}

TEST_F(ServerWorld, BotsAreValidPlayers) {
    ASSERT_EQ(world->users().size(), bots().size()) << "the names of the bots must be unique";
    play("returning");
    EXPECT_LT(user().pk(), 10) << "the bots must not use up the ids of ordinary players";
    const auto hazel = load().AcceptFriendList.at(0);
    EXPECT_EQ(hazel.otheruser_nickname, "Hazel");
    EXPECT_EQ(hazel.otheruser_leadersoldier_code,
              world->findUser(hazel.frienduser_pk)->data.SoldierDataList.at(0).soldier_code);

    for (auto& [pk, one] : world->users())
        for (auto soldier : one.data.SoldierDataList) {
            SCOPED_TRACE(*one.own().nickname);
            const auto& kind = soldierKind(soldier.soldier_code);
            EXPECT_LE(soldier.level, one.own().level);
            EXPECT_LE(soldier.enchant, Growth::enchantCap(soldier.transcend));
            EXPECT_EQ(tables().GetNowLvMercenaryData_TotalExp_New(soldier.exp) + 1, soldier.level);
            EXPECT_EQ(tables().GetNowLvMercenaryData_TotalExp(soldier.enchantexp, kind.MemRank), soldier.enchant);
        }
}

TEST_F(ServerWorld, BotsInOldSavesGetHigherEnchantLevels) {
    const auto& last = bots().back();
    world->transact([&] {
        for (auto& soldier : world->user(last.pk).data.SoldierDataList) soldier.enchant = 10;
    });
    restart(noon);
    const auto& one = *world->findUser(last.pk);
    for (auto& soldier : one.data.SoldierDataList) EXPECT_GT(soldier.enchant, 10);
    EXPECT_GT(one.own().leadersoldier_enchant, 10) << "the leader that others see must have trained too";
}

namespace {
struct Fuzz : ServerWorld {};
}

TEST_F(Fuzz, AnyRequestIsAnswered) {
    play("returning");
    const auto sample = [](const auto& request) {
        const auto id = static_cast<int>(Message::of(request).id);
        return std::string{static_cast<char>(id), static_cast<char>(id >> 8)} + encode(request);
    };
    const auto leader = user().own().leadersoldier_pk;
    fuzz({sample(C2G_ACCOUNT_LOGIN_REQ{.Account_Type = 1, .Account = account, .ModelName = "test"}),
          sample(C2G_ACCOUNT_LOGIN_REQ{.ModelName = "test", .AccessType = 2}),
          sample(C2G_ACCOUNT_INTERLOCK_REQ{"someone@example.org", 4}), sample(C2G_ACCOUNT_LEAVE_REQ{1}),
          sample(C2G_USER_CREATE_REQ{"ミラ"}), sample(C2G_USER_DATA_REQ{1, 1, 1}),
          sample(C2G_CHAT_MESSAGE_REQ{"hello"}), sample(C2G_DUNGEON_ENTER_REQ{1101001, -1, 0, 1, {leader}}),
          sample(C2G_REWARD_DUNGEON_CLEAR_REQ{1101001, 3, 50, -1, {leader}, 1}), sample(C2G_STAR_REWARD_REQ{101}),
          sample(C2G_BOARD_LEVELUP_REQ{1, 1})},
         [&](const std::string& bytes) {
             if (bytes.size() < 2) return;
             const auto id = static_cast<PACKET>(std::uint8_t(bytes[0]) | std::uint8_t(bytes[1]) << 8);
             const auto answers = std::ranges::count(send({id, bytes.substr(2)}), answerOf(id), &Message::id);
             EXPECT_LE(answers, isAnswered(id)) << nameOf(id);
             // A defeat in a stage gets no response.
             EXPECT_GE(answers, isAnswered(id) && id != PACKET::C2G_REWARD_DUNGEON_CLEAR_REQ) << nameOf(id);
         });
    warnings.clear();
    restart(noon);  // logs a warning if anything that was saved can't be read
}

// 1163 is Kon, a soldier whom some bots have too. The test removes a row by changing its code to the previous or
// next number, which is unused, so that the table stays sorted.
TEST_F(ServerWorld, RemovedSoldiersAndItemsReturnWithTheirRow) {
    play("returning", {R"(soldiers=[{"code":1163,"wears":[10014]},{"code":1054,"wears":[10017]}])", "items=[]"});
    auto& soldier = tables().GetMercenaryData(1163)->MemCode;
    auto& item = tables().GetItemData(10017)->Code;
    soldier = 1162;
    item = 10018;
    restart(noon + 24h);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("1163, 10017")));
    reconnect();
    EXPECT_THAT(user().data.SoldierDataList, testing::SizeIs(1));
    EXPECT_EQ(user().own().leadersoldier_code, 1054);
    const auto bow = user().data.ItemDataList.at(0);
    EXPECT_EQ(bow.equiped_soldier, 0) << "an item must return to the bag if its soldier is gone";
    EXPECT_EQ(ask<C2G_ARENA_FIND_ACK>(C2G_ARENA_FIND_REQ{}).Result, 0);

    const auto other = user().own().leadersoldier_pk;
    EXPECT_EQ(ask<C2G_ITEM_EQUIP_ACK>(C2G_ITEM_EQUIP_REQ{other, bow.item_pk, 1}).Result, 0);
    soldier = 1163;
    item = 10017;
    restart(noon + 48h);
    reconnect();
    EXPECT_THAT(user().data.SoldierDataList, testing::SizeIs(2));
    EXPECT_THAT(user().data.ItemDataList, testing::SizeIs(2));
    EXPECT_THAT(wornBy(user(), other), ElementsAre(testing::Field(&SItemData::item_pk, bow.item_pk)));
}
