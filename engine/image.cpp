#include "image.h"

#include <SDL_image.h>
#include <png.h>

#include <algorithm>
#include <cmath>

#include "assets.h"
#include "log.h"

namespace {
std::unique_ptr<Image> toImage(SDL_Surface* loaded) {
    if (!loaded) return nullptr;
    auto image = std::make_unique<Image>(loaded->w, loaded->h);
    auto* into = SDL_CreateRGBSurfaceWithFormatFrom(image->pixels.data(), loaded->w, loaded->h, 32, loaded->w * 4,
                                                    SDL_PIXELFORMAT_ARGB8888);
    SDL_SetSurfaceBlendMode(loaded, SDL_BLENDMODE_NONE);
    const bool copied = into && SDL_BlitSurface(loaded, nullptr, into, nullptr) == 0;
    SDL_FreeSurface(into);
    SDL_FreeSurface(loaded);
    return copied ? std::move(image) : nullptr;
}
}

// Uses libpng itself, because SDL_image never returns from some damaged files.
std::unique_ptr<Image> Image::read(std::string_view png) {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&file, png.data(), png.size())) return nullptr;
    file.format = PNG_FORMAT_BGRA;
    std::unique_ptr<Image> image;
    // A small file from a server could unpack to more than the memory holds.
    if (double(file.width) * file.height <= 4096 * 4096) {
        image = std::make_unique<Image>(file.width, file.height);
        if (!png_image_finish_read(&file, nullptr, image->pixels.data(), 0, nullptr)) image.reset();
    }
    png_image_free(&file);
    return image;
}
std::unique_ptr<Image> Image::read(std::string_view svg, int w, int h) {
    auto* from = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
    auto* drawing = IMG_LoadSizedSVG_RW(from, w, h);
    SDL_RWclose(from);
    return toImage(drawing);
}

Image::Box Image::visible() const {
    const auto isVisible = [](std::uint32_t pixel) { return pixel >> 24 != 0; };
    Box box{width, height, 0, 0};
    for (int y = 0; y < height; ++y) {
        const auto* row = pixels.data() + std::size_t(y) * width;
        const int first = static_cast<int>(std::find_if(row, row + width, isVisible) - row);
        if (first == width) continue;
        box.left = std::min(box.left, first);
        box.top = std::min(box.top, y);
        for (int right = width; right > box.right; --right)
            if (isVisible(row[right - 1])) box.right = right;
        box.bottom = y + 1;
    }
    return box.right ? box : Box{};
}

Image Image::part(int x, int y, int w, int h) const {
    Image cut(w, h);
    const int left = std::max(0, -x), right = std::min(w, width - x);
    for (int row = std::max(0, -y); row < std::min(h, height - y) && left < right; ++row)
        std::copy_n(&pixels[std::size_t(y + row) * width + x + left], right - left, &cut.at(left, row));
    return cut;
}

namespace {
// The weights of the old pixels in a new one, along a line: a smooth curve, as wide as the scale requires.
struct Kernel {
    int from;
    std::vector<float> weights;
};
std::vector<Kernel> kernels(int from, int to) {
    const float step = float(from) / to, reach = std::max(1.f, step);
    std::vector<Kernel> all(to);
    for (int i = 0; i < to; ++i) {
        const float middle = (i + 0.5f) * step;
        auto& kernel = all[i];
        kernel.from = std::max(0, int(std::floor(middle - 2 * reach)));
        const int end = std::min(from, int(std::ceil(middle + 2 * reach)));
        float sum = 0;
        for (int k = kernel.from; k < end; ++k) {
            const float d = std::abs(k + 0.5f - middle) / reach;
            const float w = d < 1 ? (1.5f * d - 2.5f) * d * d + 1 : d < 2 ? ((-0.5f * d + 2.5f) * d - 4) * d + 2 : 0;
            kernel.weights.push_back(w);
            sum += w;
        }
        for (float& w : kernel.weights) w /= sum;
    }
    return all;
}
using Pixel = float __attribute__((vector_size(16)));  // alpha, and the colours multiplied by it
}

