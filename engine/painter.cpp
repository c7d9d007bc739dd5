#include "painter.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "clock.h"
#include "screen.h"
#include "touch.h"
#include "world.h"

namespace {
constexpr std::size_t maxBytes = 128u << 20;  // of all textures: some 36 screens of 1280 x 720
constexpr float longestSide = 4096;           // pixels of a texture; it is stretched for larger objects
constexpr int vastPixels = 600 * 600;         // textures above this size take long to make
constexpr int largePixels = 250 * 250;        // textures above this size take long to rotate in software
constexpr int maxNewPixels = 250 * 250;       // may be remade in a frame; beyond that, old textures are stretched
constexpr double closeUpSecs = 3;             // longest duration of a close-up, in seconds
constexpr int minOpaquePixels = 64 * 64;      // smallest opaque part that is worth drawing separately

bool isNear(vec2 a, vec2 b, float tolerance = 0.004f) {
    const auto d = glm::abs(a - b);
    return d.x <= std::abs(b.x) * tolerance && d.y <= std::abs(b.y) * tolerance;
}
int rounded(float v) { return static_cast<int>(std::floor(v + 0.5f)); }

// Finds a large box without transparent pixels, by growing it from the centre.
SDL_Rect opaqueBox(const Image& image) {
    auto isTranslucent = [&](int x, int y) { return image.at(x, y) >> 24 != 255; };
    int left = image.width / 2, right = left, top = image.height / 2, bottom = top;
    if (!image.width || !image.height || isTranslucent(left, top)) return {};
    auto isColumnOpaque = [&](int x) {
        for (int y = top; y <= bottom; ++y)
            if (isTranslucent(x, y)) return false;
        return true;
    };
    auto isRowOpaque = [&](int y) {
        for (int x = left; x <= right; ++x)
            if (isTranslucent(x, y)) return false;
        return true;
    };
    for (bool grown = true; grown;) {
        grown = false;
        if (left > 0 && isColumnOpaque(left - 1)) {
            --left;
            grown = true;
        }
        if (right + 1 < image.width && isColumnOpaque(right + 1)) {
            ++right;
            grown = true;
        }
        if (top > 0 && isRowOpaque(top - 1)) {
            --top;
            grown = true;
        }
        if (bottom + 1 < image.height && isRowOpaque(bottom + 1)) {
            ++bottom;
            grown = true;
        }
    }
    const SDL_Rect box{left, top, right - left + 1, bottom - top + 1};
    return box.w * box.h < minOpaquePixels ? SDL_Rect{} : box;
}

// Prepares an image for rotation: transparent pixels around a shape get its colours, so that slanting edges blend in.
Image prepareForRotation(const Image& image) {
    Image made(image.width + 2, image.height + 2);
    for (int y = 0; y < made.height; ++y)
        for (int x = 0; x < made.width; ++x) {
            const bool inside = x > 0 && y > 0 && x <= image.width && y <= image.height;
            const auto own = inside ? image.at(x - 1, y - 1) : 0;
            made.at(x, y) = own;
            if (own >> 24) continue;
            std::uint32_t alpha = 0, red = 0, green = 0, blue = 0;
            for (int row = std::max(y - 2, 0); row <= std::min(y, image.height - 1); ++row)
                for (int column = std::max(x - 2, 0); column <= std::min(x, image.width - 1); ++column) {
                    const auto neighbour = image.at(column, row), part = neighbour >> 24;
                    alpha += part;
                    red += (neighbour >> 16 & 255) * part;
                    green += (neighbour >> 8 & 255) * part;
                    blue += (neighbour & 255) * part;
                }
            if (alpha) made.at(x, y) = red / alpha << 16 | green / alpha << 8 | blue / alpha;
        }
    return made;
}

// Two neighbouring pixels, as 8 bits per channel and as 16 bits, which leave room for multiplying by up to 256
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using PixelPair = std::uint16_t __attribute__((vector_size(16)));
inline PixelPair loadPair(const std::uint32_t* pixels) {
    Bytes bytes;
    std::memcpy(&bytes, pixels, sizeof bytes);
    return __builtin_convertvector(bytes, PixelPair);
}

// Narrows a range to the x for which from + x * step lies in [0, end).
void clipRange(std::int64_t from, std::int64_t step, std::int64_t end, glm::ivec2& range) {
    if (step < 0) {  // mirrored, so that the step is positive
        from = end - 1 - from;
        step = -step;
    }
    if (step == 0) {
        if (from < 0 || from >= end) range.y = range.x;
        return;
    }
    const auto stepsTo = [&](std::int64_t distance) { return distance <= 0 ? 0 : (distance + step - 1) / step; };
    range.x = static_cast<int>(std::clamp<std::int64_t>(stepsTo(-from), range.x, range.y));
    range.y = static_cast<int>(std::clamp<std::int64_t>(stepsTo(end - from), range.x, range.y));
}

// Fills a part of the screen with a rotated image. `first` is the position in the image that belongs to the part's
// first pixel; `right` and `down` are the steps in the image for each pixel to the right and down.
void fillRotated(SDL_Rect part, void* pixels, int pitch, const Image& image, vec2 first, vec2 right, vec2 down,
                 Colour tint) {
    using Fixed = glm::vec<2, std::int64_t>;  // 64 bits: if a picture is seen edge-on, a pixel is a step of thousands
    constexpr float fixedOne = 1 << 16;       // fractions of a pixel
    const Fixed step = right * fixedOne, end = Fixed(image.width - 1, image.height - 1) << Fixed(16);
    const PixelPair colour{tint.b, tint.g, tint.r, tint.a}, times = colour + (colour >> 7);  // 255 becomes 256
    for (int y = 0; y < part.h; ++y) {
        auto* row = reinterpret_cast<std::uint32_t*>(static_cast<char*>(pixels) + std::size_t(y) * pitch);
        std::memset(row, 0, part.w * sizeof *row);
        Fixed at = (first + down * float(y)) * fixedOne;
        glm::ivec2 seen(0, part.w);
        clipRange(at.x, step.x, end.x, seen);
        clipRange(at.y, step.y, end.y, seen);
        at += step * std::int64_t(seen.x);
        for (int x = seen.x; x < seen.y; ++x, at += step) {
            const auto* upper = &image.pixels[std::size_t(at.y >> 16) * image.width + (at.x >> 16)];
            const auto* lower = upper + image.width;
            if (!((upper[0] | upper[1] | lower[0] | lower[1]) >> 24)) continue;
            const auto across = static_cast<std::uint16_t>(at.x >> 8 & 255);
            const auto below = static_cast<std::uint16_t>(at.y >> 8 & 255);
            const PixelPair above = loadPair(upper), both = ((above << 8) + (loadPair(lower) - above) * below) >> 8;
            const PixelPair next = __builtin_shufflevector(both, both, 4, 5, 6, 7, 0, 1, 2, 3);
            const PixelPair sum = (both << 8) + (next - both) * across;
            const Bytes mixed = __builtin_convertvector((sum >> 8) * times >> 8, Bytes);
            std::memcpy(row + x, &mixed, sizeof *row);
        }
    }
}

// Returns the pressed button, which shrinks together with everything on it; null if there is none. A parent of the same
// size counts as the button.
const Object* findPressedButton() {
    const Object* button = Touch::held();
    if (button && button->parent() && button->parent()->size() == button->size()) button = button->parent();
    const bool isCover = button && std::max(button->size().x, button->size().y) > 1000;
    return isCover ? nullptr : button;  // a cover of the whole screen must not shrink
}
}

