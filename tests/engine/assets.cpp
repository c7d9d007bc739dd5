#include "engine/assets.h"

#include <gtest/gtest.h>
#include <zip.h>

#include <random>

#include "engine/layout.h"
#include "engine/log.h"
#include "engine/prefs.h"

namespace {
std::string zipped(const std::map<std::string, std::string>& files) {
    auto* source = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(source);
    auto* zip = zip_open_from_source(source, ZIP_TRUNCATE, nullptr);
    for (auto& [name, bytes] : files)
        zip_file_add(zip, name.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), 0);
    zip_close(zip);
    zip_source_open(source);
    zip_stat_t about;
    zip_source_stat(source, &about);
    std::string all(about.size, 0);
    zip_source_read(source, all.data(), all.size());
    zip_source_close(source);
    zip_source_free(source);
    return all;
}

// A save folder of its own, and the log's lines.
struct Outside : testing::Test {
    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "outside" /
                                   testing::UnitTest::GetInstance()->current_test_info()->name();
    std::vector<std::string> log;
    Outside() {
        std::filesystem::remove_all(folder);
        Assets::folders(folder / "content", folder / "save");
        Log::listen([this](Log::Level level, const std::string& line) {
            if (level != Log::Level::note) log.push_back(line);
        });
    }
    ~Outside() override { Log::listen({}); }
    static void write(const std::filesystem::path& file, const std::string& text) {
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << text;
    }
};
using Bundles = Outside;
using Files = Outside;
using Preferences = Outside;
}

TEST_F(Bundles, GiveEachAssetByNameAndType) {
    const auto bundle = Bundle::open(zipped({{"Popup.layout", "Body 10x10\n"}, {"popup.bytes", "plain"}}));
    ASSERT_TRUE(bundle);
    ASSERT_TRUE(bundle->get<Object>("popup"));
    EXPECT_TRUE(bundle->get<Object>("popup")->child("Body"));
    EXPECT_EQ(bundle->get<Object>("popup"), bundle->get<Object>("POPUP"));
    EXPECT_EQ(*bundle->get<std::string>("popup"), "plain");
    EXPECT_EQ(bundle->get<Object>("other"), nullptr);
    EXPECT_TRUE(log.empty());
}

TEST_F(Bundles, DamageIsToldOnceAndNeverHurts) {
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

TEST_F(Files, APatchWinsAndNothingOutsideIsRead) {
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

TEST_F(Preferences, LastAndKeepTheirType) {
    Prefs::set("sound", 3);
    Prefs::set("volume", 1.0f);
    Prefs::set("name", "Añ\"b\n");
    Prefs::set("gone", 1);
    Prefs::remove("gone");
    Assets::folders(folder / "content", folder / "other");
    EXPECT_FALSE(Prefs::has("sound"));
    Assets::folders(folder / "content", folder / "save");
    EXPECT_EQ(Prefs::get("sound", 0), 3);
    EXPECT_EQ(Prefs::get("volume", 0.f), 1);
    EXPECT_EQ(Prefs::get("name", ""), "Añ\"b\n");
    EXPECT_EQ(Prefs::get("name", 7), 7);
    EXPECT_FALSE(Prefs::has("gone"));
    EXPECT_TRUE(log.empty());
}

TEST_F(Preferences, ADamagedFileIsKeptAside) {
    write(folder / "save/preferences.json", "{\"sound\": 3");
    EXPECT_EQ(Prefs::get("sound", 1), 1);
    Prefs::set("sound", 2);
    EXPECT_EQ(log.size(), 1u);
    EXPECT_EQ(Assets::read("preferences.damaged"), "{\"sound\": 3");
}

// Whatever stands in a file, it is read or refused.
TEST_F(Bundles, SurviveAnyBytes) {
    std::mt19937 any(1);
    const auto bundle = zipped({{"a.layout", "A 1x1\n"}, {"b.bytes", std::string(300, 'b')}});
    const std::string layout =
        "Grid grid cell 1x2 across 3\n  0_A..2_A button =label1 \"x\\n\" #12 #FFFFFF\n    B row fade 0..1 1s +X\n";
    for (int round = 0; round < 3000; ++round) {
        auto bytes = round % 2 ? bundle : layout;
        for (int i = any() % 8; i >= 0; --i) {
            const auto at = any() % bytes.size();
            if (any() % 4)
                bytes[at] = round % 2 ? char(any()) : " \n\"#=+.,x0139-_\\"[any() % 16];
            else
                bytes = any() % 2 ? bytes.substr(0, at + 1) : bytes + bytes.substr(at);
        }
        if (round % 2 == 0) {
            Layout::read("any", bytes);
        } else if (const auto opened = Bundle::open(bytes)) {
            opened->get<Object>("a");
            opened->get<std::string>("b");
        }
    }
}
