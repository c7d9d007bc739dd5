#include "engine/assets.h"

#include <SDL_image.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/image.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "tests/problems.h"
#include "tests/zipped.h"

namespace {
// Has its own save folder, and collects warnings and errors.
struct TemporaryFolder : testing::Test {
    std::filesystem::path folder =
        testing::TempDir() + std::to_string(getpid()) + testing::UnitTest::GetInstance()->current_test_info()->name();
    std::vector<std::string> log;
    const Log::Listener listener = collectProblems(log);
    TemporaryFolder() { Assets::setFolders(folder / "content", folder / "save"); }
    ~TemporaryFolder() override { std::filesystem::remove_all(folder); }
    static void write(const std::filesystem::path& file, const std::string& text) {
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << text;
    }
};
using Bundles = TemporaryFolder;
using Files = TemporaryFolder;
using Preferences = TemporaryFolder;
}

TEST_F(Bundles, ReturnAssetsByNameAndType) {
    const auto bundle = Bundle::open(zipped({{"Popup.layout", "Body 10x10\n"}, {"popup.bytes", "plain"}}));
    ASSERT_TRUE(bundle);
    ASSERT_TRUE(bundle->get<Object>("popup"));
    EXPECT_TRUE(bundle->get<Object>("popup")->child("Body"));
    EXPECT_EQ(bundle->get<Object>("popup"), bundle->get<Object>("POPUP"));
    EXPECT_EQ(*bundle->get<std::string>("popup"), "plain");
    EXPECT_EQ(bundle->get<Object>("other"), nullptr);
    EXPECT_TRUE(log.empty());
}

TEST_F(Bundles, DamageIsLoggedOnceAndHarmless) {
    EXPECT_EQ(Bundle::open("no bundle"), nullptr);
    EXPECT_EQ(log.size(), 1u);

    auto bytes = zipped({{"a.bytes", std::string(1000, 'a')}, {"b.layout", "A 1y1\n"}});
    bytes[bytes.find("a.bytes") + 9] ^= 0x55;
    const auto bundle = Bundle::open(bytes);
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->get<std::string>("a"), nullptr);
    EXPECT_EQ(bundle->get<std::string>("a"), nullptr);
    EXPECT_TRUE(bundle->get<Object>("b"));
    EXPECT_EQ(log.size(), 3u);
}

TEST_F(Files, PatchesReplaceFilesAndOutsidePathsAreRefused) {
    write(folder / "content/UI/a.assetbundle", "built");
    write(folder / "content/UI/b.assetbundle", "built");
    write(folder / "secret", "secret");
    EXPECT_TRUE(Assets::write("UI/a.assetbundle", "patched"));
    EXPECT_EQ(Assets::read("UI/a.assetbundle"), "patched");
    EXPECT_EQ(Assets::read("UI/b.assetbundle"), "built");
    EXPECT_EQ(Assets::read("UI"), std::nullopt);
    EXPECT_EQ(Assets::read("../secret"), std::nullopt);
    EXPECT_EQ(Assets::read((folder / "secret").string()), std::nullopt);
    EXPECT_FALSE(Assets::write("../secret", "changed"));
}

// A file of a few kilobytes can unpack to a huge picture.
TEST_F(Files, HugePicturesAreRefused) {
    const auto read = [](int height, std::string_view before = "") {
        auto* picture = SDL_CreateRGBSurfaceWithFormat(0, 4096, height, 8, SDL_PIXELFORMAT_INDEX8);
        IMG_SavePNG(picture, (Assets::saveFolder() / "picture.png").c_str());
        SDL_FreeSurface(picture);
        return Image::read(Assets::read("picture.png")->insert(8, before));
    };
    EXPECT_TRUE(read(1));
    EXPECT_FALSE(read(4097));
    const std::string_view other("\0\0\0\10aaAa\0\0\0\1\0\0\0\1\x29\x7F\x4F\xAF", 20);
    EXPECT_FALSE(read(4097, other))
        << "a picture that is too large must be refused even if another chunk precedes its size";
}

TEST_F(Preferences, PersistAndKeepTheirType) {
    Prefs::set("sound", 3);
    Prefs::set("volume", 1.0f);
    Prefs::set("name", "Añ\"b\n");
    Prefs::set("gone", 1);
    Prefs::remove("gone");
    Assets::setFolders(folder / "content", folder / "other");
    EXPECT_FALSE(Prefs::has("sound"));
    Assets::setFolders(folder / "content", folder / "save");
    EXPECT_EQ(Prefs::get("sound", 0), 3);
    EXPECT_EQ(Prefs::get("volume", 0.f), 1);
    EXPECT_EQ(Prefs::get("name", ""), "Añ\"b\n");
    EXPECT_EQ(Prefs::get("name", 7), 7);
    EXPECT_FALSE(Prefs::has("gone"));
    EXPECT_TRUE(log.empty());
}

TEST_F(Preferences, DamagedFilesAreRenamed) {
    write(folder / "save/preferences.json", "{\"sound\": 3");
    EXPECT_EQ(Prefs::get("sound", 1), 1);
    Prefs::set("sound", 2);
    EXPECT_EQ(log.size(), 1u);
    EXPECT_EQ(Assets::read("preferences.damaged"), "{\"sound\": 3");
}
