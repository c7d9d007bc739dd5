#pragma once
#include <filesystem>
#include <string>

#include "object.h"

struct Image;

// The window on the player's side, or none: without one the same pictures are drawn into memory.
namespace Screen {
struct Start {
    std::string title = "Hearthmarch", icon = "guild_castle";
    bool window = true;
    int width = 1280, height = 720;
};
bool open(const Start& start);  // false: a window was asked for, and there is none
void close();

vec2 device();  // the screen's pixels, as the device reports them
vec2 size();    // the pixels that are drawn: set by resolution()
void resolution(int width, int height);

// Hands touches, keys and typed text on; false when the player closes the window. As long as the window is put away
// the game is paused, and this call waits.
bool events();
void draw();                                  // everything that the cameras see
void show();                                  // puts the drawn picture on the player's screen
float waited();                               // seconds that this took last: a whole one while the window is covered
Image pixels();                               // the drawn picture
void shot(const std::filesystem::path& png);  // writes the drawn picture
}
