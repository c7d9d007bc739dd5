#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

// A picture's pixels in rows from the top left, each as 0xAARRGGBB.
struct Image {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}
    static std::unique_ptr<Image> read(std::string_view file);  // PNG; null if invalid, or over 4096 x 4096 pixels
    static std::unique_ptr<Image> read(std::string_view svg, int w, int h);

    std::uint32_t& at(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    std::uint32_t at(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
    struct Box {
        int left, top, right, bottom;
    };
    Box visible() const;                           // the smallest box with all visible pixels; all 0: there are none
    Image part(int x, int y, int w, int h) const;  // areas outside this image are transparent
    Image scaled(int w, int h) const;              // smoothly, to a larger or smaller size
    Image scaled(int w, int h, Box frame) const;   // likewise, with transparent edges up to a frame around this image
    void blend(const Image& over, int x, int y);   // draws `over` on top of this image
};
