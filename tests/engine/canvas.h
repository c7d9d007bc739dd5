#pragma once
#include <SDL_video.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/screen.h"
#include "engine/widgets.h"
#include "engine/world.h"

// A small screen in memory, where a unit is a pixel. Places are given as in layouts: from the centre, y up.
class Canvas : public testing::Test {
protected:
    Canvas() {
        Assets::setFolders(BUILD "/content", save_);
        const char* driver = std::getenv("SDL_VIDEODRIVER");
        const bool useOpenGL =
            driver && driver == std::string_view("offscreen");  // for the test Drawing.MatchesInOpenGL
        Screen::open({.window = useOpenGL, .width = 400, .height = 400});
        EXPECT_EQ(useOpenGL, SDL_GL_GetCurrentContext() != nullptr) << SDL_GetError();
        World::reset();
    }
    ~Canvas() override {
        World::reset();
        Screen::close();
        std::filesystem::remove_all(save_);
    }

    // Replaces what was shown before.
    void show(const std::string& text) {
        World::reset();
        const auto layout = Layout::read("Camera", ". camera view 200\n" + text);
        for (auto& fault : layout.faults) ADD_FAILURE() << "line " << fault.line << " of the layout: " << fault.reason;
        layout.object->copy(World::root());
        frames(1);
    }
    static void frames(int count) {
        while (count--) World::step(1 / 30.f);
    }
    static Object& at(const std::string& path) { return *World::find(path); }
    template <class T>
    static T& at(const std::string& path) {
        return *at(path).get<T>();
    }
    static vec2 pixel(vec2 place) { return {200 + place.x, 200 - place.y}; }

    Image render() const {
        Screen::draw();
        Screen::saveScreenshot(save_ / "shot.png");
        return *Image::read(*Assets::read("shot.png"));
    }
    // Returns a colour such as "FF0000", rounded to steps of eight, since renderers differ in the last bits.
    std::string colourAt(vec2 place) const {
        const auto colour = render().at(int(pixel(place).x), int(pixel(place).y));
        std::string text;
        for (int shift : {16, 8, 0})
            text += fmt::format("{:02X}", std::min(((colour >> shift & 255) + 4) / 8 * 8, 255u));
        return text;
    }

private:
    const std::filesystem::path save_ = std::filesystem::path(testing::TempDir()) / fmt::format("canvas_{}", getpid());
};
