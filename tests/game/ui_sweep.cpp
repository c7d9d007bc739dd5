#include "app/frame_manager.h"
#include "data/tables.h"
#include "engine/touch.h"
#include "features/lobby/lobby_windows.h"
#include "player/content_open_manager.h"
#include "tests/game/scene.h"

namespace {
void buttons(Object& below, std::vector<Ref<Object>>& all) {
    if (below.gone() || !below.visible()) return;
    if (below.click()) all.push_back(&below);
    for (auto& child : below.children()) buttons(*child, all);
}

bool isIn(const Object* tree, const Object* object) {
    while (object && object != tree) object = object->parent();
    return object;
}
}

// Every window of the window table and of the lobby opens, is drawn, has all children that its class knows, takes a tap
// on each of its buttons, and closes.
TEST_F(Scene, EveryWindow) {
    CContentOpenManager::GetInst().MemContentOpenList = -1;  // all of it
    CStringManager::GetInst().Init(Common::eStringType::ja);
    const auto& table = COtherXMLParser::GetInst().MemUIXLSList;
    std::vector<UIXLSList> rows(table.begin(), table.end());
    for (auto& one : lobbyWindows)
        rows.push_back({Common::eSceneID::Frame_Lobby, one.ClassName, one.AssetName, one.CamIndex, one.Side,
                        Common::eWinType::BackGroundWin, true});
    for (auto& row : rows) {
        const std::string name(row.ClassName);
        SCOPED_TRACE(name);
        for (std::size_t tapped = 0, count = 1; tapped < count; ++tapped) {
            leave();
            World::step(0);
            std::vector<std::pair<const Holder*, std::string>> paths;
            detail::asked = &paths;
            enter();
            windows.Create(name, std::string(row.AssetName), row.CamPos, row.GridSide, row.WinType, row.bUpdate);
            detail::asked = nullptr;

            windows.OpenWindow(name);
            if (name == "CPopup") CPopupManager::GetInst().OpenPopup({.MemTitle = "Title", .MemBody = "Text"});
            frame();
            const auto* window = windows.find(name);
            ASSERT_TRUE(window && window->MemWin) << "does not open";
            for (auto& [holder, path] : paths)
                if (auto* top = path.find("{}") == path.npos ? holder->top() : nullptr;
                    isIn(window->MemWin.get(), top) && !top->child(path))
                    ADD_FAILURE() << "the layout " << row.AssetName << " has no " << path;
            for (int i = 0; i < 20; ++i) World::step(1 / 30.f);  // until it has come to rest
            frame();

            std::vector<Ref<Object>> all;
            buttons(*window->MemWin, all);
            count = all.size();
            EXPECT_TRUE(tapped == count || Touch::tap(*all[tapped])) << all[tapped]->path() << " is covered";
            frame();
            windows.ALLCloseWindow();
            frame();
            EXPECT_FALSE(windows.isOpen(name) && row.WinType < Common::eWinType::ClonPopup) << "does not close";
            CFrameManager::GetInst().DestroyInst();
            CPopupManager::GetInst().DestroyInst();
        }
        EXPECT_EQ(fmt::format("{}", fmt::join(std::exchange(warnings, {}), "\n")), "");
    }
}

// Every layout of every bundle is understood in full, with the components that it names, and can be drawn.
TEST_F(Scene, EveryLayout) {
    int count = 0;
    for (auto& file : std::filesystem::recursive_directory_iterator(Assets::content())) {
        if (file.path().extension() != ".assetbundle") continue;
        const auto bundle = Bundle::open(*Assets::read(file.path().lexically_relative(Assets::content())));
        for (std::filesystem::path name : bundle->names()) {
            if (name.extension() != ".layout") continue;
            const auto* layout = bundle->get<Object>(name.replace_extension().string());
            ++count;
            if (name.parent_path() == "scenes") continue;  // the walks see them
            auto& copy = layout->copy(*windows.anchor(0));
            frame();
            copy.destroy();
        }
    }
    EXPECT_GT(count, 12);
}
