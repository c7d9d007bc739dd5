#include "battle/engine/battle_manager.h"
#include "cheat/cheat_manager.h"
#include "cheat/cheat_win.h"
#include "engine/layout.h"
#include "tests/game/lobby.h"

namespace {
struct CheatWindow : Lobby {
    CheatWindow() {
        createConnection();
        enterLobby();
        windows.OpenWindow("CGUICheatManager");
        advance(0.3f);
    }
    ~CheatWindow() override { server().DestroyInst(); }

    void type(const std::string& path, const std::string& text) {
        Ref<TextInput>(at("CGUICheatManager", path))->value(text);
    }
    void press(const std::string& path) { tap("CGUICheatManager", path); }
    template <class Request>
    static std::size_t sentRequests() {
        const auto found = server().MemDisconnectCheck.find(packetOf<Request>);
        return found == server().MemDisconnectCheck.end() ? 0 : found->second.packets.size();
    }
};

Object& makeObject(const std::string& layout) {
    const auto read = Layout::read("test", layout);
    EXPECT_TRUE(read.faults.empty() && read.unknown.empty());
    return read.object->copy(World::root());
}
}

TEST_F(CheatWindow, InvalidCountsSendNothingAndHugeOnesAreLimited) {
    const std::string soldier = "CheatGroup1/SoldierInfo/";
    type(soldier + "0Label/Input", "1014");
    for (auto* count : {"x", "1.5", "99999999999", "0", "-3"}) {
        type(soldier + "3Label/Input", count);
        press(soldier + "4Button");
        EXPECT_EQ(sentRequests<C2G_CHEAT_SOLDIER_REQ>(), 0u) << "after the count " << count;
        type(soldier + "0Label/Input", "1014");
    }
    type(soldier + "3Label/Input", "999999999");
    press(soldier + "4Button");
    EXPECT_EQ(sentRequests<C2G_CHEAT_SOLDIER_REQ>(), std::size_t{CCheatManager::maxRequests});
}

TEST_F(CheatWindow, AllButtonsExceptTwoClearTheInputs) {
    const std::string code = "CheatGroup1/SoldierInfo/0Label/Input";
    for (const auto& [button, left] : {std::pair("SkipButton", "1014"),
                                       {"InviModeButton", "1014"},
                                       {"UserInfo/NameButton", ""},
                                       {"SiegeKeyButton", ""}}) {
        type(code, "1014");
        press(std::string("CheatGroup1/") + button);
        EXPECT_EQ(Ref<TextInput>(at("CGUICheatManager", code))->value(), left) << "after a tap on " << button;
    }
    battle().MemInvincible = false;
}

TEST_F(CheatWindow, ItemsGetTheBestOptionsByDefault) {
    CCheatManager::SendItem(10014, 3, 1, {{{5, 0}}});
    const auto request = pendingRequest<C2G_CHEAT_ITEM_REQ>().value();
    const auto best = tables().GetItemOptionDictionary(tables().GetItemData(10014)->StatValue1).back();
    EXPECT_EQ(std::pair(request.ItemMainOption, request.ItemMainValue),
              std::pair(static_cast<int>(best->Option), best->MaxValue));
    CCheatManager::SendItem(50001, 0, 1, {});
    CCheatManager::SendSkill(10014, 1);
    EXPECT_EQ(sentRequests<C2G_CHEAT_ITEM_REQ>(), 1u)
        << "SendItem() and SendSkill() must ignore items of the wrong kind";
}

TEST_F(CheatWindow, BattleSpeedMustBeFiniteAndPositive) {
    const float before = battle().MAX_SPEED;
    press("Tabs/BtnTap2");
    for (const auto& [text, speed] :
         {std::pair("inf", before), {"nan", before}, {"0", before}, {"-1", before}, {"3.5", 3.5f}}) {
        type("CheatGroup2/BattleSpeed/Info/Input", text);
        press("CheatGroup2/BattleSpeed/Info/Button");
        EXPECT_EQ(battle().MAX_SPEED, speed) << text;
    }
    battle().MAX_SPEED = before;
}

TEST_F(Scene, ErrorsAreShownAndWrittenToTheLogOnce) {
    auto& errorView = makeObject("Errors +CUI_Error\n  Text label 1200x600\n");
    frame();
    Log::warning("a warning");
    frame();
    EXPECT_EQ(errorView.find<Label>()->text(), "");
    Log::error("first");
    Log::error("second");
    for (int i = 0; i < 5; ++i) frame();
    const auto text = errorView.find<Label>()->text();
    EXPECT_THAT(text, testing::EndsWith(" - Warnings:1 Errors:2\na warning \nException:2\n"));
    EXPECT_EQ(std::exchange(warnings, {}).size(), 3u) << "the messages must still reach the log's other listeners";
    std::string written;
    for (auto& file : std::filesystem::directory_iterator(Assets::saveFolder() / "LOG"))
        written += (std::stringstream() << std::ifstream(file.path()).rdbuf()).str();
    EXPECT_EQ(written.find("Errors:2"), written.rfind("Errors:2"));
    errorView.destroy();
}

TEST_F(Scene, ExperimentalComponentsWork) {
    makeObject("List list 300x300 down cell 280x50 +CTestScrollView=7\n  Grid\n  Bar row 280x46\n");
    makeObject("A 10x10 -300,0\n");
    makeObject("B 10x10 300,0\n");
    auto& bird = makeObject("Bird 10x10 -300,0 +ctest12=A,B\n");
    auto& wheel = makeObject("Wheel 10x10 +test2222=12\n");
    makeObject("Nothing +TEST\n");
    makeObject("Drawn picture 10x10 board +test7\n");
    for (int i = 0; i < 1000; ++i) World::step(1 / 30.f);
    EXPECT_TRUE(std::isfinite(bird.worldPlace().x) && std::isfinite(bird.worldPlace().y));
    const auto rest = wheel.turn();
    World::step(1);
    EXPECT_EQ(wheel.turn(), rest);

    auto& oldPanel = makeObject(
        "Panel hidden\n  Input1 input 100x40\n  Input2 input 100x40\n  TestButton\n"
        "    0..5 button 100x40 board\n      Label label 90x30\n");
    oldPanel.moveTo(*windows.anchor(0));
    CCheatWin panel;
    panel.Init(*oldPanel.child("Panel"));
    panel.Open();
    EXPECT_EQ(Ref<Label>(panel.at("TestButton/3/Label"))->text(), "골드메일추가");
    EXPECT_TRUE(Touch::tap(*panel.at("TestButton/5")));
    World::step(0.1f);
    EXPECT_EQ(Ref<TextInput>(panel.at("Input1"))->value(), "");
    panel.Close();
}
