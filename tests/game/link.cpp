#include <gmock/gmock.h>

#include <asio.hpp>
#include <thread>

#include "app/frame_manager.h"
#include "app/scene_loading_manager.h"
#include "app/time_manager.h"
#include "engine/prefs.h"
#include "engine/touch.h"
#include "engine/web.h"
#include "features/guild/guild_manager.h"
#include "features/quest/achievement_mgr.h"
#include "features/quest/quest_manager.h"
#include "features/shop/requests.h"
#include "features/social/chat_manager.h"
#include "features/social/mail_manager.h"
#include "features/social/requests.h"
#include "features/special/week_dungeon_mngr.h"
#include "net/server_converter.h"
#include "player/content_open_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/fuzz.h"
#include "tests/game/player.h"
#include "tests/game/scene.h"

using asio::ip::tcp;
using Common::eSceneID;
using Server::Message;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using namespace std::string_literals;

namespace {
template <class Record>
std::string packet(const Record& record) {
    return PacketCombine(static_cast<int>(packetOf<Record>), encode(record));
}

// A player who has logged in and is in an empty scene. The test plays the server: it reads and writes on the other end
// of the connection.
class GameLink : public Scene {
    struct EmptyFrame : IFrameBase {
        DisconnectPolicy disconnectPolicy() const override { return scenePolicy; }
    };
    asio::io_context io;
    tcp::acceptor acceptor{io, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
    std::uint64_t bytesWritten = 0, bytesRead = 0;

protected:
    // Numbers of the messages about a lost connection
    static constexpr int offersReconnect = 716, mustRestart = 713, returnsToLobby = 2193;

    static inline DisconnectPolicy scenePolicy;
    tcp::socket serverSocket{io};
    CSceneLoadingManager& overlay = CSceneLoadingManager::GetInst();

    GameLink() {
        scenePolicy = DisconnectPolicy::askPlayer;
        CStringManager::GetInst().SelectLanguage(Common::eStringType::en);
        World::root().child("FadeInOut")->show();
        auto& link = World::create("ServerManager");
        link.add<CServerConverter>();
        link.keepAcrossScenes();
        World::scenes(std::vector<std::string>(12, "lobby"));
        frames().ChangeSceneClass<EmptyFrame>(eSceneID::Frame_Lobby);
        advance(1);
        windows.SceneWindowClear();
        windows.CreateWindows(eSceneID::Frame_ALL);

        server().MemSerIP = "127.0.0.1";
        server().MemSerPort = acceptor.local_endpoint().port();
        server().SetAccountData("secret");
        server().ConnectServer();
        accept();
        receive(C2G_ACCOUNT_LOGIN_ACK{.UserExist = 1, .Account = "secret"});
        logIn();
        receivedByServer();
        overlay.CloseRunLoading();
    }
    ~GameLink() override {
        server().SocketDisconnect();
        server().DestroyInst();
        frames().DestroyInst();
    }

    static SocketClient& client() { return server().MemServer->Client; }
    static void waitForSocket() {  // until the client has sent everything
        while (client().busy()) std::this_thread::yield();
    }
    void step() {
        windows.INGUIWinMgrUpdate();
        frames().UpdateFrame();
        overlay.Update();
        World::step(1 / 30.f);
    }
    void advance(float seconds) {
        for (int i = 0; i < seconds * 30; ++i) step();
    }
    void accept() {
        serverSocket = acceptor.accept();
        bytesWritten = bytesRead = 0;
        waitForSocket();
        step();
    }

    std::string receivedByServer() {  // bytes that the server has received since the last call
        waitForSocket();
        std::string bytes(client().traffic().back().sent - bytesRead, '\0');
        bytesRead += asio::read(serverSocket, asio::buffer(bytes));
        return bytes;
    }
    void write(const Message& message) {
        bytesWritten += asio::write(
            serverSocket,
            asio::buffer(PacketCombine(static_cast<int>(message.id), message.body) + std::string(endMarker)));
        while (client().traffic().back().received < bytesWritten) std::this_thread::yield();
    }

    void closeByServer() {  // returns when the client has noticed it
        serverSocket.close();
        while (!client().traffic().back().closed) std::this_thread::yield();
    }

    void pressOk() {
        advance(0.5f);
        ASSERT_TRUE(Touch::tap(*windows.find("CPopup")->top()->child("PopupBg/OkBtn")));
        step();
    }
};

const C2G_REWARD_DUNGEON_CLEAR_REQ won{.MapID = 1, .Result = 1}, wonAgain{.MapID = 2, .Result = 1};
}

TEST_F(GameLink, RequestIsSentAndItsResponseApplied) {
    server().SendAskServerTime();
    EXPECT_EQ(receivedByServer(), "\x01\x09\0\0\2\0\0\0\x08\x01"s);
    EXPECT_TRUE(overlay.IsLoadingOpen());

    write({PACKET::C2G_SERVER_TIME_ACK, "\x12\x07\x08\xF4\x97\x8A\x19\x10\x02"});
    write(Message::of(C2G_SERVER_HEARTBEAT_REQ{1}));
    step();
    EXPECT_EQ(serverNow(), DateTime(2020, 1, 1, 9, 30));
    EXPECT_FALSE(overlay.IsLoadingOpen());
    EXPECT_EQ(receivedByServer(), "") << "only one message must be handled per frame";
    step();
    EXPECT_EQ(receivedByServer(), "\x81\x09\0\0\2\0\0\0\x08\x01"s);
    EXPECT_TRUE(server().MemDisconnectCheck.empty());
}

// If such a message uncovered the screen, the player could start something else while a battle that is already paid for
// waits for its response.
TEST_F(GameLink, UnrequestedMessagesLeaveTheScreenCovered) {
    server().SendAskServerTime();
    const auto receiveAll = [](const auto&... news) { (receive(news), ...); };
    receiveAll(C2G_UPDATE_ACHIEVEMEN_ACK{}, C2G_PLAY_EVENT_LOAD_ACK{}, C2G_PLAY_EVENT_UPDATE_ACK{.type = 1},
               C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK{}, C2G_GUILD_BATTLE_OCCUPY_NTF{}, C2G_USER_DATA_BURNINGCRUSADE_ACK{},
               C2G_USER_DATA_EVENTMATERIALITEM_ACK{});
    EXPECT_TRUE(overlay.IsLoadingOpen());
}

TEST_F(GameLink, MissingResponseIsNoticedAfter24Seconds) {
    const struct {
        Message request;
        bool watched;  // without a response, the connection counts as lost
        bool resent;   // the request is kept, and sent again after the reconnect
    } cases[] = {
        {Message::of(C2G_CHAT_MESSAGE_REQ{}), false, false},
        {Message::of(C2G_ABCDEFGH_REQ{}), false, false},
        // These three results say that nothing was won, so they may get lost.
        {Message::of(C2G_REWARD_DUNGEON_CLEAR_REQ{.Result = 2}), false, false},
        {Message::of(C2G_DESTINYTOWER_CLEAR_REQ{.win = false}), false, false},
        {Message::of(C2G_ARENA_BATTLEEND_REQ{.RunAway = 1}), false, false},
        {Message::of(C2G_QUEST_COMPLETE_REQ{}), true, false},
        {Message::of(C2G_ARENA_BATTLEEND_REQ{}), true, true},
        {Message::of(won), true, true},
        {Message::of(C2G_ANCIENTTEMPLE_REWARD_REQ{}), true, true},
        {Message::of(C2G_RAID_BATTLEEND_REQ{}), true, true},
        {Message::of(C2G_DUNGEON_ENTER_REQ{}), true, true},
        {Message::of(C2G_ANCIENTTEMPLE_ENTER_REQ{}), true, true},
        {Message::of(C2G_DESINTY_TOWER_ENTER_REQ{}), true, true},
    };
    Clock::speed(0);  // timeouts run in real time
    for (auto& [request, watched, resent] : cases) {
        SCOPED_TRACE(nameOf(request.id));
        quests().m_CanSendQuestClear = false;  // as while a request for a quest's reward is pending
        server().send(request.id, request.body);
        advance(23);
        EXPECT_EQ(server().MemDisconnectCheck.contains(request.id), watched);
        EXPECT_TRUE(server().isLoggedIn());
        advance(2);
        EXPECT_EQ(server().MemDisconnectCheck.contains(request.id), resent);
        EXPECT_EQ(popupText(), watched ? GetString(offersReconnect) : "");
        EXPECT_EQ(quests().m_CanSendQuestClear, request.id == PACKET::C2G_QUEST_COMPLETE_REQ);
        if (!watched) continue;
        pressOk();
        accept();
        server().NewLink(true);
        logIn();
        overlay.CloseRunLoading();
    }
}

TEST_F(GameLink, VictoriesAreReportedAgainAfterAReconnect) {
    server().Send(won);
    server().Send(C2G_QUEST_COMPLETE_REQ{});
    server().Send(wonAgain);
    advance(25);
    pressOk();
    accept();
    const auto login = decode<C2G_ACCOUNT_LOGIN_REQ>(receivedByServer().substr(packetHead));
    EXPECT_EQ(login.Account, "secret");
    EXPECT_EQ(login.AuthKey, "");
    receive(C2G_ACCOUNT_LOGIN_ACK{.UserExist = 1, .Account = "secret"});
    EXPECT_EQ(receivedByServer(), packet(C2G_USER_DATA_REQ{.Type = 1, .Check = 1}));
    logIn();
    EXPECT_EQ(receivedByServer(), packet(won) + packet(wonAgain) +
                                      packet(C2G_CLIENT_PLAY_INFO_REQ{.Type = 1, .Value = 1101001}) +
                                      packet(C2G_CHAT_CHANNEL_SETTING_REQ{-1}));

    receive(Message{PACKET::C2G_REWARD_DUNGEON_CLEAR_ACK, ""});
    EXPECT_THAT(server().MemDisconnectCheck.at(packetOf<C2G_REWARD_DUNGEON_CLEAR_REQ>).packets,
                ElementsAre(packet(wonAgain)));
    receive(Message{PACKET::C2G_REWARD_DUNGEON_CLEAR_ACK, ""});
    EXPECT_TRUE(server().MemDisconnectCheck.empty());
}

TEST_F(GameLink, OutdatedBattleResultIsNotSentAgain) {
    server().Send(C2G_RAID_BATTLEEND_REQ{});
    server().Send(C2G_RAID_BATTLESTART_REQ{});
    receive(C2G_RAID_BATTLESTART_ACK{.Result = ERR_RAID_ALREADYEND});
    EXPECT_TRUE(server().MemDisconnectCheck.empty())
        << "the old result must be dropped, or it counts for the next battle";
    server().Send(won);
    server().MemDunEnterSendable = false;
    server().NewLink(true);
    EXPECT_TRUE(server().MemDisconnectCheck.empty())
        << "the previous player's result must not be sent for the next player";
    EXPECT_TRUE(server().MemDunEnterSendable)
        << "the previous player's unanswered entry must not block the next player";
}

TEST_F(GameLink, BattleStartedDuringAReconnectIsPaidOnce) {
    server().SocketDisconnect();
    advance(1);
    pressOk();
    accept();
    receivedByServer();
    server().Send(C2G_DUNGEON_ENTER_REQ{});
    EXPECT_EQ(receivedByServer(), "");
    logIn();
    EXPECT_THAT(receivedByServer(), StartsWith(packet(C2G_DUNGEON_ENTER_REQ{})));
}

TEST_F(GameLink, PaidBattleStartsAfterTheSceneChange) {
    frames().ChangeSceneID(eSceneID::Frame_Raid);
    server().Send(C2G_DUNGEON_ENTER_REQ{});
    write(Message::of(C2G_DUNGEON_ENTER_ACK{}));
    for (int i = 0; i < 300 && !server().MemDisconnectCheck.empty(); ++i) step();
    EXPECT_EQ(frames().GetNowSceneID(), eSceneID::Frame_Raid);
    EXPECT_TRUE(frames().ChangingScene()) << "the paid battle must start after the scene change";
}

// The response arrives during a scene change, and the connection breaks before it is applied. The request is sent
// again, and until then the player can't start another battle.
TEST_F(GameLink, PaidBattleIsRequestedAgainAfterAReconnect) {
    frames().ChangeSceneID(eSceneID::Frame_Raid);
    server().Ask(C2G_DUNGEON_ENTER_REQ{});
    receivedByServer();
    write(Message::of(C2G_DUNGEON_ENTER_ACK{}));
    step();
    closeByServer();  // noticed later, the battle would begin first
    advance(1);
    EXPECT_FALSE(frames().ChangingScene());
    pressOk();
    accept();
    receivedByServer();
    receive(C2G_ACCOUNT_LOGIN_ACK{.UserExist = 1, .Account = "secret"});
    receivedByServer();
    advance(15);
    EXPECT_TRUE(server().isConnected() && overlay.IsLoadingOpen())
        << "the screen must stay covered until the player's data arrives";
    logIn();
    EXPECT_THAT(receivedByServer(), StartsWith(packet(C2G_DUNGEON_ENTER_REQ{})));
    EXPECT_TRUE(overlay.IsLoadingOpen());
    write(Message::of(C2G_DUNGEON_ENTER_ACK{}));
    step();
    EXPECT_TRUE(frames().ChangingScene() && !overlay.IsLoadingOpen());
}

TEST_F(GameLink, ScreenStaysCoveredWhileReconnecting) {
    server().SocketDisconnect();
    advance(1);
    pressOk();
    accept();
    receivedByServer();
    receive(C2G_ACCOUNT_LOGIN_ACK{.UserExist = 1, .Account = "secret"});
    advance(23);
    for (int i = 0; i < 60 && server().MemLoginState != Common::eLoginState::Login_Ready; ++i) step();
    EXPECT_TRUE(!server().isConnected() && overlay.IsLoadingOpen());
}

TEST_F(GameLink, GameEndsIfAVictoryCannotBeReportedForSixMinutes) {
    server().Send(won);
    advance(10);
    receive(C2G_SERVER_HEARTBEAT_REQ{1});  // any message ends the six minutes; they start again with the next timeout
    advance(365);
    EXPECT_EQ(popupText(), GetString(offersReconnect));
    advance(10);
    EXPECT_EQ(popupText(), GetString(mustRestart));
    pressOk();
    EXPECT_TRUE(World::quitting());
}

TEST_F(GameLink, EachSceneDecidesWhatFollowsABrokenConnection) {
    const struct {
        DisconnectPolicy policy;
        int atOnce, later;  // numbers of the popup's message; 0: there is no popup
    } cases[] = {{DisconnectPolicy::deferToNextScene, 0, 0},
                 {DisconnectPolicy::continueScene, 0, 0},
                 {DisconnectPolicy::returnToLobby, 0, returnsToLobby},
                 {DisconnectPolicy::askPlayer, offersReconnect, offersReconnect}};
    const auto textOf = [](int text) { return text ? GetString(text) : ""; };
    for (auto& [policy, atOnce, later] : cases) {
        SCOPED_TRACE(fmt::format("DisconnectPolicy {}", static_cast<int>(policy)));
        scenePolicy = policy;
        server().SocketDisconnect();
        advance(0.2f);
        EXPECT_EQ(popupText(), textOf(atOnce));
        advance(12);
        EXPECT_EQ(popupText(), textOf(later));
        scenePolicy = DisconnectPolicy::deferToNextScene;
        CPopupManager::GetInst().ClosePopup();
    }
}

TEST_F(GameLink, ClosedReconnectQuestionComesAgain) {
    server().SocketDisconnect();
    advance(20);
    CPopupManager::GetInst().ClosePopup();
    advance(11);
    EXPECT_EQ(popupText(), "");
    advance(2);
    EXPECT_EQ(popupText(), GetString(offersReconnect));

    server().Send(C2G_DUNGEON_ENTER_REQ{});
    advance(1);
    CPopupManager::GetInst().ClosePopup();
    advance(0.2f);
    EXPECT_EQ(popupText(), GetString(offersReconnect))
        << "the question must open again at once, so that no other stage can be chosen for the paid battle";
}

// Without the connection, the player would have to return to the lobby, which ends the battle. So a reconnect is
// offered as soon as a response is missing.
TEST_F(GameLink, MissingResponseDoesNotEndABattle) {
    scenePolicy = DisconnectPolicy::returnToLobby;
    server().Send(C2G_USER_TUTORIAL_REQ{});
    advance(25);
    EXPECT_EQ(popupText(), GetString(offersReconnect));
}

// During a scene change, the player couldn't answer the question.
TEST_F(GameLink, ReconnectQuestionWaitsForASceneChange) {
    frames().ChangeSceneID(eSceneID::Frame_Raid, false, Common::eSceneEffectType::FideInOut, 1, 1);
    server().SocketDisconnect();
    for (; frames().ChangingScene(); step()) ASSERT_EQ(popupText(), "");
    advance(0.1f);
    EXPECT_EQ(popupText(), GetString(offersReconnect));
}

TEST_F(GameLink, ReconnectQuestionWaitsForAnEffect) {
    server().m_PauseReconnect = true;
    server().SendTutorial(1);
    advance(50);
    EXPECT_EQ(popupText(), "");
    EXPECT_FALSE(overlay.IsLoadingOpen());
    server().m_PauseReconnect = false;
    advance(24);
    EXPECT_EQ(popupText(), GetString(offersReconnect));
}

TEST_F(GameLink, UnreadablePurchaseResponseReloadsThePlayer) {
    SendCashShopBuy(7);
    EXPECT_EQ(receivedByServer(), "\x03\x33\0\0\2\0\0\0\x08\x07"s);
    receive(Message{PACKET::C2G_SHOP_CASH_BUY_ACK, "\x12\x7F"s});
    EXPECT_FALSE(overlay.IsLoadingOpen());
    EXPECT_EQ(receivedByServer(), packet(C2G_USER_DATA_REQ{.Type = 1, .Check = 1}));
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("C2G_SHOP_CASH_BUY_ACK")));
}