Image Image::scaled(int w, int h) const { return scaled(w, h, {0, 0, width, height}); }
Image Image::scaled(int w, int h, Box frame) const {
    const int fullWidth = frame.right - frame.left, fullHeight = frame.bottom - frame.top;
    if (w == fullWidth && h == fullHeight) return part(frame.left, frame.top, w, h);
    Image made(std::max(w, 1), std::max(h, 1));
    if (!width || !height) return made;
    auto box = visible();  // from here on, positions count from the frame's corner
    box = {box.left - frame.left, box.top - frame.top, box.right - frame.left, box.bottom - frame.top};
    const auto across = kernels(fullWidth, made.width), down = kernels(fullHeight, made.height);
    const auto isBefore = [&](auto& kernel) { return kernel.from + int(kernel.weights.size()) <= box.left; };
    const auto reaches = [&](auto& kernel) { return kernel.from < box.right; };
    const int left = int(std::ranges::partition_point(across, isBefore) - across.begin());
    const int columns = int(std::ranges::partition_point(across, reaches) - across.begin()) - left;
    std::vector<Pixel> line(fullWidth), narrow(std::size_t(columns) * (box.bottom - box.top)), sums(columns);
    // Brings each row to the new width.
    for (int y = box.top; y < box.bottom; ++y) {
        for (int x = box.left; x < box.right; ++x) {
            const auto p = at(frame.left + x, frame.top + y);
            const float a = float(p >> 24) / 255;
            line[x] = Pixel{float(p >> 24), float(p >> 16 & 255) * a, float(p >> 8 & 255) * a, float(p & 255) * a};
        }
        for (int x = 0; x < columns; ++x) {
            const auto& kernel = across[left + x];
            const int end = std::min(box.right, kernel.from + int(kernel.weights.size()));
            Pixel sum{};
            for (int k = std::max(box.left, kernel.from); k < end; ++k)
                sum += line[k] * kernel.weights[k - kernel.from];
            narrow[std::size_t(y - box.top) * columns + x] = sum;
        }
    }
    // Combines the rows to the new height.
    for (int y = 0; y < made.height; ++y) {
        std::ranges::fill(sums, Pixel{});
        const int end = std::min(box.bottom, down[y].from + int(down[y].weights.size()));
        for (int row = std::max(box.top, down[y].from); row < end; ++row)
            for (int x = 0; x < columns; ++x)
                sums[x] += narrow[std::size_t(row - box.top) * columns + x] * down[y].weights[row - down[y].from];
        for (int x = 0; x < columns; ++x) {
            const auto& sum = sums[x];
            const float alpha = std::clamp(sum[0], 0.f, 255.f);
            if (alpha < 0.5f) continue;
            auto byte = [&](float v) { return std::uint32_t(std::clamp(v * 255 / alpha, 0.f, 255.f) + 0.5f); };
            made.at(left + x, y) =
                std::uint32_t(alpha + 0.5f) << 24 | byte(sum[1]) << 16 | byte(sum[2]) << 8 | byte(sum[3]);
        }
    }
    return made;
}

void Image::blend(const Image& over, int left, int top) {
    for (int y = std::max(0, -top); y < std::min(over.height, height - top); ++y)
        for (int x = std::max(0, -left); x < std::min(over.width, width - left); ++x) {
            const auto from = over.at(x, y);
            auto& to = at(x + left, y + top);
            const std::uint32_t a = from >> 24, b = (to >> 24) * (255 - a) / 255, sum = a + b;
            if (!a) continue;
            auto mix = [&](int shift) { return ((from >> shift & 255) * a + (to >> shift & 255) * b) / sum << shift; };
            to = sum << 24 | mix(16) | mix(8) | mix(0);
        }
}

std::shared_ptr<Image> AssetKind<Image>::make(const std::string& name, const std::string& bytes) {
    std::shared_ptr<Image> image = Image::read(bytes);
    if (!image) Log::error("the picture {} is damaged or too large", name);
    return image;
}