Painter::Painter(SDL_Renderer* renderer) : renderer_(renderer) {
    SDL_RendererInfo is;
    software_ = SDL_GetRendererInfo(renderer, &is) == 0 && is.flags & SDL_RENDERER_SOFTWARE;
}

void Painter::drawAll() {
    ++frame_;
    newPixels_ = 0;
    drawList_.collect();
    const auto* pressed = findPressedButton();
    const Camera* camera = nullptr;
    int clip = -2;  // different from the clip of any item, which is -1 or an index
    glm::vec4 area{0};
    for (const auto& item : drawList_.items) {
        if (!item.widget || item.alpha <= 0) continue;
        if (item.camera != camera) {
            camera = item.camera;
            view_ = camera->view();
            landscape_ = camera->seesWorld();
            light_ = landscape_ ? World::light() : Colour{};
            clip = -2;
        }
        if (item.clip != clip) {
            clip = item.clip;
            area = drawList_.visibleArea(item);
            clipTo(area);
        }
        setCurrent(item);
        if (isOutside(area)) continue;
        pressScale_ = 1;
        for (auto* above = pressed ? item.object : nullptr; above; above = above->parent())
            if (above == pressed) {
                pressScale_ = 0.95f;
                pressCentre_ = vec2(view_ * pressed->world()[3]);
            }
        item.widget->draw(*this);
    }
    SDL_RenderSetClipRect(renderer_, nullptr);
    backgrounds_.clear();
    for (const int frames : {3600, 300, 1})  // the longest unused first
        if (bytes_ > maxBytes) dropUnused(frames);
}

