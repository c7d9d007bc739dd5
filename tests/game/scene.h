#pragma once
#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "data/load.h"
#include "data/string_manager.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/world.h"
#include "tests/problems.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

// A scene without logic of its own (IFrameBase), in which windows can open. The test fails if `warnings` isn't empty at
// the end.
class Scene : public testing::Test {
protected:
    INGUIWinMgr& windows = INGUIWinMgr::GetInst();
    std::vector<std::string> warnings;
    const Log::Listener listener = collectProblems(warnings);
    const std::filesystem::path save = testing::TempDir() + "scene_" + std::to_string(getpid());  // the save folder

    Scene() {
        Assets::setFolders(BUILD "/content", save);
        loadData(BUILD "/content");
        Label::setTextSource(
            [](int id) { return std::pair(GetString(id), CStringManager::GetInst().GetStringSize(id)); });
        Screen::open({.window = false});
        World::reset();
        for (auto& object : Assets::builtin<Object>("scenes/intro")->children())
            if (object->name() == "FadeInOut") object->copy(World::root()).show(false);
        enter();
    }
    ~Scene() override {
        leave();
        windows.INGUIWinMgrUpdate();
        CPopupManager::GetInst().DestroyInst();
        World::reset();
        Screen::close();
        std::filesystem::remove_all(save);
        EXPECT_EQ(fmt::format("{}", fmt::join(warnings, "\n")), "");
    }

    // Creates the windows that every scene has. leave() removes all windows, as the end of a scene does.
    void enter() {
        Assets::builtin<Object>("scenes/lobby")->child("UI Root")->copy(World::root()).scale(2 / Screen::size().y);
        windows.CreateWindows(Common::eSceneID::Frame_ALL);
    }
    void leave() {
        windows.SceneWindowClear();
        if (auto* root = World::root().child("UI Root")) root->destroy();
    }

    void frame() {
        windows.INGUIWinMgrUpdate();
        World::step(1 / 30.f);
        Screen::draw();
    }

    // Returns the message of the current popup. Empty: there is no popup.
    static std::string popupText() {
        const auto* popup = CPopupManager::GetInst().popup();
        return popup ? popup->MemBody : "";
    }
};
