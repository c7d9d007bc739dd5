#include <gmock/gmock.h>
#include <httplib.h>

#include "app/asset_bundle.h"
#include "app/frame_manager.h"
#include "app/unzip.h"
#include "data/load.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "net/server_manager.h"
#include "tests/fuzz.h"
#include "tests/zipped.h"
#include "title/version.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eSceneID;
using testing::ElementsAre;
namespace fs = std::filesystem;

TEST(PatchList, ListsNewerArchives) {
    struct {
        CVersion::Numbers installed;
        std::string list;
        std::vector<std::string> files;
        CVersion::Numbers newest;
    } const cases[] = {
        {{1, 0, 2}, "1.0.1_a,100\r\n1.0.2_b,200\r\n1.0.3_c,300\r\n", {"1.0.3_c"}, {1, 0, 3}},
        {{1, 0, 0}, "1.0.1_a,100\r3.0.0_full,50", {"1.0.1_a"}, {3, 0, 0}},
        {{1, 0, 0}, "1.0.1_a,100\n3.0.0_full,500,more", {"3.0.0_full"}, {3, 0, 0}},
        {{1, 0, 0}, "1.0.1_a,100\n2.0.0_b,5000000000", {"1.0.1_a", "2.0.0_b"}, {2, 0, 0}},
        {{3, 1, 0}, "1.0.1_a,100\n3.0.0_full,500\n3.1.0_b,10", {}, {3, 1, 0}},
        {{0, 0, 0}, "1.0.1_../../a,5\n1.0.2_a\n1.0_b,5\n1.0.3_c,-5\n1.0.4_d,x\n<html>\n", {}, {0, 0, 0}},
        {{1, 2, 3}, "", {}, {1, 2, 3}},
    };
    auto& version = CVersion::GetInst();
    for (auto& one : cases) {
        version.MemVer = one.installed;
        version.ParsingFileVerList(one.list);
        std::vector<std::string> files;
        for (auto& file : version.MemPathFile) files.push_back(file.fName);
        EXPECT_EQ(files, one.files) << "wrong downloads for the list " << one.list;
        EXPECT_EQ(version.MemVer, one.newest) << "wrong newest version in the list " << one.list;
    }
}

TEST(Fuzz, VersionLists) {
    auto& version = CVersion::GetInst();
    fuzz({"1.0.1_a.zip,100\r\n3.0.0_full.zip,9223372036854775807,more\r\n3.0.1_b/..c.zip,5000000000\r\n"},
         [&](auto& list) {
             version.MemVer = {};
             version.ParsingFileVerList(list);
             for (auto& file : version.MemPathFile) {
                 ASSERT_EQ(fs::path(file.fName.c_str()).filename(), file.fName);
                 ASSERT_GT(file.LByte, 0);
             }
         });
}

// An archive is unpacked either completely or not at all, and never outside its folder.
TEST(Fuzz, Archives) {
    const auto folder = fs::path(testing::TempDir()) / ("archives_" + std::to_string(getpid()));
    fuzz(
        {zipped({{"UI/a.bytes", std::string(300, 'a')}, {"UI/.x/b", "b"}})},
        [&](auto& bytes) {
            fs::remove_all(folder);
            fs::create_directories(folder / "save");
            std::ofstream(folder / "patch.zip", std::ios::binary) << bytes;
            UnZip unzip;
            unzip.start(folder / "patch.zip", folder / "save");
            while (!unzip.succeeded() && unzip.unpacked() >= 0) std::this_thread::yield();
            ASSERT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);
            ASSERT_TRUE(unzip.succeeded() || fs::is_empty(folder / "save"));
        },
        500);
    fs::remove_all(folder);
}

namespace {
// A content server with one archive, whose first responses are faulty, and a player who closes each popup.
struct Patch : testing::Test {
    const fs::path save = fs::path(testing::TempDir()) / ("patch_" + std::to_string(getpid()));
    httplib::Server server;
    std::thread thread;
    std::string archive;
    std::vector<std::string> requestedRanges, popupTexts;
    std::atomic<int> responseCount = 0;

    Patch() {
        World::reset();
        fs::create_directories(save);
        Assets::setFolders(BUILD "/content", save);
        loadData(BUILD "/content");
        CStringManager::GetInst().SelectLanguage(Common::eStringType::en);
        CLoadAssetbundle_XLS::readAsset = CLoadAssetBundle::ReadTable;
        Screen::open({.window = false});
        World::scenes(std::vector<std::string>(12, "path"));
        World::load(1);
        World::step(0);
        registerFrame(Frame_Title, makeFrame<IFrameBase>);
        archive = zipped({{"UI/new.assetbundle", std::string(100'000, 'n')}}, ZIP_CM_STORE);
        server.Get("/VerDir.dat", [this](auto&, auto& response) {
            response.set_content("1.0.1_new.zip," + std::to_string(archive.size()), "text/plain");
        });
        server.Get("/1.0.1_new.zip", [this](auto& request, auto& response) { respond(request, response); });
        server.set_keep_alive_max_count(1);
        ServerManager::GetInst().MemCDN =
            "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1")) + "/";
        thread = std::thread([this] { server.listen_after_bind(); });
    }
    ~Patch() override {
        server.stop();
        thread.join();
        frames().DestroyInst();
        World::reset();
        Screen::close();
        fs::remove_all(save);
    }

    // Sends an error page, then the first part of the archive, then the rest with a fault, then the whole archive.
    void respond(const httplib::Request& request, httplib::Response& response) {
        requestedRanges.push_back(request.get_header_value("Range"));
        const int number = responseCount++;
        if (number == 0) {
            response.status = 503;
            response.set_content("come back later", "text/html");
        } else if (number == 1) {
            response.set_content_provider(archive.size(), "application/zip",
                                          [this](std::size_t at, std::size_t, httplib::DataSink& sink) {
                                              return at < 40'000 && sink.write(archive.data() + at, 40'000 - at);
                                          });
        } else {
            auto bytes = archive;
            if (number == 2) bytes[60'000] = '?';
            response.set_content(bytes, "application/zip");
        }
    }

    void frame() {
        windows().INGUIWinMgrUpdate();
        World::step(1 / 30.f);
        frames().UpdateFrame();
        if (const auto* popup = CPopupManager::GetInst().popup()) {
            const auto text = popup->MemBody;
            if (auto* button = World::find("OkBtn"); button && Touch::tap(*button)) popupTexts.push_back(text);
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
};
}

TEST_F(Patch, IsInstalledDespiteFailedDownloads) {
    auto& version = CVersion::GetInst();
    for (int i = 0; i < 1000 && version.Load() < 1; ++i) frame();
    ASSERT_EQ(version.MemPathFile.size(), 1u);
    frames().ChangeSceneID(Frame_Path);
    for (int i = 0; i < 3000 && frames().GetNowSceneID() != Frame_Title; ++i) frame();

    EXPECT_EQ(frames().GetNowSceneID(), Frame_Title);
    EXPECT_THAT(requestedRanges, ElementsAre("", "", "bytes=40000-", ""));
    const auto updateStarts = GetString(1682), downloadFailed = GetString(1447);
    EXPECT_THAT(popupTexts, ElementsAre(updateStarts, downloadFailed, downloadFailed, downloadFailed));
    EXPECT_TRUE(Assets::read("UI/new.assetbundle") == std::string(100'000, 'n'));
    EXPECT_FALSE(fs::exists(save / "1.0.1_new.zip"));
    version.GetVersion();
    EXPECT_THAT(version.MemVer, ElementsAre(1, 0, 1));
}