// Draws only within this area from now on: left, top, right, bottom.
void Painter::clipTo(glm::vec4 area) {
    const SDL_Rect box{rounded(area.x), rounded(area.y), std::max(0, rounded(area.z) - rounded(area.x)),
                       std::max(0, rounded(area.w) - rounded(area.y))};
    SDL_RenderSetClipRect(renderer_, &box);
}

// Returns whether the current object is invisible because it lies outside of this area.
bool Painter::isOutside(glm::vec4 area) const {
    constexpr float margin = 48;  // pixels around the object's box, for shadows
    const vec2 half = glm::abs(zoom_) * size_ / 2.f;
    const vec2 reach = (turned_ ? vec2(glm::length(half)) : half) + margin;
    return size_.x > 0 && (middle_.x + reach.x < area.x || middle_.y + reach.y < area.y ||
                           middle_.x - reach.x > area.z || middle_.y - reach.y > area.w);
}

void Painter::setCurrent(const DrawList::Item& item) {
    const auto m = view_ * item.object->world();
    size_ = item.object->size();
    middle_ = vec2(m[3]);
    right_ = vec2(m[0]);
    const vec2 up(m[1]);
    zoom_ = {glm::length(right_), glm::length(up)};
    const bool mirrored = right_.x * up.y > right_.y * up.x;
    if (mirrored) right_ = -right_;
    turned_ = std::abs(right_.y) > zoom_.x * 0.002f || up.y > 0;
    if (mirrored && !dynamic_cast<Label*>(item.widget)) zoom_.x = -zoom_.x;  // text stays readable
    alpha_ = item.alpha;
    tint_ = {};
}

// Returns whether a texture that was made at this zoom has the right size. A pixel more or less doesn't matter: so a
// breathing figure needs only a few textures. Rotated objects are scaled exactly, since that takes no more time.
bool Painter::fits(vec2 textureZoom) const {
    const vec2 zoom = glm::abs(zoom_), onePixel = turned_ ? vec2(0) : 1.f / size_;
    const vec2 tolerance = glm::clamp(onePixel, zoom * 0.004f, zoom * 0.06f);
    return glm::all(glm::lessThanEqual(glm::abs(textureZoom - zoom_), tolerance));
}

// Returns whether the object's last texture can be shown again, as it is or stretched.
bool Painter::isReusable(LastDrawing& last, CachedTexture& texture) const {
    const float pixels = std::abs(zoom_.x) * size_.x * zoom_.y * size_.y;
    const bool vast = pixels > vastPixels, mirrored = last.textureZoom.x * zoom_.x <= 0;
    if (last.size != size_) return false;
    if (software_ && pixels > largePixels && turned_ && !texture.turned) return false;
    if (fits(last.textureZoom)) return true;
    if (turned_ && isNear(last.textureZoom, zoom_, 0.06f)) return true;  // rotation blurs the finest lines anyway
    if (mirrored) return false;

    // While an object grows or shrinks, its texture is stretched. For a vast object this is so even if it changes
    // slowly, as when a camera zooms in: a new texture every few frames would stall the game.
    if (!isNear(last.zoom, zoom_, vast ? 0.0001f : 0.004f)) {
        last.zoom = zoom_;
        texture.lastResized = Clock::realNow();
        return true;
    }
    // A close-up is so short that the landscape needs no new texture for it.
    if (vast && landscape_ && zoom_.y > last.textureZoom.y * 1.2f &&
        Clock::realNow() - texture.lastResized < closeUpSecs)
        return true;
    return newPixels_ > maxNewPixels;  // of many objects that stop at once, only some get a new texture in each frame
}

