#include "look.h"

#include <charconv>
#include <cmath>
#include <map>
#include <sstream>

#include "assets.h"
#include "log.h"
#include "number.h"

namespace {
struct Edge {  // width 0: there is none
    float width = 0;
    Colour colour;
};
// The style of a piece, as look.txt describes it. All sizes are in canvas units.
struct Style {
    Colour top, bottom;
    bool across = false;     // the colours run from left to right
    float round = 0;         // radius of the corners
    Edge rim, line;          // outer border; a line inside it
    Edge light, shade;       // highlight and shade, along the upper and lower inner edge
    Edge brass;              // fittings at the corners
    Edge grain;              // wood grain; width: distance between its strokes
    Edge shadow, soft;       // a hard shadow; a blurred one
    float sink = 0;          // how far the soft shadow is moved down
    Colour ink{0, 0, 0, 0};  // of text on top; transparent: this style sets none
};

bool colour(const std::string& word, Colour& to) {
    const auto value = parseNumber<std::uint32_t>(word, 16);
    if (!value || (word.size() != 6 && word.size() != 8)) return false;
    to = word.size() == 6 ? Colour::hex(*value) : Colour::hex(*value >> 8, *value & 255);
    return true;
}

// Reads what follows the name in a line such as "card  fill FFF6DF EED9AE  round 16  rim 2 8B6B43  shadow 3 3B2A1955".
bool read(std::istringstream& facts, Style& style) {
    const std::map<std::string_view, Edge*> edges{
        {"rim", &style.rim},     {"line", &style.line},   {"light", &style.light},   {"shade", &style.shade},
        {"brass", &style.brass}, {"grain", &style.grain}, {"shadow", &style.shadow}, {"soft", &style.soft}};
    for (std::string fact, word; facts >> fact;) {
        if (fact == "fill" || fact == "across") {
            style.across = fact == "across";
            if (!(facts >> word) || !colour(word, style.top) || !(facts >> word) || !colour(word, style.bottom))
                return false;
        } else if (fact == "round") {
            if (!(facts >> style.round)) return false;
        } else if (fact == "ink") {
            if (!(facts >> word) || !colour(word, style.ink)) return false;
        } else if (const auto edge = edges.find(fact); edge != edges.end()) {
            if (!(facts >> edge->second->width >> word)) return false;
            if (fact == "soft" &&
                (std::from_chars(word.data(), word.data() + word.size(), style.sink), !(facts >> word)))
                return false;
            if (!colour(word, edge->second->colour)) return false;
        } else
            return false;
    }
    return true;
}

using Styles = std::map<std::string, Style, std::less<>>;

Styles read(const std::string& text, std::vector<Layout::Fault>& faults) {
    Styles all;
    std::istringstream lines(text);
    int number = 0;
    for (std::string line, name; std::getline(lines, line);) {
        ++number;
        std::istringstream facts(line);
        if (!(facts >> name) || name[0] == '#') continue;
        if (Style style; !read(facts, style))
            faults.push_back({number, "the parameters of " + name + " are invalid"});
        else if (!all.emplace(name, style).second)
            faults.push_back({number, name + " is defined twice"});
    }
    return all;
}

const Styles& styles() {
    static const Styles all = [] {
        const auto* text = Assets::builtin<std::string>("look");
        std::vector<Layout::Fault> faults;
        auto styles = read(text ? *text : "", faults);
        for (auto& fault : faults) Log::error("look.txt, line {}: {}", fault.line, fault.reason);
        if (styles.empty())
            Log::error("look.txt is missing, or defines nothing: boards, buttons and cards can't be drawn");
        return styles;
    }();
    return all;
}

struct Premultiplied {
    float r, g, b, a;  // colours multiplied by alpha
    Premultiplied(float r, float g, float b, float a) : r(r), g(g), b(b), a(a) {}
    Premultiplied(Colour c, float coverage = 1) : a(c.a / 255.f * coverage) {
        r = c.r * a;
        g = c.g * a;
        b = c.b * a;
    }
    void blend(const Premultiplied& over) {
        const float rest = 1 - over.a;
        r = over.r + r * rest;
        g = over.g + g * rest;
        b = over.b + b * rest;
        a = over.a + a * rest;
    }
    std::uint32_t toPixel() const {
        if (a < 0.002f) return 0;
        auto byte = [](float v) { return std::uint32_t(std::clamp(v + 0.5f, 0.f, 255.f)); };
        return byte(a * 255) << 24 | byte(r / a) << 16 | byte(g / a) << 8 | byte(b / a);
    }
};

// Returns the part of a pixel that a shape covers. distance: from the edge of the shape, in pixels; negative inside.
float coverage(float distance) { return std::clamp(0.5f - distance, 0.f, 1.f); }

// Draws wood grain within a box of left, top, right and bottom: strokes that swell and thin out again and again.
void drawGrain(Drawn& drawn, glm::vec4 box, float spacing, Colour colour) {
    for (float x = std::ceil(box.x); x < box.z - 1; ++x) {
        const float bent = std::sin(x / spacing / 7) * spacing / 5;
        for (float y = box.y + spacing / 2; y < box.w - spacing / 4; y += spacing) {
            const float thick = 0.13f * spacing * std::sin(x / spacing / 4 + y * y / spacing / spacing * 2.4f);
            for (float at = std::floor(y + bent - thick); at <= y + bent + thick; ++at) {
                auto& pixel = drawn.image.at(drawn.left + int(x), drawn.top + int(at));
                Premultiplied wood(Colour::hex(pixel & 0xFFFFFF));
                wood.blend({colour, coverage(std::abs(at + 0.5f - y - bent) - thick)});
                pixel = wood.toPixel();
            }
        }
    }
}

// Draws a piece for a box of w x h pixels. The members after `unit` are the measures of its style in pixels. Points are
// counted from the upper left corner of the box.
struct PiecePainter {
    const Style& style;
    int w, h;
    float unit;  // pixels per canvas unit

