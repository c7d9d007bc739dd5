#include <fmt/format.h>

#include "inspection.h"
#include "look.h"
#include "painter.h"
#include "text_rendering.h"

namespace {
constexpr int minFontSize = 15;  // the smallest readable font size

auto& textSource() {
    static auto* texts = new std::function<std::pair<std::string, int>(int)>;
    return *texts;
}

// A title has large letters and a single line. Longer texts are easier to read in the plain font.
bool isTitle(const Label& label) {
    return label.fontSize() >= 26 && label.size().y < 2 * TextRendering::lineHeight * float(label.fontSize());
}

TextRendering::Style styleOf(const Label& label) {
    return {.fontSize = float(label.fontSize()),
            .smallest = minFontSize,
            .title = isTitle(label),
            .width = static_cast<int>(label.size().x),
            .height = static_cast<int>(label.size().y)};
}

// Draws text on a tag that is as wide as the text, aligned in the box like the text itself.
Drawn drawOnTag(std::string_view text, TextRendering::Style style, float unit) {
    const int box = style.width, margin = std::lround(7 * unit);
    style.width = box - 2 * margin;
    const auto type = TextRendering::draw(text, style);
    const int width = std::min(box, int(TextRendering::measure(text, style).x) + 2 * margin);
    const int left = style.align == Align::left ? 0 : style.align == Align::right ? box - width : (box - width) / 2;
    auto tag = Look::draw("tag", width, style.height, unit);
    tag.image.blend(type.image, tag.left + margin - type.left - left, tag.top - type.top);
    tag.left -= left;
    return tag;
}
}

void Label::setTextSource(std::function<std::pair<std::string, int>(int)> from) { textSource() = std::move(from); }

void Label::refreshText() {
    if (!textId_) return;
    const int own = ownFontSize_ ? fontSize_ : 0;
    showText(textId_);
    if (own) fontSize(own);
}

void Label::showText(int id) {
    textId_ = id;
    const auto [text, fontSize] = textSource() ? textSource()(id) : std::pair(fmt::format("#{}", id), 0);
    set(text);
    if (fontSize > 0) this->fontSize(fontSize);
    ownFontSize_ = false;
}

void Label::type(std::string_view whole, std::size_t end) {
    textId_ = 0;
    set(std::string(whole.substr(0, end)), std::string(whole.substr(end)));
}

void Label::set(std::string text, std::string rest) {
    if (text_ == text && rest_ == rest) return;
    text_ = std::move(text);
    rest_ = std::move(rest);
    changed();
}
void Label::fontSize(int size) {
    if (fontSize_ != size) changed();
    fontSize_ = size;
    ownFontSize_ = true;
}
void Label::align(Align align) {
    if (align_ != align) changed();
    align_ = align;
}
void Label::outlined(Colour rim) {
    if (!(outline_ == rim)) changed();
    outline_ = rim;
}
void Label::tagged() {
    tagged_ = true;
    changed();
}

vec2 Label::textSize() const { return TextRendering::measure(text_, styleOf(*this)); }
bool Inspection::fits(const Label& label) { return TextRendering::fits(label.text(), styleOf(label)); }
std::string Label::cutAt(float width) const { return TextRendering::cut(text_, float(fontSize_), width); }

void Label::draw(Painter& painter) {
    if (text_.empty()) return;
    const bool plain = tint_ == Colour{};
    const auto ink = plain ? painter.ink(outline_.a) : Colour{tint_.r, tint_.g, tint_.b};
    const bool onDark = tagged_ || (plain && ink.r > 128);
    if (!(ink == ink_)) changed();
    ink_ = ink;
    painter.tint({255, 255, 255, tint_.a});
    painter.draw(
        lastDrawing_,
        [&] {
            auto rgba = [](Colour c) { return std::uint32_t(c.r << 24 | c.g << 16 | c.b << 8 | c.a); };
            return fmt::format("\"{}\"{}\" {} {:x} {:x} {} {} {}", text_, rest_, fontSize_, rgba(ink_), rgba(outline_),
                               int(align_), onDark, tagged_);
        },
        [&](int w, int h, float unit) {
            const TextRendering::Style style{.fontSize = fontSize_ * unit,
                                             .smallest = minFontSize * unit,
                                             .ink = ink_,
                                             .halo = outline_,
                                             .align = align_,
                                             .title = isTitle(*this),
                                             .onDark = onDark,
                                             .width = w,
                                             .height = h,
                                             .typed = text_.size()};
            return tagged_ ? drawOnTag(text_, style, unit) : TextRendering::draw(text_ + rest_, style);
        });
}