glm::ivec2 Painter::chooseTextureSize(LastDrawing& last) {
    const bool moving = !isNear(last.zoom, zoom_) || std::min(std::abs(zoom_.x), zoom_.y) < 0.1f;
    last.zoom = last.textureZoom = zoom_;
    last.size = size_;
    // An object that is small or thin only for a moment, like a turning card, gets a texture in full size, which is
    // then stretched. An object that is small because the camera is far away doesn't.
    const float full = std::min(glm::length(vec2(view_[0])), 1.f);
    if (moving) {
        last.textureZoom = {std::copysign(std::max(std::abs(zoom_.x), full), zoom_.x), std::max(zoom_.y, full)};
        last.zoom = vec2(0);  // the first frame often has no motion yet: it must not count as being at rest
    }
    const vec2 size = glm::max(glm::abs(last.textureZoom) * size_, 0.f);
    const float smaller = longestSide / std::max({size.x, size.y, longestSide});
    last.textureZoom *= smaller;
    return {rounded(size.x * smaller), rounded(size.y * smaller)};
}

std::shared_ptr<CachedTexture> Painter::findTexture(const std::string& name) {
    const auto found = textures_.find(name);
    return found == textures_.end() ? nullptr : found->second;
}

std::shared_ptr<CachedTexture> Painter::addTexture(const std::string& name, Drawn drawn, glm::ivec2 box,
                                                   std::shared_ptr<const void> source) {
    auto texture = std::make_shared<CachedTexture>();
    drawn.crop();
    auto& image = drawn.image;
    if (zoom_.x < 0) {
        for (auto row = image.pixels.begin(); row != image.pixels.end(); row += image.width)
            std::reverse(row, row + image.width);
        drawn.left = image.width - drawn.left - box.x;
    }
    texture->turned = turned_;
    if (turned_ && image.width && image.height) {
        image = prepareForRotation(image);
        ++drawn.left;
        ++drawn.top;
    }
    texture->width = image.width;
    texture->height = image.height;
    texture->left = drawn.left;
    texture->top = drawn.top;
    newPixels_ += box.x * box.y;
    texture->boxWidth = box.x;
    texture->boxHeight = box.y;
    texture->source = std::move(source);
    if (image.width && image.height) {
        texture->solid = opaqueBox(image);
        texture->sdl =
            SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, image.width, image.height);
        SDL_UpdateTexture(texture->sdl, nullptr, image.pixels.data(), image.width * 4);
        SDL_SetTextureBlendMode(texture->sdl, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(texture->sdl, SDL_ScaleModeLinear);
    }
    bytes_ += image.pixels.size() * 4;
    if (software_ && turned_) texture->image = std::move(image);
    return textures_[name] = texture;
}

void Painter::dropUnused(std::uint64_t frames) {
    std::erase_if(textures_, [&](auto& one) {
        const bool old = one.second->lastDrawn + frames <= frame_;
        if (old) bytes_ -= std::size_t(one.second->width) * one.second->height * 4;
        return old;
    });
}

void Painter::copy(CachedTexture& texture, SDL_Rect from, int x, int y) {
    const SDL_Rect to{x + from.x, y + from.y, from.w, from.h};
    if (from.w > 0 && from.h > 0) SDL_RenderCopy(renderer_, texture.sdl, &from, &to);
}

// Returns the colour by which the object's colours are multiplied.
Colour Painter::modulation() const {
    const auto times = [](int a, int b) { return static_cast<std::uint8_t>(a * b / 255); };
    return {times(tint_.r, light_.r), times(tint_.g, light_.g), times(tint_.b, light_.b),
            static_cast<std::uint8_t>(std::min(alpha_, 1.f) * tint_.a * (lighten_ > 0 ? lighten_ : 1) + 0.5f)};
}

