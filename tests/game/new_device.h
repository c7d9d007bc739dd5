#pragma once
#include <fmt/ranges.h>
#include <gmock/gmock.h>
#include <unistd.h>

#include "data/load.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "tests/problems.h"

// A new device with the game's tables, an empty save folder and no player. The test fails if `warnings` isn't empty at
// the end.
class NewDevice : public testing::Test {
protected:
    const std::filesystem::path folder = testing::TempDir() + "saved_" + std::to_string(getpid());
    std::vector<std::string> warnings;
    const Log::Listener listener = collectProblems(warnings);

    NewDevice() {
        std::filesystem::remove_all(folder);
        Assets::setFolders(BUILD "/content", folder);
        loadData(BUILD "/content");
        Prefs::clear();
        restart();
    }
    ~NewDevice() override {
        std::filesystem::remove_all(folder);
        EXPECT_EQ(fmt::format("{}", fmt::join(warnings, "\n")), "");
    }

    // Clears the game's state, as a restart does. Only the files remain.
    static void restart() {
        server().DestroyInst();
        CPlayerManager::GetInst().DestroyInst();
        roster().DestroyInst();
        ownItems().DestroyInst();
    }

    void write(const std::string& name, const std::string& bytes) const {
        std::filesystem::create_directories(folder);
        std::ofstream(folder / name, std::ios::binary) << bytes;
    }
    std::string read(const std::string& name) const {
        std::ifstream in(folder / name, std::ios::binary);
        return in ? std::string(std::istreambuf_iterator<char>(in), {}) : "(none)";
    }
    void expectWarning(const std::string& text) {
        EXPECT_THAT(std::exchange(warnings, {}), testing::ElementsAre(testing::HasSubstr(text)));
    }

    static inline const std::string byteOrderMark = "\xEF\xBB\xBF";
};

// Provides a new device to tests of the suite Fuzz, which has no fixture of its own.
struct FuzzedDevice : NewDevice {
    using NewDevice::write;
    ~FuzzedDevice() override { warnings.clear(); }
    void TestBody() override {}
};
