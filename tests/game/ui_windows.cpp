#include "tests/game/scene.h"

namespace {
using Common::eWinType;

struct Plain : INGUIWin {};
const WindowClass<Plain> one{"A"}, two{"B"}, three{"P"}, four{"Q"}, five{"S"}, six{"G"}, seven{"Bad"},
    eight{"Elsewhere"};

struct SelfClosing : INGUIWin {
    void Open() override { INGUIWinMgr::GetInst().ClouseWindow(MemClassName); }
};
const WindowClass<SelfClosing> selfClosing{"SelfClosing"};

// Opens another window, then removes itself while its own code is still running.
struct SelfDestroying : INGUIWin {
    bool removed = false;
    void Open() override {
        INGUIWinMgr::GetInst().OpenWindow("P");
        INGUIWinMgr::GetInst().SingletonWindowClear(MemClassName);
        removed = true;  // this object must still exist
    }
};
const WindowClass<SelfDestroying> selfDestroying{"SelfDestroying"};

struct Counting : INGUIWin {
    int updates = 0;
    void Update() override { ++updates; }
};
const WindowClass<Counting> counting{"Counting"};

// A scene with the windows A and B, the popups P and Q, a singleton S, which outlives the scene, and a window G in the
// background.
class Windows : public Scene {
protected:
    Windows() { createWindows(); }

    void changeScene() {
        leave();
        enter();
        createWindows();
    }
    void createWindows() {
        for (auto& [name, kind] :
             std::vector<std::pair<const char*, eWinType>>{{"A", eWinType::Window},
                                                           {"B", eWinType::Window},
                                                           {"SelfClosing", eWinType::Window},
                                                           {"P", eWinType::Popup},
                                                           {"Q", eWinType::Popup},
                                                           {"S", eWinType::SingletonWin},
                                                           {"SelfDestroying", eWinType::SingletonWin},
                                                           {"G", eWinType::BackGroundWin}})
            windows.Create(name, "cguipopup", 1, Common::eSide::Center, kind, false);
        windows.Create("Bad", "no_such_layout", 1, Common::eSide::Center, eWinType::Window, false);
    }