    float fullHeight = h + style.shade.width * unit / 2;  // half of the shade hangs below the box
    float half[2] = {w / 2.f, fullHeight / 2};
    float round = std::min({style.round * unit, half[0], half[1]});
    bool circle = round > 0.8f * std::min(half[0], half[1]);
    float rim = style.rim.width * unit;
    float line = rim + style.line.width * unit;  // from the edge of the piece to the inner edge of the line
    float light = style.light.width * unit, shade = style.shade.width * unit;
    float brass = 3 * style.brass.width * unit < std::min(half[0], half[1]) ? style.brass.width * unit : 0;
    float drop = style.shadow.width * unit;                          // how far the hard shadow falls
    float blur = style.soft.width * unit, sink = style.sink * unit;  // of the soft shadow

    // A hand-drawn look: the corners differ slightly in roundness, and the rim is thicker at the lower right.
    float roundness[4] = {1.15f, 0.85f, 0.9f, 1.1f};
    float extraRim = circle ? 0 : rim * 0.2f;

    Drawn draw() const {
        Drawn drawn;
        drawn.left = int(std::ceil(blur));
        drawn.top = int(std::ceil(std::max(0.f, blur - sink)));
        const int below = int(std::ceil(fullHeight - h + std::max(drop, blur ? blur + sink : 0)));
        drawn.image = Image(w + 2 * drawn.left, drawn.top + h + below);
        for (int y = 0; y < drawn.image.height; ++y) drawRow(drawn, y);
        if (const float grain = style.grain.width * unit)
            drawGrain(drawn, {rim, rim + light, w - rim, fullHeight - rim - shade}, grain, style.grain.colour);
        return drawn;
    }

private:
    // Draws a row of the image. Between the corners, all of its pixels are the same, unless the colours run across.
    void drawRow(Drawn& drawn, int y) const {
        const auto drawPixels = [&](int from, int to) {
            for (int x = from; x < to; ++x)
                drawn.image.at(drawn.left + x, y) = pixelAt(x + 0.5f, y - drawn.top + 0.5f).toPixel();
        };
        const int corner = int(std::ceil(std::max({round * 1.15f, line, brass}) + blur)) + 1;
        const int first = style.across ? w : std::min(corner, w), last = std::max(first, w - corner);
        drawPixels(-drawn.left, first);
        if (last > first)
            std::fill_n(&drawn.image.at(drawn.left + first, y), last - first,
                        drawn.image.at(drawn.left + first - 1, y));
        drawPixels(last, w + drawn.left);
    }

    Premultiplied pixelAt(float x, float y) const {
        const float inside = coverage(distance(x, y));
        auto pixel = inside < 1 ? shadowAt(x, y, inside) : Premultiplied(0, 0, 0, 0);
        if (!inside) return pixel;
        auto face = faceAt(x, y);
        face.r *= inside;
        face.g *= inside;
        face.b *= inside;
        face.a *= inside;
        pixel.blend(face);
        return pixel;
    }