TEST_F(GameLink, NewVipLevelIsAppliedAtOnce) {
    receive(C2G_VIP_LEVELUP_ACK{.Vip_Level = 5, .Vip_Exp = 2100, .KeyData = {.key_pk = 1, .key_count = 60}});
    EXPECT_EQ(player().VipLevel, 5);
    EXPECT_EQ(player().KeyValue, 60);
}

TEST_F(GameLink, ReviewIsRewardedUnlessItIsRefused) {
    receive(C2G_REVIEW_ACK{.Cash = 5});
    EXPECT_EQ(Web::browsed(), "");  // the web page opens only if the player has asked to write a review
    Prefs::clear();
    for (const std::uint16_t result : std::initializer_list<std::uint16_t>{ERR_REVIEW_RECEIPT, 0}) {
        SendReview();
        EXPECT_EQ(receivedByServer(), packet(C2G_REVIEW_REQ{1}));
        write(Message::of(C2G_REVIEW_ACK{result, 1, 4321}));
        step();
        EXPECT_FALSE(overlay.IsLoadingOpen());
        EXPECT_EQ(player().FreeCash == 4321, !result);
        EXPECT_EQ(Prefs::get("secret_Review", 0), result ? 0 : 1000000);
    }
    EXPECT_EQ(Web::browsed(), GetString(2814));
}

