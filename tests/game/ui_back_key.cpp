#include "battle/engine/battle_manager.h"
#include "engine/touch.h"
#include "features/quest/quest_manager.h"
#include "net/server_manager.h"
#include "tests/game/in_scene.h"
#include "tutorial/sheet.h"
#include "ui/exit_manager.h"

using enum Common::eSceneID;
using Purpose = CPopupData::Purpose;

namespace {
class BackKey : public InScene {
protected:
    ~BackKey() override { clearManagers(); }
    static void clearManagers() {
        CExitManager::GetInst().DestroyInst();
        CSceneLoadingManager::GetInst().CloseRunLoading();
        lessons().stop();
        battle().firstBattle = false;
        server().DestroyInst();
    }

    std::function<void()> message(Purpose purpose) {
        return [=, this] {
            CPopupManager::GetInst().OpenPopup({.purpose = purpose,
                                                .MemOkdelegate = [] { server().Logout(); },
                                                .MemCancledelegate = [] { World::quit(); }});
            windows.INGUIWinMgrUpdate();
        };
    }

    // Presses the back key and returns what it has done. "-" and a name: it has closed this window. "asks": it has
    // opened the question whether to quit.
    std::string press() {
        const auto before = windows.MemOpenList;
        server().MemLoginState = Common::eLoginState::Connect;
        Keys::press(Keys::Key::back);
        CExitManager::GetInst().UpDate();
        Keys::step();
        std::vector<std::string> all;
        for (auto& name : before)
            if (std::ranges::count(windows.MemOpenList, name) == 0) all.push_back("-" + name);
        const auto* popup = CPopupManager::GetInst().popup();
        if (windows.waiting("CPopup") && popup->purpose == Purpose::quit) all.push_back("asks");
        if (windows.waiting("CGUIBattleStopWin")) all.push_back("pauses");
        if (World::quitting()) all.push_back("quits");
        if (server().MemLoginState == Common::eLoginState::Unwanted) return "logs out";
        if (frames().ChangingScene()) all.push_back("leaves");
        return fmt::format("{}", fmt::join(all, " "));
    }
};

TEST_F(BackKey, ActsOnWhatIsOnTopInEachScene) {
    const std::vector<Common::eSceneID> scenes[] = {{Frame_Path, Frame_Title},
                                                    {Frame_Intro, Frame_Lobby},
                                                    {Frame_Town_0},
                                                    {Frame_Battle, Frame_Warfare, Frame_Arena, Frame_Raid},
                                                    {Frame_GuildBattle, Frame_BurningCrusade}};
    const auto window = [&] { open("Stacked"); };
    const auto popup = [&] { open("Floating"); };
    const auto nickname = [&] { windows.MemOpenList.push_back("CNGUICreateNick"); };
    const auto waiting = [] {
        World::find("FadeInOut")->show();
        CSceneLoadingManager::GetInst().OpenServerLoding();
    };
    const auto loading = [] { INGUIWinMgr::OpenSmallLoading(); };
    const auto effect = [] { CExitManager::GetInst().SetCloseFlag(true); };
    const auto lesson = [] { lessons().play("tutorial_guide2"); };
    const auto firstBattle = [] { battle().firstBattle = true; };
    const auto notice = message(Purpose::notice), reconnect = message(Purpose::reconnect),
               logout = message(Purpose::logout), question = message(Purpose::quit), end = message(Purpose::end);

    // clang-format off
    const struct {
        const char* name;
        std::vector<std::function<void()>> onTop;
        std::array<std::string, 5> does;
    } cases[] = {
        //                                               title       lobby        town         battle       others
        {"nothing",                {},                  {"asks",     "asks",      "leaves",    "pauses",    ""}},
        {"a window",               {window},            {"asks",     "-Stacked",  "-Stacked",  "-Stacked",  ""}},
        {"a popup",                {window, popup},     {"asks",     "-Floating", "-Floating", "-Floating", ""}},
        {"a notice",               {window, notice},    {"asks",     "-CPopup",   "-CPopup",   "-CPopup",   ""}},
        {"a popup over a notice",  {notice, popup},     {"asks",     "-CPopup",   "-CPopup",   "-Floating", ""}},
        {"the nickname window",    {window, nickname},  {"asks",     "",          "",          "",          ""}},
        {"the offer to reconnect", {window, reconnect}, {"",         "-CPopup",   "quits",     "-CPopup",   ""}},
        {"the question to quit",   {question},          {"-CPopup",  "-CPopup",   "-CPopup",   "-CPopup",   "-CPopup"}},
        {"a final message",        {window, end},       {}},
        {"a logout message",       {lesson, logout},    {"logs out", "logs out",  "logs out",  "logs out",  "logs out"}},
        {"the wait overlay",       {window, waiting},   {"asks",     "-Stacked",  "-Stacked",  "-Stacked",  ""}},
        {"only the wait overlay",  {waiting},           {"asks",     "asks",      "",          "pauses",    ""}},
        {"the loading sign",       {window, loading},   {}},
        {"an effect",              {window, effect},    {}},
        {"a lesson",               {notice, lesson},    {}},
        {"the first battle",       {firstBattle},       {}},
    };
    // clang-format on
    for (auto& [name, onTop, does] : cases)
        for (std::size_t column = 0; column < does.size(); ++column)
            for (auto scene : scenes[column]) {
                clearManagers();
                goTo(scene);
                for (auto& put : onTop) put();
                EXPECT_EQ(press(), does[column]) << "wrong effect of the back key with " << name << " in "
                                                 << Common::sceneNames[static_cast<int>(scene)];
            }
}

TEST_F(BackKey, LeavesTheTownEachTime) {
    goTo(Frame_Town_0);
    EXPECT_EQ(press(), "leaves");
    goTo(Frame_Town_0);
    EXPECT_EQ(press(), "leaves");
}

TEST_F(BackKey, ClosesTheRewardOfAQuest) {
    goTo(Frame_Lobby);
    quests().m_QuestRewardPopupOpen = true;
    press();
    EXPECT_FALSE(quests().m_QuestRewardPopupOpen);
}
}