    // Returns a point's distance from the edge of the piece, reduced by `inset` on all sides; negative inside.
    float distance(float x, float y, float inset = 0) const {
        const float corner = circle ? 1 : roundness[(x > half[0]) + 2 * (y > half[1])];
        const float r = std::max(0.f, round * corner - inset);
        const float dx = std::abs(x - half[0]) - half[0] + inset + r, dy = std::abs(y - half[1]) - half[1] + inset + r;
        if (dx <= 0 || dy <= 0) return std::max(dx, dy) - r;
        return std::sqrt(dx * dx + dy * dy) - r;
    }

    // `inside` is the part of the pixel that the piece covers.
    Premultiplied shadowAt(float x, float y, float inside) const {
        Premultiplied pixel(0, 0, 0, 0);
        if (blur) {
            const float strength = std::clamp((blur - distance(x, y - sink)) / (2 * blur), 0.f, 1.f);
            pixel.blend({style.soft.colour, strength * strength * (3 - 2 * strength)});
        }
        if (drop)  // not visible through a translucent piece
            pixel.blend({style.shadow.colour, coverage(distance(x, y - drop)) * (style.top.a == 255 ? 1 : 1 - inside)});
        return pixel;
    }

    Premultiplied faceAt(float x, float y) const {
        auto face = fillColour(style.across ? x / w : (y - rim) / (fullHeight - 2 * rim));
        const float innerX = x + extraRim, innerY = y + extraRim;
        const float within = rim ? coverage(distance(innerX, innerY, rim)) : 1;  // the part that isn't rim
        if (light) face.blend({style.light.colour, within * (1 - coverage(distance(innerX, innerY - light, rim)))});
        if (shade) face.blend({style.shade.colour, within * (1 - coverage(distance(innerX, innerY + shade, rim)))});
        if (line > rim) face.blend({style.line.colour, 1 - coverage(distance(innerX, innerY, line))});
        if (brass) addFitting(face, x, y);
        if (rim) face.blend({style.rim.colour, 1 - within});
        return face;
    }

    // Returns the colour between the two of the style. part: 0 at the top or left, 1 at the bottom or right.
    Premultiplied fillColour(float part) const {
        const auto mix = [&](std::uint8_t a, std::uint8_t b) { return a + (b - a) * std::clamp(part, 0.f, 1.f); };
        const float a = mix(style.top.a, style.bottom.a) / 255;
        return {mix(style.top.r, style.bottom.r) * a, mix(style.top.g, style.bottom.g) * a,
                mix(style.top.b, style.bottom.b) * a, a};
    }

    // Adds the brass fitting of the nearest corner: a triangle with a dark edge and a nail.
    void addFitting(Premultiplied& face, float x, float y) const {
        const float left = std::min(x, w - x), up = std::min(y, fullHeight - y), nail = brass * 0.38f;
        face.blend({style.rim.colour, coverage(left + up - brass - rim * 0.7f)});
        face.blend({style.brass.colour, coverage(left + up - brass)});
        face.blend({style.rim.colour, coverage(std::hypot(left - nail, up - nail) - brass * 0.07f)});
    }
};
}

void Drawn::crop() {
    auto box = image.visible();
    if (!box.right) {
        image = {};
        return;
    }
    // One transparent pixel stays, so that the edges are smooth when they are rotated or stretched.
    box = {std::max(box.left - 1, 0), std::max(box.top - 1, 0), std::min(box.right + 1, image.width),
           std::min(box.bottom + 1, image.height)};
    if (box.right - box.left >= image.width && box.bottom - box.top >= image.height) return;
    image = image.part(box.left, box.top, box.right - box.left, box.bottom - box.top);
    left -= box.left;
    top -= box.top;
}

bool Look::has(std::string_view piece) { return styles().find(piece) != styles().end(); }
Colour Look::ink(std::string_view piece) {
    const auto found = styles().find(piece);
    return found == styles().end() ? Colour{0, 0, 0, 0} : found->second.ink;
}

std::optional<Colour> Look::flatColour(std::string_view piece) {
    const auto found = styles().find(piece);
    if (found == styles().end()) return {};
    const auto& style = found->second;
    const bool edges = style.round || style.rim.width || style.line.width || style.light.width || style.shadow.width ||
                       style.soft.width;
    return style.top == style.bottom && !edges ? std::optional(style.top) : std::nullopt;
}

std::vector<std::string> Look::check(const std::string& text, std::vector<Layout::Fault>& faults) {
    std::vector<std::string> names;
    for (auto& [name, style] : read(text, faults)) names.push_back(name);
    return names;
}

Drawn Look::draw(std::string_view piece, int w, int h, float unit) {
    const auto found = styles().find(piece);
    return found == styles().end() ? Drawn{} : PiecePainter{found->second, w, h, unit}.draw();
}
