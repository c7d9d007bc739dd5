#include "app/asset_bundle.h"
#include "data/tables.h"
#include "engine/inspection.h"
#include "features/lobby/lobby_windows.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"
#include "ui/cards.h"

using Common::eStringType;

namespace {
const SweepCase popup{"CPopup", [] { CPopupManager::GetInst().OpenPopup({.MemTitle = "Title", .MemBody = "Text"}); }};

struct Button {
    Ref<Object> object;
    bool isInList;  // may be outside the visible part of the list
};

// Collects the buttons below an object. Of a list's rows, only the first one is included.
void collectButtons(Object& below, std::vector<Button>& all, std::set<std::string>& inLists, bool isInList = false) {
    if (below.isDestroyed() || !below.visible()) return;
    if (below.click()) {
        auto kind = below.path();
        std::erase_if(kind, [](unsigned char letter) { return std::isdigit(letter); });
        if (!isInList || inLists.insert(kind).second) all.push_back({&below, isInList});
    }
    for (auto& child : below.children()) collectButtons(*child, all, inLists, isInList || below.get<ScrollView>());
}

bool isIn(const Object* tree, const Object* object) {
    while (object && object != tree) object = object->parent();
    return object;
}

std::vector<UIXLSList> allWindows() {
    const auto& table = tables().MemUIXLSList;
    std::vector<UIXLSList> rows(table.begin(), table.end());
    for (auto& one : lobbyWindows)
        rows.push_back({Common::eSceneID::Frame_Lobby, one.ClassName, one.AssetName, one.CamIndex, one.Side,
                        Common::eWinType::BackGroundWin, true});
    std::set<std::string> others;
    for (auto& one : SweepCase::all())
        if (!one.layout.empty() && others.insert(one.window).second)
            rows.push_back({Common::eSceneID::Frame_Lobby, one.window, one.layout, 2, Common::eSide::Center,
                            Common::eWinType::Popup, true});
    return rows;
}

constexpr int testCount = 4;  // for each language; the windows are divided among them

class Sweep : public Lobby, public testing::WithParamInterface<std::tuple<std::string, int>> {
protected:
    const std::string language = std::get<0>(GetParam());
    const char* const chosenWindow = std::getenv("WINDOW");  // null: tests all windows, without screenshots

    ~Sweep() override { Inspection::stop(); }

    // Opens the window anew for each of its buttons, and taps it.
    void sweep(const UIXLSList& row, const std::function<Value()>& prepare, const std::string& shot) {
        const std::string name(row.ClassName);
        for (std::size_t tapped = 0, count = 1; tapped < count; ++tapped) {
            leave();
            World::step(0);
            std::vector<std::pair<const Holder*, std::string>> paths;
            detail::recordedPaths = &paths;
            enter();
            windows.Create(name, std::string(row.AssetName), row.CamPos, row.GridSide, row.WinType, row.bUpdate);
            detail::recordedPaths = nullptr;

            windows.OpenWindow(name, prepare());
            runFrame();
            const auto* window = windows.find(name);
            ASSERT_TRUE(window && window->MemWin) << "the window must open";
            for (auto& [holder, path] : paths)
                if (auto* top = path.find("{}") == path.npos ? holder->top() : nullptr;
                    isIn(window->MemWin.get(), top) && !top->child(path))
                    ADD_FAILURE() << "the layout " << row.AssetName << " has no " << path;
            if (auto* back = window->MemWin->child("TopBar/Btn_Close"); back && !back->click())
                ADD_FAILURE() << "the back button in the top bar has no handler";
            for (int i = 0; i < 12; ++i) World::step(0.1f);  // until its animations have ended
            runFrame();
            if (tapped == 0) draw(shot);

            std::vector<Button> all;
            std::set<std::string> inLists;
            if (window->MemWin) collectButtons(*window->MemWin, all, inLists);
            count = all.size();
            EXPECT_TRUE(tapped >= count || Touch::tap(*all[tapped].object) || all[tapped].isInList)
                << all[tapped].object->path() << " is covered";
            runFrame();
            runFrame();  // two frames: for the tap, and for what it opens
            windows.ALLCloseWindow();
            runFrame();
            EXPECT_FALSE(windows.isOpen(name) && row.WinType < Common::eWinType::ClonPopup) << "the window must close";
            frames().DestroyInst();
            CPopupManager::GetInst().DestroyInst();
        }
    }

private:
    // Runs a frame, and reports everything on the screen that looks wrong.
    void runFrame() {
        windows.INGUIWinMgrUpdate();
        World::step(1 / 30.f);
        Inspection::checkTree(World::root());
    }
    void draw(const std::string& shot) {
        Screen::draw();
        if (!chosenWindow) return;
        std::filesystem::create_directories(BUILD "/shots");
        Screen::saveScreenshot(fmt::format(BUILD "/shots/{}_{}.png", shot, language));
    }
};
}

