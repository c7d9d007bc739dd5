#include "app/sound_manager.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <set>
#include <thread>

#include "app/loose_files.h"
#include "data/load.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "engine/world.h"
#include "tests/problems.h"

namespace {
// A stereo sound with two samples on each side: left, right, left, right
const auto twoSamples =
    std::string("RIFF\x2c\0\0\0WAVEfmt \x10\0\0\0\1\0\2\0\x44\xac\0\0\x10\xb1\2\0\4\0\x10\0data\x8\0\0\0", 44) +
    "\1\1\2\2\3\3\4\4";

struct Sounds : testing::Test {
    // Codes of sounds (content/tables/sounddata.txt)
    static constexpr int success = 60, defeat = 6003, victory = 6007, place = 6015, click = 6022, bladeHit = 8001;

    const std::filesystem::path save =
        std::filesystem::path(testing::TempDir()) / ("sounds_" + std::to_string(getpid()));
    FModManager& sounds = FModManager::GetInst();
    std::vector<std::string> warnings;
    const Log::Listener listener = collectProblems(warnings);

    Sounds() {
        World::reset();
        Assets::setFolders(BUILD "/content", save);
        loadData(BUILD "/content");
        World::create("SoundManager").keepAcrossScenes();
    }
    ~Sounds() override {
        sounds.DestroyInst();
        World::reset();
        std::filesystem::remove_all(save);
    }

    static int playing() {
        int count = 0;
        for (auto& child : World::find("SoundManager")->children())
            if (auto* source = child->get<Source>()) count += source->playing();
        return count;
    }