TEST_F(GameLink, MissingMailReloadsTheList) {
    receive(C2G_MAILBOX_REWARDGET_ACK{.Result = ERR_MAILBOX_NONEXISTENT});
    waitForSocket();
    EXPECT_EQ(receivedByServer(), packet(C2G_MAILBOX_LOAD_REQ{1}));
}

TEST_F(GameLink, GuildTabLoadsNewMessagesAndSendsToTheGuild) {
    CContentOpenManager::GetInst().MemContentOpenList = -1;
    guild().MemGuildInfo = {.guild_pk = 1, .level = 1};
    write(Message::of(C2G_CHAT_CHANNEL_SETTING_ACK{.Channel = 1}));
    write(Message::of(C2G_USER_DATA_GUILDMESSAGE_ACK{7, {{1, 7, "Robin", "Raid at eight?"}}}));
    advance(0.5f);
    windows.OpenWindow("CGUIChatting", 2);
    advance(1);
    auto& chat = *windows.find("CGUIChatting");
    const auto row = [&](int index) {
        return Ref<Label>(chat.at(fmt::format("Body/Chatting/ScrollView/Grid/item index:{}/name", index)))->text();
    };

    ASSERT_TRUE(Touch::tap(*chat.at("Body/Tabs/GChannel")));
    step();
    EXPECT_EQ(receivedByServer(), packet(C2G_REQUEST_GUILDMESSAGE_REQ{7, 1}));
    write(Message::of(C2G_REQUEST_GUILDMESSAGE_ACK{.Result = ERR_GUILDCHAT_LASTNOCHANGE}));
    advance(0.5f);
    EXPECT_FALSE(overlay.IsLoadingOpen());
    EXPECT_EQ(popupText(), "");
    EXPECT_THAT(row(0), HasSubstr("Raid at eight?"));

    const std::string fits(39, 'a');
    CChatManager::GetInst().InputChatMessage(fits + "🔥");  // too long by one: the emoji counts as two letters
    EXPECT_EQ(receivedByServer(), packet(C2G_GUILDCHAT_MESSAGE_REQ{fits, 1}));
    write(Message::of(C2G_GUILDCHAT_MESSAGE_ACK{0, 3, 8, "Mira\r\n" + fits}));
    advance(0.5f);
    EXPECT_THAT(row(1), HasSubstr(fits));
    EXPECT_TRUE(server().MemDisconnectCheck.empty());

    windows.ClouseWindow("CGUIChatting");
    CChatManager::GetInst().DestroyInst();
    CGuildManager::GetInst().DestroyInst();
}