// Every window opens, looks right, has all children that its class uses, reacts to a tap on each of its buttons, and
// closes. "WINDOW=CGUIHelp ./test -R Sweep" tests one window and saves screenshots of it in build/dev/shots;
// "WINDOW=all" does so for all windows.
TEST_P(Sweep, Windows) {
    CContentOpenManager::GetInst().MemContentOpenList = -1;  // everything is unlocked
    Inspection::start();
    for (int i = 0; auto& row : allWindows()) {
        const std::string name(row.ClassName);
        auto& texts = CStringManager::GetInst();  // the previous window may have changed the language
        const auto own = language == "ja" ? eStringType::ja : eStringType::en;
        if (texts.GetLanguageSet() != own) texts.SelectLanguage(own);
        if (i++ % testCount != std::get<1>(GetParam())) continue;
        if (chosenWindow && chosenWindow != name && chosenWindow != std::string("all")) continue;
        SCOPED_TRACE(name);
        int variants = 0;
        for (auto& one : SweepCase::all())
            if (one.window == name) sweep(row, one.prepare, fmt::format("{}_{}", name, ++variants));
        if (!variants)
            sweep(
                row, [] { return Value(); }, name);
        EXPECT_EQ(fmt::format("{}", fmt::join(std::exchange(warnings, {}), "\n")), "");
    }
}
INSTANTIATE_TEST_SUITE_P(Every, Sweep,
                         testing::Combine(testing::Values<std::string>("ja", "en"), testing::Range(0, testCount)));

TEST_F(Scene, EverySweptNameIsAWindow) {
    const auto rows = allWindows();
    for (auto& one : SweepCase::all())
        EXPECT_TRUE(std::ranges::count(rows, one.window, &UIXLSList::ClassName))
            << "no window is called " << one.window;
}

TEST_F(Scene, VisibleFaultsAreReportedOnce) {
    CStringManager::GetInst().SelectLanguage(eStringType::en);
    auto& thing = World::create("Thing");
    thing.size(100, 20);
    auto& label = thing.add<Label>();
    Inspection::start();
    for (auto* text : {"It shrinks", "Far too many words for it", "Unbreakablelongword"}) {
        label.text(text);
        Inspection::checkTree(thing);
        Inspection::checkTree(thing);
    }
    label.showText(100000);
    GetString(5600);
    thing.add<Picture>().cell(987654);
    Inspection::checkTree(thing);
    Inspection::stop();
    const std::vector<std::string> expected{"\"Far too many words for it\" does not fit the 100x20 of " + thing.path(),
                                            "\"Unbreakablelongword\" does not fit the 100x20 of " + thing.path(),
                                            "there is no text 100000", "there is no text 5600",
                                            "there is no art for 987654, on " + thing.path()};
    EXPECT_EQ(std::exchange(warnings, {}), expected);
}

TEST_F(Scene, EveryNameFitsOnASoldiersCard) {
    const auto* list = CLoadAssetBundle::GetInstance().LoadUI("sampler")->child("Body/Page_1/List");
    SoldierCard card(&list->rowTemplate()->copy(*windows.anchor(0)));
    Inspection::start();
    for (auto language : {eStringType::en, eStringType::ja}) {
        CStringManager::GetInst().SelectLanguage(language);
        for (auto& soldier : tables().MemMerCenaryBaseData) {
            card.set(soldier);
            Inspection::checkTree(card.object());
        }
    }
    Inspection::stop();
}

// Every layout in every bundle can be read completely, including its components, and can be drawn.
TEST_F(Scene, EveryLayoutCanBeDrawn) {
    int count = 0;
    for (auto& file : std::filesystem::recursive_directory_iterator(Assets::contentFolder())) {
        if (file.path().extension() != ".assetbundle") continue;
        const auto bundle = Bundle::open(*Assets::read(file.path().lexically_relative(Assets::contentFolder())));
        for (std::filesystem::path name : bundle->names()) {
            if (name.extension() != ".layout") continue;
            const auto* layout = bundle->get<Object>(name.replace_extension().string());
            ++count;
            if (name.parent_path() == "scenes") continue;  // the walks cover these
            auto& copy = layout->copy(*windows.anchor(0));
            frame();
            copy.destroy();
        }
    }
    EXPECT_GT(count, 12);
}
