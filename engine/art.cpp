#include "art.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <map>
#include <sstream>

#include "assets.h"
#include "figure.h"
#include "log.h"
#include "text_rendering.h"

namespace {
// Calls f for each line of art.txt, such as "wolf Monster_12 40..44 🐺": names and icon numbers, then what they show.
template <class F>
void eachLine(const std::string& text, F f) {
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        std::istringstream facts(line);
        std::vector<std::string> names;
        for (std::string word; facts >> word;) names.push_back(word);
        if (names.empty() || names[0][0] == '#') continue;
        const auto art = names.back();
        names.pop_back();
        f(number, names, art);
    }
}

const std::map<std::string, std::string>& aliases() {
    static const auto all = [] {
        const auto* text = Assets::builtin<std::string>("art");
        return Art::names(text ? *text : "");
    }();
    return all;
}

bool isColour(const std::string& word) {
    return (word.size() == 6 || word.size() == 8) && word.find_first_not_of("0123456789ABCDEFabcdef") == word.npos;
}

const std::string& resolveAlias(const std::string& name) {
    const auto found = aliases().find(name);
    return found == aliases().end() ? name : found->second;
}

// Returns the file for the part of a name before the slash. What follows the slash is a soldier's rank ("leaf/5"), a
// limb of a figure ("leaf/arm", "leaf/5/arm"), the colour of the light on a drawing ("pine/FFE29A"), or the colour of a
// background ("ring/FFE29A").
const std::string* file(const char* folder, const std::string& name) {
    return Assets::builtin<std::string>(folder + name.substr(0, name.find('/')));
}

struct Suffix {
    int rank = 0;
    std::string part;  // a limb, "face", "whole", or the colour of the light
};
Suffix suffixOf(const std::string& name) {
    Suffix suffix;
    std::istringstream words(name);
    std::string word;
    std::getline(words, word, '/');
    while (std::getline(words, word, '/'))
        if (word.size() == 1 && std::isdigit(static_cast<unsigned char>(word[0])))
            suffix.rank = word[0] - '0';
        else
            suffix.part = word;
    return suffix;
}

// Figures are drawn again whenever they move. So what they wear at a rank is worked out only once.
const std::string& cachedAtRank(const std::string& svg, int rank) {
    // By the hash of the drawing; empty: the rank changes nothing.
    static std::map<std::pair<std::size_t, int>, std::string> changed;
    const auto [found, isNew] = changed.try_emplace({std::hash<std::string>()(svg), rank});
    if (isNew)
        if (auto shown = Figure::atRank(svg, rank); shown != svg) found->second = std::move(shown);
    return found->second.empty() ? svg : found->second;
}

const std::string* drawing(const std::string& name) {
    for (auto& one : {name, resolveAlias(name.substr(0, name.find('/')))})
        for (auto* folder : {"things/", "figures/"})
            if (const auto* found = file(folder, one)) return &cachedAtRank(*found, suffixOf(name).rank);
    return nullptr;
}

void applyLight(Image& image, std::uint32_t light) {
    const auto part = [&](std::uint32_t pixel, int at) {
        return (pixel >> at & 255) * (light >> at & 255) / 255 << at;
    };
    for (auto& pixel : image.pixels) pixel = (pixel & 0xFF000000) | part(pixel, 16) | part(pixel, 8) | part(pixel, 0);
}

std::string paint(const std::string& colour, std::string_view attribute = "fill") {
    if (colour.size() != 8 || !isColour(colour)) return "#" + colour;
    return fmt::format("#{}\" {}-opacity=\"{}", colour.substr(0, 6), attribute,
                       std::stoi(colour.substr(6), nullptr, 16) / 255.f);
}

// A gradient that fades along a cosine: a linear one would show an edge at the rim and in the middle.
std::string lightGradient(int number, const std::string& colour, float x, float y, float w, float h) {
    constexpr int steps = 12;
    const float full = colour.size() == 8 && isColour(colour) ? std::stoi(colour.substr(6), nullptr, 16) / 255.f : 1;
    auto gradient = fmt::format(
        R"_(<radialGradient id="g{}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="1" gradientTransform="matrix({} 0 0 {} {} {})">)_",
        number, w, h, x, y);
    for (int i = 0; i <= steps; ++i)
        gradient += fmt::format(R"_(<stop offset="{:.4f}" stop-color="#{}" stop-opacity="{:.4f}"/>)_", float(i) / steps,
                                colour.substr(0, 6), full * (0.5f + 0.5f * std::cos(3.14159265f * i / steps)));
    return gradient + "</radialGradient>";
}