    // Opens a sound device that writes to this file in the save folder.
    void open(const char* file) {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", (save / file).c_str(), 1);
        SDL_InitSubSystem(SDL_INIT_EVENTS);
        Sound::open();
    }
    static void frame() {
        World::step(0.01f);
        SDL_PumpEvents();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
};
}

TEST_F(Sounds, EverySoundOfTheTablePlays) {
    for (auto& row : tables().MemSoundData) {
        sounds.PlaySoundEffect(row.SoundCode);
        EXPECT_EQ(playing(), 1) << row.SoundCode;
        sounds.Release();
        EXPECT_EQ(playing(), 0);
    }
}

TEST_F(Sounds, RepeatedHitsUseDifferentRecordings) {
    std::set<const SoundClip*> takes;
    for (int blow = 0; blow < 6; ++blow) {
        World::step(1);
        sounds.PlaySoundEffect(bladeHit);
        takes.insert(World::find("SoundManager")->children()[0]->get<Source>()->clip());
    }
    EXPECT_EQ(takes.size(), 3u);
}

TEST_F(Sounds, EightEffectsPlayAtOnceBesideTheMusic) {
    sounds.PlaySoundBgm("Main", 0.7f);
    for (int i = 0; i < 10; ++i) {
        World::step(0.05f);
        for (int soldier = 0; soldier < 6; ++soldier) {
            World::step(0.005f);
            EXPECT_TRUE(sounds.PlaySoundEffect(victory));
        }
        EXPECT_EQ(playing(), 1 + std::min(i + 1, 8)) << "the same sound must play only once at the same time";
    }
    sounds.BGMOption(false);
    EXPECT_EQ(playing(), 8);
    sounds.Release();
    sounds.PlaySoundBgm("F_Lobby", 0.7f);
    EXPECT_EQ(playing(), 0);
    sounds.BGMOption(true);
    EXPECT_EQ(playing(), 1);
    sounds.Release();
    EXPECT_EQ(playing(), 1) << "music must continue during a scene change";
}

TEST_F(Sounds, MusicIsQuieterDuringVictory) {
    sounds.PlaySoundBgm("Main", 0.7f);
    const auto& music = *World::find("SoundManager/Main")->get<Source>();
    sounds.PlaySoundEffect(success);
    World::step(0.1f);
    sounds.PlaySoundEffect(victory);
    World::step(0.1f);
    EXPECT_LT(music.volume(), 0.2f);
    World::step(10);
    EXPECT_EQ(music.volume(), 0.7f);
    sounds.PlaySoundEffect(defeat);
    World::step(0.1f);
    sounds.PlaySoundBgm("F_Lobby", 0.5f);
    World::step(10);
    EXPECT_EQ(music.volume(), 0.5f) << "new music must start with its own volume";
}

// A pipe takes the place of the sound server. The server hangs while nobody reads from the pipe, and is gone when the
// reader closes it.
TEST_F(Sounds, MusicContinuesWhenTheSoundServerHangsOrRestarts) {
    const auto pipe = save / "server";
    std::filesystem::create_directories(save);
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    std::signal(SIGPIPE, SIG_IGN);
    open("server");
    sounds.PlaySoundBgm("Main", 0.05f);
    int loudest = 0;  // sample, of at most 32767
    for (int restarts = 0; restarts < 2; ++restarts) {
        frame();
        const int server = ::open(pipe.c_str(), O_RDONLY | O_NONBLOCK);
        fcntl(server, F_SETPIPE_SZ, 4096);
        for (int heard = 0; heard < 10000;) {  // the previous server has left up to 2048 samples
            std::int16_t sample = 0;
            if (read(server, &sample, sizeof sample) <= 0) frame();
            heard += sample != 0;
            loudest = std::max<int>(loudest, std::abs(sample));
        }
        close(server);
        while (!SDL_HasEvent(SDL_AUDIODEVICEREMOVED)) frame();
        SDL_FlushEvent(SDL_AUDIODEVICEREMOVED);
    }
    Sound::close();
    EXPECT_LT(loudest, 1000) << "the music must be as quiet as requested";
}

TEST_F(Sounds, MusicFadesOutWithoutAClick) {
    std::filesystem::create_directories(save);
    open("heard");
    sounds.PlaySoundBgm("Main", 1);
    const auto secondsHeard = [&] { return double(file_size(save / "heard")) / 4 / 44100; };
    while (!exists(save / "heard") || secondsHeard() < 1.5) frame();
    sounds.BGMOption(false);
    for (const double now = secondsHeard(); secondsHeard() < now + 0.7;) frame();
    Sound::close();

    const auto bytes = Assets::read("heard").value();
    std::vector<int> heard(bytes.size() / 2);
    for (std::size_t i = 0; i < heard.size(); ++i) {
        std::int16_t sample;
        std::memcpy(&sample, &bytes[2 * i], 2);
        heard[i] = std::abs(sample);
    }
    while (!heard.empty() && heard.back() == 0) heard.pop_back();
    ASSERT_GT(heard.size(), 100000u);
    EXPECT_LT(*std::max_element(heard.end() - 2000, heard.end()), std::ranges::max(heard) / 50)
        << "the last samples must be almost silent, or the end of the music clicks";
}

// The sound device must not go on reading the memory of sounds that have been freed.
TEST_F(Sounds, RemovedSoundsStopPlaying) {
    std::filesystem::create_directories(save);
    open("heard");
    std::vector<Source*> sources;
    for (int i = 0; i < 4; ++i) {
        sources.push_back(&World::create("Sound").add<Source>());
        sources.back()->play(SoundClip::read(twoSamples), 1, true);
    }
    while (!exists(save / "heard") || file_size(save / "heard") < 20000) frame();  // until the device is open
    while (Mix_Playing(-1) < 4) frame();
    frame();  // from now on, a stopped sound fades out; in its first frame, it would end at once
    for (auto* source : sources) source->play(nullptr);
    EXPECT_EQ(Mix_Playing(-1), 0);
    Sound::close();
}

TEST_F(Sounds, ButtonPlaysOnlyOneSound) {
    World::step(1);
    EXPECT_TRUE(sounds.PlaySoundUI(click));
    sounds.click();  // silent: the button's handler has played a sound already
    EXPECT_TRUE(sounds.PlaySoundUI(place));
    EXPECT_FALSE(sounds.PlaySoundUI(place));
    EXPECT_EQ(playing(), 2);
    World::step(0.11f);
    sounds.EffectOption(false);
    EXPECT_FALSE(sounds.PlaySoundUI(place));
    sounds.EffectOption(true);
    EXPECT_FALSE(sounds.PlaySoundUI(place)) << "a sound that is requested while sounds are off must count as played";
    World::step(5);
    sounds.click();
    EXPECT_EQ(playing(), 1);
    EXPECT_EQ(warnings.size(), 0u);
    EXPECT_TRUE(sounds.PlaySoundUI(1));  // not in the table
    EXPECT_EQ(warnings.size(), 1u);
}

TEST_F(Sounds, ValidPictureAndSoundFilesAreReadOnce) {
    auto& pictures = CLoadAssetTexture::GetInst();
    const auto transparent = pictures.Load("banner");
    EXPECT_EQ(transparent->pixels, std::vector<std::uint32_t>{0});
    EXPECT_EQ(warnings.size(), 0u);
    Assets::write("Textures/banner.png", "no picture");
    EXPECT_EQ(pictures.Load("banner"), transparent);
    EXPECT_EQ(warnings.size(), 1u);

    Assets::write("Textures/banner.png", Assets::read("web/Texture_LobbyBannerBG_ja.png").value());
    const auto banner = pictures.Load("banner");
    EXPECT_GT(banner->width, 1);
    std::filesystem::remove(save / "Textures/banner.png");
    EXPECT_EQ(pictures.Load("banner"), banner);
    pictures.DestoryTex("banner");
    EXPECT_EQ(pictures.Load("banner"), transparent);

    Assets::write("Sound/two.wav", twoSamples);
    const auto sound = CLoadSoundFile::GetInst().Load("two", "Sound");
    ASSERT_TRUE(sound);
    EXPECT_EQ(sound->samples, (std::vector<std::int16_t>{0x0101, 0x0303}));
    EXPECT_EQ(sound->rate, 44100);
    EXPECT_FALSE(CLoadSoundFile::GetInst().Load("none", "Sound"));
}
