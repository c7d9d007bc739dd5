#pragma once
#include <filesystem>
#include <string>

#include "object.h"

struct Image;

// The game's window. Without one, the same pictures are drawn into memory.
namespace Screen {
struct Start {
    std::string title = "Hearthmarch", icon = "guild_castle";  // icon: the name of a picture, see art.h
    bool window = true;
    int width = 1280, height = 720;
};
bool open(const Start& start);  // false: a window is wanted but can't be opened
void close();

vec2 windowSize();  // size of the window in the pixels of the device
vec2 size();        // size of the drawn picture, set by resolution()
void resolution(int width, int height);

// Passes touches, keys and typed text on to the game. Returns false when the player closes the window. While the window
// is minimised, the game is paused and this call blocks.
bool events();
void draw();     // draws everything that the cameras show
void present();  // shows the drawn picture in the window
float waited();  // seconds that the last present() took: a whole one while the window is covered
Image pixels();  // the drawn picture
void saveScreenshot(const std::filesystem::path& png);  // saves the drawn picture
}