TEST_F(GameLink, EveryErrorHasAText) {
    std::vector<int> codes{12345, -1};
#define ERROR(name, code) codes.push_back(code);
#include "protocol/errors.inc"
    for (const int code : codes) {
        server().ErrorPopup(code);
        const auto shown = *CPopupManager::GetInst().popup();
        EXPECT_TRUE(shown.MemBody.size() > 8 && shown.MemTitle != "" && shown.MemOktext != "")
            << "the popup for error " << code << " lacks a text";
        CPopupManager::GetInst().DestroyInst();
    }
    server().ErrorPopup(12345);
    EXPECT_EQ(popupText(), GetString(1437) + "12345") << "an unknown error must be shown with its code";
}

TEST_F(GameLink, DailyResetAndNewKeysAreApplied) {
    auto user = createPlayer();
    user.data.DungeonDataList = {{.mapid = 1101001, .clearcount = 2}, {.mapid = 1102011, .clearcount = 3}};
    user.data.AchievementList = {{.achievement_pk = 7, .achievement_code = 101, .now_count = 5}};
    logIn(user);
    ASSERT_TRUE(achievements().MemNewState);
    const auto later = user.data.ServerTime + std::chrono::hours(3);
    receive(C2G_DAILY_CLEAR_INFO_ACK{.AchievementList = {{.achievement_pk = 7}}, .NextTime = later});
    EXPECT_FALSE(achievements().MemNewState);
    EXPECT_EQ(player().MemOneDayInitTime, later);
    EXPECT_EQ(player().MemClearDungoenData.size(), 2u);
    EXPECT_EQ(player().MemClearDungoenData.get(1101001).Clearcount, 2);
    EXPECT_EQ(player().MemClearDungoenData.get(1102011).Clearcount, 0);

    receive(C2G_KEY_LOAD_ACK{.KeyData = {.key_count = 99, .siege_key_count = 9}, .ServerTime = later});
    receive(C2G_KEY_LOAD_ACK{.Result = ERR_KEY_SHORTAGE});
    receive(C2G_MAILBOX_LOAD_ACK{.Result = ERR_MAILBOX_NOT_TIME});
    EXPECT_EQ(player().KeyValue, 99);
    EXPECT_GE(serverNow(), later);
    EXPECT_EQ(CMailManager::GetInst().GetMailCnt(), 3);
    EXPECT_FALSE(CPopupManager::GetInst().popup());

    receive(C2G_ANCIENTTEMPLE_OPEN_ACK{.Map_Index = 1, .CloseTime = later, .Change_DGTICKET = 1});
    EXPECT_EQ(CWeekDungeonMngr::GetInst().MemSerCloseTime.at(0), later);
    EXPECT_EQ(player().DG_Ticket, 1);
}

