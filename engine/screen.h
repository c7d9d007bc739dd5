#pragma once
#include <filesystem>
#include <string>

#include "object.h"

// The window on the player's side, or none: without one the same pictures are drawn into memory.
namespace Screen {
struct Start {
    std::string title = "Hearthmarch";
    bool window = true;
    int width = 1280, height = 720;
};
void open(const Start& start);
void close();

vec2 device();  // the screen's pixels, as the device reports them
vec2 size();    // the pixels that are drawn: set by resolution()
void resolution(int width, int height);

bool events();  // hands touches, keys and typed text on; false when the player closes the window
void draw();    // everything that the cameras see
void show();    // puts the drawn picture on the player's screen
void shot(const std::filesystem::path& png);  // writes the drawn picture
}
