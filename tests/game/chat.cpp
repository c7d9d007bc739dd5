#include "engine/typing.h"
#include "features/social/chat_manager.h"
#include "features/social/soldier_board_window.h"
#include "player/content_open_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
SSoldierVisitorBook post(const char* writer, int day, int likes, int reports = 0) {
    std::string text;
    for (int i = 0; i < 100; ++i) text += "長";
    return {1, writer, text, DateTime(2024, 3, day), likes, reports};
}

void fillChat(int mode) {
    chat().AllClearChat();
    chat().SetChannel({.Channel = 12});
    chat().MemChatMode = mode;
    for (int kind = CChatData::tip; kind <= CChatData::sampleGain; ++kind) chat().AddChat(kind, "", "");
    chat().AddChat(CChatData::said, std::string(10'000, 'W'), "Robin");
    chat().AddChat(CChatData::gain, "Robin\r\nITEM_GET_DUNGEON\r\n1101001\r\n20036", "");
    chat().AddGuildChat("Raid at eight?", "Robin");
    chat().AddGuildChat("I'll be there.", player().Nick);
}

const SweepCase channel{"CGUIChatting", [] { fillChat(CChatManager::normal); }};
const SweepCase guild{"CGUIChatting", [] { fillChat(CChatManager::guild); }};
const SweepCase news{"CGUIChatting", [] { fillChat(CChatManager::notices); }};
const SweepCase writer{"CChatNamePopup", [] { return Value(CChatData{CChatData::said, "Robin"}); }};
const SweepCase posts{"CGUICharacter_board_ui", [] {
                          CGUICharacter_board_ui::find()->SetCode(1016);
                          board().SetData({0, 1, {post("Robin", 3, 12345)}, {}, {}, 3.5f});
                      }};

struct Chat : Lobby {
    static constexpr auto window = "CGUIChatting";

    Chat() {
        CContentOpenManager::GetInst().MemContentOpenList = -1;
        windows.OpenWindow(window, 1);  // 1: starts the chat without showing it
        frame();
        chat().AllClearChat();
        chat().MemChatMode = CChatManager::normal;
    }
    ~Chat() override {
        windows.ClouseWindow(window);
        chat().DestroyInst();
    }

    void open() {
        chat().SetChannel({.Channel = 1});
        windows.OpenWindow(window, 2);
        frame();
    }
    std::string row(int index) {
        const auto name = at(window, fmt::format("Body/Chatting/ScrollView/Grid/item index:{}/name", index));
        return name && name->visible() ? Ref<Label>(name)->text() : "";
    }
};
}

TEST_F(Chat, WaitsForItsChannelAndKeeps99Rows) {
    for (int i = 1; i <= 120; ++i) chat().ReceivePacket({0, 1, fmt::format("Robin\r\n{}", i)});
    windows.OpenWindow(window, 2);
    frame();
    EXPECT_FALSE(isVisible(window, "Body"));
    chat().SetChannel({.Channel = 1});
    frame();
    EXPECT_TRUE(row(97).ends_with(": 120"));
    EXPECT_NE(row(98), "");
    EXPECT_EQ(row(99), "");
}

TEST_F(Chat, DropsInvalidMessages) {
    open();
    for (auto* gain : {"R\r\nSOLDIER_GET_GIFT\r\n0\r\n1016", "R\r\nSOLDIER_GET_SUMMON\r\n0\r\n99", "R",
                       "R\r\nITEM_GET_SUMMON\r\n0\r\n1016", "R\r\nSOLDIER_GET_DUNGEON\r\nx\r\n1016"})
        chat().ReceivePacket({0, 2, gain});
    chat().ReceivePacket({0, 1, "no name"});
    chat().ReceivePacket({0, 10, "R\r\nhello"});  // no message has type 10
    EXPECT_EQ(row(1), "");
    advance(0.5f);
    tap(window, "Body/Tabs/NoticeChannel");
    EXPECT_TRUE(isVisible(window, "Body/Chatting/Empty"));
}

TEST_F(Chat, DisplayShowsNewLinesOnlyWhileNoWindowIsOpen) {
    enterLobby();
    chat().MemDisplaySetting = true;
    const Ref<Object> display = World::find("UI Root/Camera_3/Anchor-TopRight/DisplayWin");
    advance(0.5f);
    while (!windows.opened(Common::eWinType::Popup).empty()) {
        windows.CloseWindow();
        advance();
    }
    chat().CloseDisplay();
    chat().AddChat(CChatData::channel, "7", "");
    advance();
    EXPECT_FALSE(display->shown()) << "the display must not show a change of channel";

    windows.OpenWindow("CGUIGameSettingWin");
    advance();
    chat().ReceivePacket({0, 1, "Robin\r\nhello"});
    advance();
    EXPECT_FALSE(display->shown());
    windows.ClouseWindow("CGUIGameSettingWin");
    advance();
    EXPECT_TRUE(display->shown());

    // Some codes belong to both a soldier and an item. The keyword in the message says which of them was gained.
    std::uint32_t swordAndSoldier = 0;
    for (auto& soldier : tables().MemMerCenaryBaseData)
        if (const auto* item = tables().GetBaseItem(soldier.MemCode); item && !item->IsSkillBook())
            swordAndSoldier = soldier.MemCode;
    ASSERT_TRUE(swordAndSoldier);
    chat().ReceivePacket({0, 2, fmt::format("Robin\r\nITEM_GET_SUMMON\r\n0\r\n{}", swordAndSoldier)});
    advance();
    ASSERT_TRUE(Touch::tap(*display->child("Get")));
    advance();
    EXPECT_TRUE(windows.isOpen("CGUICollectionItemPopup"));
}

TEST_F(Chat, GuildMessagesReachTheirTabAndTheTown) {
    chat().SetGuildChatUserLoad({2, {{1, 1, "A", "one"}, {1, 2, "B", "two"}}});
    chat().MemChatMode = CChatManager::guild;
    open();
    chat().ReceivePacket_GuildChat({0, 3, 3, "C\r\nthree"});
    chat().SetGuildChat({0, 4, {{1, 3, "C", "three"}, {1, 4, "D", "four"}}});
    EXPECT_EQ(row(3), "[c5f0a8]D [e1decf]: four");
    EXPECT_EQ(chat().MemGuildChatIndex, 4);
    for (int channel : {7, 8}) chat().SetChannel({.Channel = channel});  // the guild's messages stay
    EXPECT_EQ(chat().GetTownText(), (std::vector<std::string>{"[8ae84c]B[e1decf] : two", "[8ae84c]C[e1decf] : three",
                                                              "[8ae84c]D[e1decf] : four"}));

    const Ref<TextInput> input = at(window, "Body/Inputbtn");
    input->focus();
    input->type("Who has taken my ");
    chat().GuildChatDataClear();
    EXPECT_EQ(input->value(), "")
        << "text that was typed for the guild must be cleared, or it reaches the open channel";
    EXPECT_EQ(TextInput::focused(), nullptr);
    frame();
    EXPECT_EQ(text("CPopup", "PopupBg/Type_0/Boby_text"), GetString(2101));
    EXPECT_EQ(row(0), "");
    chat().SetGuildChat({0, 2, {{2, 2, "E", "welcome"}}});
    EXPECT_EQ(chat().GetTownText().size(), 1) << "a new guild's messages must be shown even if their numbers are lower";
}

TEST_F(Chat, ComposedTextIsShownButNotYetEntered) {
    open();
    const Ref<TextInput> input = at(window, "Body/Inputbtn");
    input->focus();
    input->type("今日は");
    Typing::compose("あめ");
    frame();
    EXPECT_TRUE(Typing::composing());
    EXPECT_NE(text(window, "Body/Inputbtn").find("あめ"), std::string::npos);
    EXPECT_EQ(input->value(), "今日は");
    input->type("雨");
    EXPECT_FALSE(Typing::composing());
    EXPECT_EQ(input->value(), "今日は雨");
}

TEST_F(Lobby, SoldierBoardListsEachPostOnceInEachOrder) {
    const auto mine = post("M", 1, 7), best = post("B", 2, 9, 50);
    board().SetInsertMyComment({0, {post("N", 4, 0), post("L", 3, 7, 49), best, mine}, mine, {best, mine}});
    for (auto [order, writers] : {std::pair(CSoldierBoardManager::Nomination, "BLMN"),
                                  {CSoldierBoardManager::Newset, "NLBM"},
                                  {CSoldierBoardManager::My, "MNLB"}}) {
        board().sort(order);
        std::string listed;
        for (auto& one : board().GetBoardData()) listed += one.MemNick;
        EXPECT_EQ(listed, writers);
    }
    EXPECT_TRUE(board().CheckMyData());
    EXPECT_TRUE(board().CheckReportCnt("B"));
    EXPECT_FALSE(board().CheckReportCnt("L"));
}
