#include "engine/movie.h"

#include "engine/log.h"
#include "tests/engine/canvas.h"
#include "tests/fuzz.h"

namespace {
class Movies : public Canvas {
protected:
    const std::string completeFile = *Assets::read("Movie/Summon.mp4");
    int ends = 0, errors = 0;
    const Log::Listener listener{[this](Log::Level level, auto&) { errors += level == Log::Level::error; }};

    Movies() {
        show("Film 400x400 +Movie");
        movie().onEnd([this] { ++ends; });
    }
    static Movie& movie() { return at<Movie>("Film"); }
};
using MovieFuzz = Movies;
}

TEST_F(Movies, PlayInRealTimeAndKeepTheLastPicture) {
    movie().play("Summon.mp4");
    World::step(1.5f);
    EXPECT_NE(colourAt({0, 0}), "000000");
    EXPECT_NE(colourAt({190, 190}), "FFFFFF");
    EXPECT_EQ(ends, 0);
    frames(60);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(colourAt({190, 190}), "FFFFFF");
    movie().release();
    EXPECT_EQ(colourAt({190, 190}), "000000");

    movie().play("Item.mp4");
    movie().stop();
    frames(120);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(errors, 0);
}

TEST_F(Movies, MissingOrDamagedFilesAreLoggedAndEnd) {
    Assets::write("Movie/empty.mp4", "");
    Assets::write("Movie/words.mp4", "#EXTM3U\nfile:///etc/passwd\n");
    Assets::write("Movie/cut.mp4", completeFile.substr(0, completeFile.size() / 20));
    for (auto* name : {"missing.mp4", "empty.mp4", "words.mp4", "cut.mp4"}) {
        ends = errors = 0;
        movie().play(name);
        EXPECT_EQ(ends, 0) << name;
        World::step(2);
        EXPECT_EQ(ends, 1) << name;
        EXPECT_EQ(errors, 1) << name;
    }
}

// Damages the file's index, and its first pictures.
TEST_F(MovieFuzz, Files) {
    const auto play = [](const std::string& bytes) {
        Assets::write("Movie/odd.mp4", bytes);
        movie().play("odd.mp4");
        frames(2);
        Screen::draw();
    };
    fuzz({completeFile.substr(0, 2000), completeFile.substr(0, 20000)}, play, 150);
}