TEST_F(GameLink, UnknownSoldiersAndItemsAreSkipped) {
    auto user = createPlayer({"gold=77"});
    const auto soldiers = user.data.SoldierDataList.size();
    user.data.SoldierDataList.insert(user.data.SoldierDataList.begin(), {.soldier_pk = 900, .soldier_code = 424242});
    user.data.ItemDataList.insert(user.data.ItemDataList.begin(), {.item_pk = 901, .item_code = 434343});
    logIn(user);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("424242"), HasSubstr("434343")));
    EXPECT_EQ(roster().MemSoldierData.size(), soldiers);
    EXPECT_EQ(ownItems().MemAllItemDataList.size(), user.data.ItemDataList.size() - 1);
    EXPECT_EQ(player().Gold, 77);
}

TEST_F(GameLink, IncompletePlayerDataIsNotApplied) {
    server().SendUserDataReq();
    auto parts = Server::partsOf(createPlayer({"gold=77"}).data);
    parts[2].body.pop_back();
    for (auto& part : parts) write(part);
    advance(1);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("C2G_USER_DATA_ACK3")));
    EXPECT_NE(player().Gold, 77);
    EXPECT_FALSE(roster().MemSoldierData.empty());
    EXPECT_FALSE(server().isConnected());
}

TEST_F(GameLink, PlayerDataWithAnImpossibleLengthIsNotApplied) {
    server().SendUserDataReq();
    for (auto& part : Server::partsOf(createPlayer().data)) {
        auto bytes = PacketCombine(static_cast<int>(part.id), part.body);
        if (part.id == PACKET::C2G_USER_DATA_ACK3) bytes[packetHead - 1] = '\x7F';
        if (server().isConnected()) server().RecivePacket(bytes);
    }
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(HasSubstr("C2G_USER_DATA_ACK3")));
    EXPECT_FALSE(roster().MemSoldierData.empty());
    EXPECT_FALSE(server().isConnected());
}

namespace {
class LinkFuzz : public GameLink {};
}

// The game receives packets in any order and with any content while it runs.
TEST_F(LinkFuzz, SurvivesAnyPackets) {
    const auto user = createPlayer();
    auto messages = Server::partsOf(user.data);
    std::string login;
    for (auto& part : messages) login += PacketCombine(static_cast<int>(part.id), part.body) + std::string(endMarker);
    std::vector<std::string> samples(200, login);
#define MESSAGE(name, id) samples.push_back(packet(name{}));
#define ID(name, id) samples.push_back(PacketCombine(id, "\x08\x01"));
#include "protocol/packets.inc"

    fuzz(
        samples,
        [&](std::string_view bytes) {
            for (std::size_t end = 0; end != bytes.npos;
                 bytes.remove_prefix(std::min(bytes.size(), end + endMarker.size())))
                server().RecivePacket(bytes.substr(0, end = bytes.find(endMarker)));
            frame();
        },
        600);
    warnings.clear();
}