void Painter::modulate(SDL_Texture* texture) const {
    const auto by = modulation();
    SDL_SetTextureAlphaMod(texture, by.a);
    SDL_SetTextureColorMod(texture, by.r, by.g, by.b);
    SDL_SetTextureBlendMode(texture, lighten_ > 0 ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
}

bool Painter::fill(Colour colour, float fill) {
    const vec2 size = glm::abs(zoom_) * size_, screen = Screen::size();
    // A texture larger than the screen would take long to make, although only a part of it is visible.
    const bool vast = size.x * size.y > screen.x * screen.y;
    if ((turned_ && !vast) || pressScale_ != 1 || ((turned_ || zoom_.x < 0) && fill < 1)) return false;
    const auto by = modulation();
    const SDL_Color ink{Uint8(colour.r * by.r / 255), Uint8(colour.g * by.g / 255), Uint8(colour.b * by.b / 255),
                        Uint8(colour.a * by.a / 255)};
    if (!ink.a) return true;  // an invisible cover, which only takes touches, needs no drawing
    if (turned_ && software_) {
        CachedTexture plain;  // SDL's triangles take several times as long
        plain.image = Image(2, 2);
        std::ranges::fill(plain.image.pixels, colour.a << 24 | colour.r << 16 | colour.g << 8 | colour.b);
        drawRotatedInSoftware(plain, middle_, size, glm::normalize(right_));
        return true;
    }
    SDL_SetRenderDrawColor(renderer_, ink.r, ink.g, ink.b, ink.a);
    SDL_SetRenderDrawBlendMode(renderer_, ink.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    if (turned_) {
        const vec2 right = glm::normalize(right_) * size.x / 2.f, down = vec2(-right.y, right.x) * size.y / size.x;
        SDL_Vertex corners[4];
        const vec2 at[] = {middle_ - right - down, middle_ + right - down, middle_ - right + down,
                           middle_ + right + down};
        for (int i = 0; i < 4; ++i) corners[i] = {{at[i].x, at[i].y}, ink, {}};
        const int order[] = {0, 1, 2, 2, 1, 3};
        SDL_RenderGeometry(renderer_, nullptr, corners, 4, order, 6);
        return true;
    }
    const vec2 corner = middle_ - size / 2.f;
    const vec2 from = glm::clamp(corner, vec2(0), screen);
    const vec2 to = glm::clamp(corner + size * vec2(fill, 1), vec2(0), screen);
    const SDL_Rect box{rounded(from.x), rounded(from.y), rounded(to.x) - rounded(from.x),
                       rounded(to.y) - rounded(from.y)};
    if (SDL_RectEmpty(&box)) return true;
    if (software_ && ink.a < 255)
        fillTranslucent(box, ink);
    else
        SDL_RenderFillRect(renderer_, &box);
    return true;
}

// Fills a box with a translucent colour in software. SDL_RenderFillRect takes three times as long as copying an opaque
// texture translucently.
void Painter::fillTranslucent(SDL_Rect box, SDL_Color ink) {
    constexpr int side = 128;
    const auto [tile, isNew] =
        findBuffer(fmt::format("tile {} {} {}", ink.r, ink.g, ink.b), {side, side}, SDL_PIXELFORMAT_RGB888);
    if (isNew) {
        const std::vector<std::uint32_t> pixels(side * side, ink.r << 16 | ink.g << 8 | ink.b);
        SDL_UpdateTexture(tile, nullptr, pixels.data(), side * 4);
        SDL_SetTextureBlendMode(tile, SDL_BLENDMODE_BLEND);
    }
    SDL_SetTextureAlphaMod(tile, ink.a);
    for (int y = 0; y < box.h; y += side)
        for (int x = 0; x < box.w; x += side) {
            const SDL_Rect part{0, 0, std::min(side, box.w - x), std::min(side, box.h - y)};
            const SDL_Rect target{box.x + x, box.y + y, part.w, part.h};
            SDL_RenderCopy(renderer_, tile, &part, &target);
        }
}

// Returns the texture of this name and size, and whether it is new. Its pixels are set by the caller.
std::pair<SDL_Texture*, bool> Painter::findBuffer(const std::string& name, glm::ivec2 size, Uint32 format) {
    auto& buffer = textures_[fmt::format("{} {}x{}", name, size.x, size.y)];
    const bool isNew = !buffer;
    if (isNew) {
        buffer = std::make_shared<CachedTexture>();
        buffer->width = size.x;
        buffer->height = size.y;
        buffer->sdl = SDL_CreateTexture(renderer_, format, SDL_TEXTUREACCESS_STREAMING, size.x, size.y);
        bytes_ += std::size_t(size.x) * size.y * 4;
    }
    buffer->lastDrawn = frame_;
    return {buffer->sdl, isNew};
}

void Painter::stream(const Widget& widget, const Image& image, bool changed) {
    const auto [texture, isNew] =
        findBuffer(fmt::format("stream {}", fmt::ptr(&widget)), {image.width, image.height}, SDL_PIXELFORMAT_RGB888);
    if (changed || isNew) SDL_UpdateTexture(texture, nullptr, image.pixels.data(), image.width * 4);

    const vec2 box = glm::abs(zoom_) * size_, all(image.width, image.height);
    if (box.x < 1 || box.y < 1) return;
    const vec2 seen = box / std::max(box.x / all.x, box.y / all.y), lost = (all - seen) / 2.f, at = middle_ - box / 2.f;
    const SDL_Rect from{rounded(lost.x), rounded(lost.y), rounded(seen.x), rounded(seen.y)};
    const SDL_Rect to{rounded(at.x), rounded(at.y), rounded(box.x), rounded(box.y)};
    SDL_RenderCopy(renderer_, texture, &from, &to);
}

// `fill` is the fraction of the texture's width to show, from the left.
void Painter::drawTexture(CachedTexture& texture, const LastDrawing& last, float fill) {
    texture.lastDrawn = frame_;
    if (!texture.sdl || fill <= 0) return;
    modulate(texture.sdl);
    SDL_Rect from{0, 0, texture.width, texture.height};
    constexpr float leastWidth = 4;  // in pixels: a bar that isn't empty must not look empty
    fill = std::max(fill, leastWidth / texture.boxWidth);
    const auto edge = [&](float part) {
        return std::clamp(rounded(texture.left + texture.boxWidth * part), 0, texture.width);
    };
    if (fill < 1 && zoom_.x > 0) from.w = edge(fill);
    if (fill < 1 && zoom_.x < 0) {
        from.x = edge(1 - fill);
        from.w -= from.x;
    }
    const bool asMade = fits(last.textureZoom);
    if (asMade && !turned_ && pressScale_ == 1) return drawUnscaled(texture, from);
    // Exactly 1 if the texture has the right size: a rounding error would cause a slow stretch.
    const vec2 scale = asMade ? vec2(pressScale_) : zoom_ / last.textureZoom * pressScale_;
    const vec2 middle = pressCentre_ + (middle_ - pressCentre_) * pressScale_;
    // From the centre of the box to the centre of the visible part
    const vec2 offset = vec2(from.x + from.w / 2.f - texture.left - texture.boxWidth / 2.f,
                             from.h / 2.f - texture.top - texture.boxHeight / 2.f) *
                        scale;
    turned_ ? drawRotated(texture, from, middle, offset, scale) : drawStretched(texture, from, middle + offset, scale);
}

void Painter::drawUnscaled(CachedTexture& texture, SDL_Rect from) {
    const int x = rounded(middle_.x - texture.boxWidth / 2.f) - texture.left;
    const int y = rounded(middle_.y - texture.boxHeight / 2.f) - texture.top;
    const auto& solid = texture.solid;
    if (!solid.w || isTranslucent() || from.w < texture.width || lighten_ > 0) return copy(texture, from, x, y);
    // Only the edges need blending.
    const int right = solid.x + solid.w, bottom = solid.y + solid.h;
    for (const SDL_Rect edge : {SDL_Rect{0, 0, from.w, solid.y},
                                {0, bottom, from.w, from.h - bottom},
                                {0, solid.y, solid.x, solid.h},
                                {right, solid.y, from.w - right, solid.h}})
        copy(texture, edge, x, y);
    SDL_SetTextureBlendMode(texture.sdl, SDL_BLENDMODE_NONE);
    copy(texture, solid, x, y);
    SDL_SetTextureBlendMode(texture.sdl, SDL_BLENDMODE_BLEND);
}

void Painter::drawStretched(CachedTexture& texture, SDL_Rect from, vec2 middle, vec2 scale) {
    vec2 size = vec2(from.w, from.h) * scale, at = middle - size / 2.f;
    // Stretching takes time and memory also for pixels beyond the screen, so only the visible part is stretched. It
    // gets one more pixel than is seen, since its size is rounded down.
    if (const vec2 screen = Screen::size(); size.x > screen.x || size.y > screen.y) {
        const vec2 all(from.w, from.h), first = glm::clamp(glm::floor(-at / scale), vec2(0), all);
        const vec2 seen = glm::clamp(glm::ceil((screen - at) / scale) + 1.f, first, all) - first;
        from = {from.x + rounded(first.x), rounded(first.y), rounded(seen.x), rounded(seen.y)};
        if (SDL_RectEmpty(&from)) return;
        at += first * scale;
        size = seen * scale;
    }
    if (texture.solid.w == texture.width && texture.solid.h == texture.height && !isTranslucent() && lighten_ <= 0)
        SDL_SetTextureBlendMode(texture.sdl, SDL_BLENDMODE_NONE);  // opaque: stretched straight into the picture
    const SDL_FRect to{at.x, at.y, size.x, size.y};
    SDL_RenderCopyF(renderer_, texture.sdl, &from, &to);
}

void Painter::drawRotated(CachedTexture& texture, SDL_Rect from, vec2 middle, vec2 offset, vec2 scale) {
    const float angle = std::atan2(right_.y, right_.x);
    const vec2 right(std::cos(angle), std::sin(angle)), down(-right.y, right.x);
    middle += right * offset.x + down * offset.y;
    if (from.w == texture.width && texture.image.width) return drawRotatedInSoftware(texture, middle, scale, right);
    const vec2 size = vec2(from.w, from.h) * scale, at = middle - size / 2.f;
    const SDL_FRect to{at.x, at.y, size.x, size.y};
    SDL_RenderCopyExF(renderer_, texture.sdl, &from, &to, glm::degrees(angle), nullptr, SDL_FLIP_NONE);
}

// Draws a rotated texture in software. SDL takes three times as long: it also rotates what is transparent or unseen.
void Painter::drawRotatedInSoftware(const CachedTexture& texture, vec2 middle, vec2 scale, vec2 right) {
    const auto& image = texture.image;
    const vec2 screen = Screen::size(), down(-right.y, right.x), all(image.width, image.height);
    const vec2 box = all * scale, reach = (glm::abs(right) * box.x + glm::abs(down) * box.y) / 2.f;
    const glm::ivec2 first = glm::clamp(glm::floor(middle - reach), vec2(0), screen);
    const glm::ivec2 size = glm::ivec2(glm::clamp(glm::ceil(middle + reach), vec2(0), screen)) - first;
    if (std::min(box.x, box.y) < 1 || size.x <= 0 || size.y <= 0) return;
    auto* buffer = findBuffer("rotation buffer", screen, SDL_PIXELFORMAT_ARGB8888).first;
    const SDL_Rect part{0, 0, size.x, size.y}, target{first.x, first.y, size.x, size.y};
    void* pixels = nullptr;
    int pitch = 0;
    if (SDL_LockTexture(buffer, &part, &pixels, &pitch) != 0) return;
    const vec2 offset = vec2(first) + 0.5f - middle;
    fillRotated(part, pixels, pitch, image,
                vec2(glm::dot(offset, right), glm::dot(offset, down)) / scale + (all - 1.f) / 2.f,
                vec2(right.x, down.x) / scale, vec2(right.y, down.y) / scale, modulation());
    SDL_UnlockTexture(buffer);
    SDL_SetTextureBlendMode(buffer, lighten_ > 0 ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
    SDL_RenderCopy(renderer_, buffer, &part, &target);
}

// Only the visible part counts: the rows of a list continue, unseen, below what lies beside it.
void Painter::addBackground(Colour ink) {
    SDL_Rect seen;
    SDL_RenderGetClipRect(renderer_, &seen);
    const vec2 half = glm::abs(zoom_) * size_ / 2.f, first(seen.x, seen.y), last = first + vec2(seen.w, seen.h);
    backgrounds_.push_back({glm::max(middle_ - half, first), glm::min(middle_ + half, last), ink});
}

Colour Painter::ink(bool outlined) const {
    SDL_Rect seen;
    SDL_RenderGetClipRect(renderer_, &seen);
    const vec2 first(seen.x, seen.y), at = glm::clamp(middle_, first, first + vec2(seen.w, seen.h));
    for (auto background = backgrounds_.rbegin(); background != backgrounds_.rend() && !outlined; ++background)
        if (glm::all(glm::greaterThanEqual(at, background->from)) && glm::all(glm::lessThanEqual(at, background->to)))
            return background->ink;
    return Colour::hex(0xFFF8E7);
}
