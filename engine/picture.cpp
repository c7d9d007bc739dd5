#include <fmt/format.h>

#include <cmath>

#include "art.h"
#include "image.h"
#include "inspection.h"
#include "painter.h"

namespace {
Picture::Files& fileSource() {
    static auto* files = new Picture::Files;
    return *files;
}

// Drawings keep their proportions. If an object is squashed, its picture is drawn in the right proportions first, then
// squashed: otherwise it would spring back as soon as the object stops moving.
Drawn drawSquashed(const std::string& name, vec2 box, int w, int h, float unit) {
    const vec2 zoom = vec2(w, h) / glm::max(box, 1.f);
    const float smaller = std::min(zoom.x, zoom.y), larger = std::max(zoom.x, zoom.y);
    if (smaller > larger * 0.99f || std::min(w, h) < 8) return Art::draw(name, w, h, unit);
    // While a figure breathes, its mean size stays the same: so one drawing serves all of its shapes.
    const float scale = smaller > larger * 0.9f ? (smaller + larger) / 2 : larger;
    auto drawn = Art::draw(name, int(std::lround(box.x * scale)), int(std::lround(box.y * scale)), scale);
    const auto part = [](int length, float by) { return int(std::lround(float(length) * by)); };
    const vec2 by = zoom / scale;
    drawn.image = drawn.image.scaled(part(drawn.image.width, by.x), part(drawn.image.height, by.y));
    drawn.left = part(drawn.left, by.x);
    drawn.top = part(drawn.top, by.y);
    return drawn;
}
}

void Picture::setFileSource(Files source) { fileSource() = std::move(source); }

bool Inspection::hasArt(const Picture& picture) {
    return Art::has(picture.name()) || (fileSource() && fileSource()(picture.object(), picture.name()));
}

void Picture::name(std::string_view name) {
    if (name_ == name) return;
    name_ = name;
    cell_ = -1;
    image_ = nullptr;
    searched_ = false;
    changed();
}
void Picture::cell(int number) {
    if (cell_ == number) return;
    name(std::to_string(number));
    cell_ = number;
}
void Picture::image(std::shared_ptr<const Image> image) {
    if (image_ == image) return;
    image_ = std::move(image);
    searched_ = true;
    changed();
}
void Picture::part(float x, float y, float w, float h) {
    const float part[] = {x, y, w, h};
    if (std::equal(part, part + 4, part_)) return;
    std::copy_n(part, 4, part_);
    changed();
}
void Picture::fill(float part) { fill_ = std::clamp(part, 0.f, 1.f); }

void Picture::draw(Painter& painter) {
    if (name_.empty() && !image_) return;
    if (!std::exchange(searched_, true) && fileSource()) image_ = fileSource()(object(), name_);
    painter.tint(tint_);
    if (const auto ink = image_ ? Colour{0, 0, 0, 0} : Art::ink(name_); ink.a) painter.addBackground(ink);
    if (const auto colour = image_ ? std::nullopt : Art::flatColour(name_); colour && painter.fill(*colour, fill_))
        return;
    const auto part = [&](const Image& from) {
        const auto at = [](float share, int of) { return static_cast<int>(std::lround(share * of)); };
        return from.part(at(part_[0], from.width), at(part_[1], from.height), at(part_[2], from.width),
                         at(part_[3], from.height));
    };
    const bool whole = part_[0] == 0 && part_[1] == 0 && part_[2] == 1 && part_[3] == 1;
    painter.draw(
        lastDrawing_,
        [&] {
            return fmt::format("{}{} {} {} {} {}", fmt::ptr(image_.get()), name_, part_[0], part_[1], part_[2],
                               part_[3]);
        },
        [&](int w, int h, float unit) -> Drawn {
            if (image_) return {(whole ? *image_ : part(*image_)).scaled(w, h)};
            if (whole) return drawSquashed(name_, size(), w, h, unit);
            const int wide = int(w / std::max(part_[2], 0.01f)), high = int(h / std::max(part_[3], 0.01f));
            return {part(Art::draw(name_, wide, high, unit).image).scaled(w, h)};
        },
        fill_, image_);
}
