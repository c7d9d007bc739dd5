#include <gmock/gmock.h>
#include <zip.h>

#include <fstream>

#include "app/asset_bundle.h"
#include "app/log_files.h"
#include "app/unzip.h"
#include "data/string_manager.h"
#include "engine/clock.h"

using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {
struct Files : testing::Test {
    Files() {
        fs::remove_all(save);
        Assets::setFolders(BUILD "/content", save);
    }
    ~Files() override { fs::remove_all(save); }

    static void write(const fs::path& file, const std::string& bytes) {
        fs::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << bytes;
    }
    static std::string read(const fs::path& file) {
        std::ifstream in(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(in), {}};
    }
    static CLoadAssetBundle& bundles() { return CLoadAssetBundle::GetInstance(); }

    // Creates an archive with one file. `mode` is the file's type and permissions in the archive.
    void archive(const std::string& name, zip_uint32_t mode, const std::string& bytes) {
        fs::remove(save / "patch.zip");
        auto* zip = zip_open((save / "patch.zip").c_str(), ZIP_CREATE, nullptr);
        const auto file = zip_file_add(zip, name.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), 0);
        zip_file_set_external_attributes(zip, file, 0, ZIP_OPSYS_UNIX, mode << 16);
        zip_close(zip);
    }

    const fs::path save = fs::path(testing::TempDir()) / ("app_files_" + std::to_string(getpid()));
};
}

TEST_F(Files, DamagedBundleCanBeLoadedOnceItIsReplaced) {
    write(save / "UI/torn.assetbundle", "PK but no more");
    EXPECT_EQ(bundles().Load("torn", "UI"), CLoadAssetBundle::ERROR);
    EXPECT_EQ(bundles().Load("missing", "UI"), CLoadAssetBundle::ERROR);
    EXPECT_EQ(bundles().LoadMap("missing"), nullptr);

    fs::copy_file(Assets::contentFolder() / "Data/xlsui.assetbundle", save / "UI/torn.assetbundle",
                  fs::copy_options::overwrite_existing);
    EXPECT_EQ(bundles().Load("torn", "UI"), CLoadAssetBundle::Success);
    EXPECT_TRUE(bundles().DestroyAsset("torn"));
    EXPECT_FALSE(bundles().DestroyAsset("torn"));
}

TEST_F(Files, DamagedPatchFallsBackToTheBuiltInFile) {
    for (auto* torn : {"", "PK but no more"}) {
        write(save / "Global/global_1.assetbundle", torn);
        EXPECT_EQ(CLoadAssetbundle_Global::Load(Common::eStringType::en), 1);
        EXPECT_EQ(read(save / "Global/global_1.assetbundle.damaged"), torn) << "the damaged file must be kept";
    }
}

TEST_F(Files, PopupAndPermanentBundlesStayOpen) {
    for (std::string name : {"cguipopup", "font", "other"}) {
        write(save / "UI" / (name + ".assetbundle"), read(Assets::contentFolder() / "Data/xlsui.assetbundle"));
        const bool isTemporary = name != "font";
        bundles().Load(name, "UI", isTemporary);
    }
    bundles().CleanALL();
    EXPECT_FALSE(bundles().DestroyAsset("cguipopup"));  // can never be closed
    EXPECT_TRUE(bundles().DestroyAsset("font"));        // was still open
    EXPECT_FALSE(bundles().DestroyAsset("other"));      // CleanALL() has closed it
}

TEST_F(Files, LoadsTheTextsOfALanguage) {
    EXPECT_EQ(CLoadAssetbundle_Global::Load(Common::eStringType::en), 1);
    CStringManager::GetInst().SelectLanguage(Common::eStringType::en);
    EXPECT_EQ(CStringManager::GetInst().GetString(836), "OK");

    write(save / "Global/global_3.assetbundle", read(Assets::contentFolder() / "Data/xlsui.assetbundle"));
    EXPECT_EQ(CLoadAssetbundle_Global::Load(Common::eStringType::de), -1)
        << "a bundle without the texts must be refused";
}

TEST_F(Files, WritesOneFilePerLogAndDay) {
    setenv("TZ", "JST-9", 1);  // Clock::date() is local time already
    Clock::date(std::chrono::sys_days(std::chrono::year(2024) / 5 / 1) + std::chrono::hours(9));
    CLog::LogA("one");
    CLog::LogA("two");
    CLog::LogErrB("three");
    CLog::LogServerPacket("not asked for");
    EXPECT_EQ(read(save / "LOG/LogA   2024-05-01.txt"), "09:00:00LogA     one\n09:00:00LogA     two\n");
    EXPECT_THAT(read(save / "LOG/LogErrB   2024-05-01.txt"), HasSubstr("     Err = three"));
    EXPECT_EQ(std::distance(fs::directory_iterator(save / "LOG"), {}), 2);

    fs::remove_all(save / "LOG");
    write(save / "LOG", "a file where the folder should be");
    EXPECT_NO_THROW(CLog::LogA("lost"));
}

TEST_F(Files, PatchesReplaceNoPlayerDataAndStayInTheirFolder) {
    struct {
        const char* name;
        zip_uint32_t mode;
        bool accepted;
        std::string bytes = "new";
    } const cases[] = {
        {"UI/new.assetbundle", 0100644, true}, {".bashrc", 0100644, true},
        {"UI/.DS_Store", 0100644, true},       {"Sound/silent.wav", 0100644, true, std::string(1 << 20, 0)},
        {"UI/../../out.txt", 0100644, false},  {"/tmp/out.txt", 0100644, false},
        {"C:\\out.txt", 0100644, false},       {"UI/link", 0120777, false},
        {"server/world.db", 0100644, false},   {"./AccountData.dat", 0100644, false},
        {"../out.txt", 0100644, false},        {"UI/endless.bytes", 0100644, false, std::string(20 << 20, 0)}};
    for (auto& one : cases) {
        archive(one.name, one.mode, one.bytes);
        UnZip patch;
        patch.start(save / "patch.zip", save / "in");
        while (!patch.succeeded() && patch.unpacked() != -1) std::this_thread::yield();
        EXPECT_EQ(patch.succeeded(), one.accepted) << "wrong decision about an archive that contains " << one.name;
    }
    EXPECT_EQ(read(save / "in/UI/new.assetbundle"), "new");
    EXPECT_EQ(std::distance(fs::recursive_directory_iterator(save / "in"), {}), 4);  // hidden files aren't unpacked
    EXPECT_FALSE(fs::exists(save / "out.txt"));
}
