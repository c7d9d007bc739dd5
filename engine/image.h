#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

// A picture's pixels, from the top left: alpha, red, green and blue in one word each.
struct Image {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}
    static std::unique_ptr<Image> read(std::string_view file);  // PNG; null when it is none, or huge
    static std::unique_ptr<Image> read(std::string_view svg, int w, int h);

    std::uint32_t& at(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    std::uint32_t at(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
    Image part(int x, int y, int w, int h) const;  // outside its edges: clear
    Image scaled(int w, int h) const;              // smooth, larger or smaller
    void lay(const Image& over, int x, int y);     // blended onto this one
};