// Adds a shape of a background to an SVG: gradients to `defs`, the shape itself to `body`. `facts` is the rest of its
// line. Returns false if the line is invalid.
bool addShape(const std::string& kind, std::istringstream& facts, int number, std::string& defs, std::string& body) {
    std::string colour, rest;
    char comma = 0;
    float x = 0, y = 0, w = 0, h = 0;
    bool valid = true;
    if (kind == "sky") {  // colours, each with its distance from the top in percent
        defs += fmt::format(
            R"_(<linearGradient id="g{}" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="720">)_", number);
        while (valid && facts >> colour && (valid = facts >> y && isColour(colour)))
            defs += fmt::format(R"_(<stop offset="{}" stop-color="#{}"/>)_", y / 100, colour);
        defs += "</linearGradient>";
        body += fmt::format(R"_(<rect width="1280" height="720" fill="url(#g{})"/>)_", number);
    } else if (kind == "disc") {
        valid = bool(facts >> colour >> x >> comma >> y >> w);
        body += fmt::format(R"_(<circle cx="{}" cy="{}" r="{}" fill="{}"/>)_", x, y, w, paint(colour));
    } else if (kind == "oval") {
        valid = bool(facts >> colour >> x >> comma >> y >> w >> comma >> h);
        body += fmt::format(R"_(<ellipse cx="{}" cy="{}" rx="{}" ry="{}" fill="{}"/>)_", x, y, w, h, paint(colour));
    } else if (kind == "light") {  // an oval that fades out from its centre, or a path filled in this way
        valid = bool(facts >> colour >> x >> comma >> y >> w >> comma >> h);
        std::getline(facts, rest);
        defs += lightGradient(number, colour, x, y, w, h);
        body += rest.empty() ? fmt::format(R"_(<ellipse cx="{}" cy="{}" rx="{}" ry="{}" fill="url(#g{})"/>)_", x, y, w,
                                           h, number)
                             : fmt::format(R"_(<path d="{}" fill="url(#g{})"/>)_", rest, number);
    } else if (kind == "shape") {
        valid = facts >> colour && std::getline(facts, rest);
        body += fmt::format(R"_(<path d="{}" fill="{}"/>)_", rest, paint(colour));
    } else if (kind == "line") {  // width and path; the ends are round
        valid = facts >> colour >> w && std::getline(facts, rest);
        body += fmt::format(
            R"_(<path d="{}" stroke="{}" stroke-width="{}" fill="none" stroke-linecap="round" stroke-linejoin="round"/>)_",
            rest, paint(colour, "stroke"), w);
    } else
        valid = false;
    return valid && isColour(colour);
}

// Converts a background to SVG. Its shapes are listed back to front, on a canvas of 1280 x 720 with its origin at the
// top left. The canvas is scaled to cover a picture of width x height, and cut off where it is larger. `columns` is the
// width of the result: 1 is enough if all columns are the same.
std::string toSvg(const std::string& text, std::vector<Layout::Fault>& faults, int width = 1280, int height = 720,
                  int columns = 1280) {
    std::string defs, body;
    std::istringstream lines(text);
    int number = 0;
    for (std::string line, kind; std::getline(lines, line);) {
        ++number;
        std::istringstream facts(line);
        if (!(facts >> kind) || kind[0] == '#') continue;
        if (!addShape(kind, facts, number, defs, body))
            faults.push_back({number, "\"" + kind + "\" is unknown, or its colour, place or size is invalid"});
    }
    const float scale = std::max(width / 1280.f, height / 720.f), across = width / scale, down = height / scale;
    return fmt::format(
        R"_(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}" viewBox="{} {} {} {}" preserveAspectRatio="none"><defs>{}</defs>{}</svg>)_",
        columns, height, (1280 - across) / 2, (720 - down) / 2, across, down, defs, body);
}

// Replaces $1, $2 and so on in a background by the colours that follow its name, as in "ring/FFE29A".
std::string insertColours(std::string text, const std::string& name) {
    std::istringstream parts(name);
    std::string part;
    for (int i = 0; std::getline(parts, part, '/'); ++i)
        for (std::size_t at = 0; (at = text.find(fmt::format("${}", i), at)) != text.npos; at += part.size())
            text.replace(at, 2, part);
    return text;
}

// Fills what is transparent in the image with the colours of a column: each row with the colour at its height.
void fillTransparent(Image& image, const Image& column) {
    for (int y = 0; y < image.height; ++y) {
        const auto below = column.at(0, y);
        auto* row = &image.at(0, y);
        for (int x = 0; x < image.width; ++x) {
            const auto alpha = row[x] >> 24;
            if (alpha == 255) continue;
            const auto mix = [&](int part) {
                return ((row[x] >> part & 255) * alpha + (below >> part & 255) * (255 - alpha) + 127) / 255 << part;
            };
            row[x] = alpha ? 0xFF000000 | mix(16) | mix(8) | mix(0) : below;
        }
    }
}

Image background(const std::string& name, std::string text, int w, int h) {
    if (!w || !h) return Image(w, h);
    std::vector<Layout::Fault> faults;
    const auto draw = [&](const std::string& shapes, int columns) {
        auto drawing = Image::read(toSvg(shapes, faults, w, h, columns), columns, h);
        return drawing ? std::move(*drawing) : Image(columns, h);
    };
    // A sky takes as long to draw as all other shapes together. Its rows have a single colour each, so it is drawn one
    // pixel wide.
    const auto sky = text.starts_with("sky ") ? 0 : text.find("\nsky ") + 1;
    const bool hasSky = text.compare(sky, 4, "sky ") == 0;
    const auto column = hasSky ? draw(text.substr(sky, text.find('\n', sky) - sky), 1) : Image();
    if (hasSky) text[sky] = '#';  // comments the sky out, to draw the other shapes alone
    auto image = draw(text, w);
    if (hasSky) fillTransparent(image, column);
    for (auto& fault : faults) Log::error("background {}, line {}: {}", name, fault.line, fault.reason);
    return image;
}

Drawn placeholder(const std::string& name, int w, int h, float unit) {
    Drawn tile{Image(w, h)};
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            tile.image.at(x, y) = x < 2 || y < 2 || x >= w - 2 || y >= h - 2 ? 0xFF6B7280 : 0xFF9CA3AF;
    const auto type = TextRendering::draw(
        name, {.fontSize = 16 * unit, .smallest = 8, .ink = Colour::hex(0x1F2937), .width = w - 4, .height = h - 4});
    tile.image.blend(type.image, 2 - type.left, 2 - type.top);
    return tile;
}
}

std::map<std::string, std::string> Art::names(const std::string& text) {
    std::map<std::string, std::string> all;
    eachLine(text, [&](int, const std::vector<std::string>& names, const std::string& art) {
        for (auto& name : names) {
            unsigned from = 0, to = 0;
            const auto dots = name.find("..");
            const char* end = name.data() + name.size();
            if (dots != name.npos && std::from_chars(name.data(), end, from).ptr == name.data() + dots &&
                std::from_chars(name.data() + dots + 2, end, to).ptr == end && to - from < 10000)
                for (unsigned i = 0; i <= to - from; ++i) {
                    const auto number = std::to_string(from + i);
                    auto& shown = all[number] = art;
                    if (shown.ends_with('#')) shown.back() = number.back();
                }
            else
                all[name] = art;
        }
    });
    for (auto& [name, art] : all)  // names for an emoji show its drawing, if it has one
        if (const auto drawn = isEmoji(art) ? all.find(art) : all.end(); drawn != all.end()) art = drawn->second;
    return all;
}

bool Art::isEmoji(const std::string& text) { return !text.empty() && TextRendering::emojiAt(text) == text.size(); }

bool Art::has(const std::string& name) {
    const auto& art = resolveAlias(name);
    return Look::has(art) || isEmoji(art) || drawing(art) || file("backgrounds/", art);
}

std::vector<Figure::Limb> Art::limbs(const std::string& name) {
    const auto* figure = drawing(resolveAlias(name));
    return figure ? Figure::limbs(*figure) : std::vector<Figure::Limb>{};
}

Colour Art::ink(const std::string& name) { return Look::ink(resolveAlias(name)); }
std::optional<Colour> Art::flatColour(const std::string& name) { return Look::flatColour(resolveAlias(name)); }

std::vector<Layout::Fault> Art::checkNames(const std::string& text, const std::vector<std::string>& known) {
    std::vector<Layout::Fault> faults;
    eachLine(text, [&](int line, const std::vector<std::string>& names, const std::string& art) {
        if (names.empty())
            faults.push_back({line, art + " has no name in front of it, as in \"wolf 🐺\""});
        else if (!isEmoji(art) && std::ranges::find(known, art.substr(0, art.find('/'))) == known.end())
            faults.push_back({line, art + " is no emoji, and no drawing, background or name in look.txt"});
    });
    return faults;
}

std::vector<Layout::Fault> Art::checkBackground(const std::string& text) {
    std::vector<Layout::Fault> faults;
    std::string name = "any";
    for (int i = 1; i <= 9; ++i) name += "/808080";
    toSvg(insertColours(text, name), faults);
    return faults;
}

Drawn Art::draw(const std::string& name, int w, int h, float unit) {
    const auto& art = resolveAlias(name);
    if (Look::has(art)) return Look::draw(art, w, h, unit);
    if (isEmoji(art)) {
        const auto& emoji = TextRendering::emoji(art);
        if (emoji.width) {
            // The sides of an emoji are transparent, so only its height counts.
            const float scale = std::min(float(w) / emoji.height, float(h) / emoji.height);
            const int width = std::max(1, int(emoji.width * scale + 0.5f)),
                      height = std::max(1, int(emoji.height * scale + 0.5f));
            return {emoji.scaled(width, height), (width - w) / 2, (height - h) / 2};
        }
    }
    if (const auto* figure = drawing(art)) {
        const auto part = suffixOf(art).part;
        auto drawn = Figure::draw(*figure, isColour(part) ? "" : part, w, h, unit);
        if (isColour(part)) applyLight(drawn.image, std::stoul(part, nullptr, 16));
        return drawn;
    }
    if (const auto* text = file("backgrounds/", art)) return {background(art, insertColours(*text, art), w, h)};
    return placeholder(name, w, h, unit);
}