    std::string visibleWindows() {
        std::vector<std::string> all;
        for (auto* name : {"A", "B", "SelfClosing", "P", "Q", "S", "G", "Bad"})
            if (auto* window = windows.find(name); window && window->MemWin && window->MemWin->shown())
                all.push_back(name);
        return fmt::format("{}", fmt::join(all, " "));
    }
};

// The steps: +A opens the window A, -A closes it, "back" is the back key, "popups", "windows" and "all" close all of
// these, and "scene" changes the scene.
TEST_F(Windows, OpenCoverEachOtherAndClose) {
    struct {
        const char *steps, *open, *visible;
    } cases[] = {
        {"+A +B", "A B", "B"},           {"+A +B -A", "A B", "B"},  // only the top window closes
        {"+A +B -B", "A", "A"},          {"+A +B +A", "B A", "A"},  // a covered window comes to the top
        {"+A +B +A -A", "B", "B"},       {"+A +A -A", "", ""},
        {"+A +P +Q -P", "A Q", "A Q"},   {"+A +P back back back", "", ""},
        {"+A +B +P popups", "A B", "B"}, {"+A +B +P windows", "P", "P"},
        {"+A +B +P +S all", "S", "S"},   {"+G -G +A", "A", "A G"},  // windows of the scene itself stay
        {"+A +SelfClosing", "A", "A"},   {"+S scene", "", "S"},     // survives, but the back key ignores it
        {"+S scene +S back", "", ""},    {"+A +P scene +P", "P", "P"},
        {"+Elsewhere +A", "A", "A"},
    };
    for (auto& [steps, open, visible] : cases) {
        std::istringstream words(steps);
        for (std::string word; words >> word;) {
            if (word[0] == '+')
                windows.OpenWindow(word.substr(1));
            else if (word[0] == '-')
                windows.ClouseWindow(word.substr(1));
            else if (word == "back")
                windows.CloseWindow();
            else if (word == "scene")
                changeScene();
            else if (word == "all")
                windows.ALLCloseWindow();
            else
                windows.ClouseWindow(word == "popups" ? "PopupAllClose" : "WindowAllClose");
            windows.INGUIWinMgrUpdate();
        }
        EXPECT_EQ(fmt::format("{}", fmt::join(windows.MemOpenList, " ")), open) << "wrong open windows after " << steps;
        EXPECT_EQ(visibleWindows(), visible) << "wrong visible windows after " << steps;
        windows.ClouseWindow("S");
        changeScene();
    }
}

TEST_F(Windows, WindowMayDestroyItself) {
    windows.OpenWindow("SelfDestroying");
    windows.INGUIWinMgrUpdate();
    EXPECT_FALSE(windows.find("SelfDestroying"));
    EXPECT_TRUE(windows.isOpen("P"));
}

TEST_F(Windows, TopWindowIsUpdatedBeforeItIsSeen) {
    windows.Create("Counting", "cguipopup", 1, Common::eSide::Center, eWinType::Window, true);
    windows.OpenWindow("Counting");
    windows.openRequested();
    const auto& window = *windows.find<Counting>("Counting");
    EXPECT_EQ(window.updates, 1);
    windows.OpenWindow("A");
    windows.openRequested();
    windows.CloseWindow();
    EXPECT_EQ(window.updates, 2);
}

TEST_F(Windows, WindowWithoutALayoutDoesNotDelayOthers) {
    windows.OpenWindow("Bad");
    windows.OpenWindow("Unknown");
    windows.OpenWindow("A");
    windows.INGUIWinMgrUpdate();
    EXPECT_EQ(visibleWindows(), "A");
    ASSERT_EQ(warnings.size(), 2u);
    EXPECT_NE(warnings[0].find("no_such_layout"), warnings[0].npos);
    EXPECT_NE(warnings[1].find("Unknown"), warnings[1].npos);
    warnings.clear();
}

TEST_F(Windows, TheInventoryIsThreeWindows) {
    windows.OpenWindow("CGUIInventoryWin");
    windows.OpenWindow("CGUIInventoryWin", 7);
    for (auto* part : {"CGUIInventoryWin", "CGUIInvenCharScrollUI", "CGUIInvenEquipUI"})
        EXPECT_TRUE(windows.waiting(part)) << part << " must open, too";
    windows.INGUIWinMgrUpdate();
    EXPECT_FALSE(windows.waiting());
}

// Each letter opens a popup with a purpose: n notice, e error, r reconnect, l logout, q quit, v end. A capital letter
// means that the popup is refused. x closes the popup, s changes the scene, a dot runs a frame. `open` is the index of
// the step whose popup is open at the end.
TEST_F(Windows, ImportantPopupsAreNotLost) {
    struct {
        const char *steps, *open;
    } cases[] = {
        {"n.", "0"},       {"nN.", "0"},  // of two notices in one frame, the first is shown
        {"n.n.", "2"},                    // a notice that has been seen is replaced
        {"n.e.", "0"},                    // an error waits until the notice closes
        {"n.e.e.x.", "4"},                // of several errors, the newest is shown
        {"ne.x.", "1"},    {"nr.", "1"},  // an error or an important popup replaces a notice that is still to open
        {"r.N.", "0"},     {"r.L.Q.", "0"},
        {"l.e.x.", "2"},   {"e.q.x.", "0"},  // the player doesn't quit, and sees the error again
        {"n.s.", ""},                        // a notice closes with its scene,
        {"ns.", "0"},                        // unless it hasn't been seen yet
        {"r.s.", "0"},                       // an important popup opens again
        {"n.e.s.", "2"},   {"n.x.x.", ""},
        {"v.R.", "0"},     {"v.v.", "2"},  // a second final message replaces the first
    };
    for (auto& [steps, expected] : cases) {
        auto& popups = CPopupManager::GetInst();
        for (int i = 0; steps[i]; ++i) {
            const std::string letters = "nerlqv";
            const char step = steps[i];
            if (step == '.')
                windows.INGUIWinMgrUpdate();
            else if (step == 'x')
                popups.ClosePopup();
            else if (step == 's')
                changeScene();
            else
                EXPECT_EQ(popups.OpenPopup({.purpose = CPopupData::Purpose(letters.find(char(std::tolower(step)))),
                                            .MemTitle = std::to_string(i)}),
                          bool(std::islower(step)))
                    << "wrong answer whether the popup opens, in step " << i << " of " << steps;
        }
        auto* popup = windows.find("CPopup");
        const auto title = popup->at("PopupBg/Title/Title_text");
        EXPECT_EQ(popup->MemOpen ? Ref<Label>(title)->text() : "", expected) << "wrong popup after " << steps;
        popups.DestroyInst();
        changeScene();
    }
}
}
