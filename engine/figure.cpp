#include "figure.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <map>
#include <set>
#include <sstream>
#include <unordered_map>

namespace {
constexpr float minFigureSize = 64;                // canvas units; smaller pictures show only the face
constexpr std::size_t maxCachedPixels = 64 << 20;  // of all cached drawings: 256 MB

struct Tag {
    std::string_view name, text;  // "g", and everything from "<" to ">"
    std::size_t at;
    int depth;  // 1: directly below <svg>

    bool isClosing() const { return text[1] == '/'; }
    bool isOpening() const { return !isClosing() && !text.ends_with("/>"); }
    std::string_view operator[](std::string_view attribute) const {
        for (std::size_t at = 0; (at = text.find(attribute, at + 1)) != text.npos;) {
            const auto value = text.substr(at + attribute.size());
            if (std::isspace(static_cast<unsigned char>(text[at - 1])) && value.starts_with("=\""))
                return value.substr(2, value.find('"', 2) - 2);
        }
        return {};
    }
};

std::vector<Tag> tags(std::string_view svg) {
    std::vector<Tag> all;
    int depth = 0;
    for (std::size_t at = 0, end; (at = svg.find('<', at)) != svg.npos; at = end) {
        const auto rest = svg.substr(at);
        end = svg.find(rest.starts_with("<!--") ? "-->" : ">", at);
        if (end == svg.npos) break;
        if (rest[1] == '!' || rest[1] == '?') continue;
        const auto name = rest.substr(rest[1] == '/' ? 2 : 1);
        Tag tag{name.substr(0, name.find_first_of(" \t\r\n/>")), rest.substr(0, end + 1 - at), at, depth};
        if (tag.isClosing()) tag.depth = --depth;
        if (tag.isOpening()) ++depth;
        all.push_back(tag);
    }
    return all;
}

std::vector<float> numbers(std::string_view text) {
    std::istringstream in{std::string(text)};
    std::vector<float> all;
    for (float one; in >> one;) all.push_back(one);
    return all;
}

struct Group {
    std::string_view name, text;
    std::vector<float> joint;
};
struct Drawing {
    std::vector<float> viewBox, face;
    std::string_view content;  // everything inside <svg>
    std::string colours;       // gradients that its groups share
    std::vector<Group> groups;
    bool hasJoints = false, hasFace = false;  // the face has a view of its own

    explicit Drawing(std::string_view svg) {
        Tag first{};
        for (auto& tag : tags(svg)) {
            if (tag.depth == 0 && tag.isOpening()) {
                viewBox = numbers(tag["viewBox"]);
                content = svg.substr(tag.at + tag.text.size());
            }
            if (tag.depth != 1) continue;
            if (tag["id"] == "face") face = numbers(tag["viewBox"]);
            if (!tag.isClosing()) first = tag;
            if (tag.isOpening()) continue;
            const auto text = svg.substr(first.at, tag.at + tag.text.size() - first.at);
            if (tag.name == "g") {
                groups.push_back({first["id"], text, numbers(first["transform-origin"])});
                hasJoints = hasJoints || groups.back().joint.size() == 2;
            } else if (tag.name == "defs" || tag.name.ends_with("Gradient"))
                colours += text;
        }
        if (viewBox.size() != 4 || viewBox[2] <= 0 || viewBox[3] <= 0) viewBox = {0, 0, 1, 1};
        hasFace = face.size() == 4;
        if (!hasFace) face = viewBox;
    }

    vec2 joint(const Group& group) const {
        if (group.joint.size() != 2) return {0, 0};
        return {(group.joint[0] - viewBox[0]) / viewBox[2] - 0.5f, 0.5f - (group.joint[1] - viewBox[1]) / viewBox[3]};
    }
};

// Curves take long to draw, and a breathing figure is needed in many sizes: only a few are drawn, and the others scaled
// from them. 512 pixels are enough: larger ones look the same, but would stall the game when a monster starts to move.
Image draw(const std::string& svg, int side) {
    static std::map<std::pair<std::string, int>, Drawn> cache;  // without transparent edges: a limb is small
    static std::size_t cachedPixels = 0;
    // A small drawing, like an item on a shelf, is mostly needed in a single size: the first one is drawn exactly.
    static std::unordered_map<std::size_t, int> sides;
    const bool exact = side <= 128 && sides.try_emplace(std::hash<std::string>()(svg), side).first->second == side;
    const int powerOfTwo = static_cast<int>(std::bit_ceil(static_cast<unsigned>(std::clamp(side, 64, 512))));
    const int drawnSide = exact ? side : side > 256 && side <= 384 ? 384 : powerOfTwo;
    if (cachedPixels > maxCachedPixels) {
        cache.clear();
        cachedPixels = 0;
    }
    const auto [found, isNew] = cache.try_emplace({svg, drawnSide});
    auto& [image, left, top] = found->second;
    if (isNew) {
        if (auto drawing = Image::read(svg, drawnSide, drawnSide)) image = std::move(*drawing);
        found->second.crop();
        cachedPixels += image.pixels.size();
    }
    return image.scaled(side, side, {left, top, left + drawnSide, top + drawnSide});
}

// Puts a face into a portrait frame, which hides where it is cut off from the figure.
Image framed(Image face, float unit) {
    auto portrait = Look::draw("portrait", face.width, face.height, unit).image;
    for (std::size_t i = 0; i < face.pixels.size(); ++i)
        if (portrait.pixels[i] >> 24 < 255) face.pixels[i] = 0;
    portrait.blend(face, 0, 0);
    portrait.blend(Look::draw("portrait_rim", face.width, face.height, unit).image, 0, 0);
    return portrait;
}
}

std::string Figure::atRank(std::string_view svg, int rank) {
    std::string shown;
    std::size_t next = 0;  // the first byte that is neither copied nor left out
    int hidden = -1;       // depth of the group that is being left out; -1: none
    for (auto& tag : tags(svg))
        if (hidden < 0 && tag.isOpening() && !tag["from"].empty() && tag["from"][0] - '0' > rank) {
            shown += svg.substr(next, tag.at - next);
            hidden = tag.depth;
        } else if (tag.isClosing() && tag.depth == hidden) {
            next = tag.at + tag.text.size();
            hidden = -1;
        }
    return hidden < 0 ? shown.append(svg.substr(next)) : shown;
}

std::vector<Figure::Limb> Figure::limbs(std::string_view svg) {
    std::vector<Limb> limbs;
    if (const Drawing drawing(svg); drawing.hasJoints)
        for (auto& group : drawing.groups) limbs.push_back({std::string(group.name), drawing.joint(group)});
    return limbs;
}

Drawn Figure::draw(std::string_view svg, std::string_view part, int w, int h, float unit) {
    const Drawing drawing(svg);
    const int side = std::min(w, h);
    const auto render = [&](const std::vector<float>& viewBox, std::string_view colours, std::string_view shapes) {
        return ::draw(fmt::format(R"(<svg width="240" height="240" viewBox="{}">{}{}</svg>)", fmt::join(viewBox, " "),
                                  colours, shapes),
                      side);
    };
    const auto limb = std::ranges::find(drawing.groups, part, &Group::name);
    if (part.empty() || limb == drawing.groups.end()) {
        const bool face = part.empty() ? side < minFigureSize * unit : part == "face";
        auto image = render(face ? drawing.face : drawing.viewBox, "", drawing.content);
        return {face && drawing.hasFace ? framed(std::move(image), unit) : std::move(image), (side - w) / 2,
                (side - h) / 2};
    }
    Drawn drawn{render(drawing.viewBox, drawing.colours, limb->text)};
    drawn.crop();
    const auto joint = drawing.joint(*limb) * float(side);
    drawn.left += (side - w) / 2 + int(std::lround(joint.x));
    drawn.top += (side - h) / 2 - int(std::lround(joint.y));
    return drawn;
}

std::vector<Layout::Fault> Figure::check(std::string_view svg) {
    static const std::set<std::string_view> supportedTags{
        "svg",  "view",    "title",    "desc",           "metadata",      "defs",
        "g",    "path",    "circle",   "ellipse",        "rect",          "line",
        "stop", "polygon", "polyline", "linearGradient", "radialGradient"};
    std::vector<Layout::Fault> faults;
    const auto fault = [&](std::size_t at, std::string reason) {
        faults.push_back({1 + int(std::count(svg.begin(), svg.begin() + at, '\n')), std::move(reason)});
    };
    const Drawing drawing(svg);
    int open = 0;
    for (auto& tag : tags(svg)) {
        open += tag.isOpening() - tag.isClosing();
        if (tag.isClosing() || tag.name.find(':') != tag.name.npos) continue;
        if (!supportedTags.contains(tag.name)) fault(tag.at, fmt::format("the game can't draw <{}>", tag.name));
        if (tag.text.find("='") != tag.text.npos) fault(tag.at, "the game reads only attributes in double quotes");
        for (const std::string attribute : {"class", "clip-path", "filter", "mask", "marker", "mix-blend-mode"})
            if (!tag[attribute].empty() || tag["style"].find(attribute + ":") != svg.npos)
                fault(tag.at, "the game doesn't support " + attribute);
        if (tag.depth == 0 && !(tag["fill"].empty() && tag["stroke"].empty() && tag["style"].empty()))
            fault(tag.at, "set the colours in the groups: the game ignores those of <svg>");
        const auto from = tag["from"];
        if (!from.empty() && (tag.name != "g" || from.size() > 1 || from < "1" || from > "7"))
            fault(tag.at, "\"from\" must be a rank from 1 to 7, and the tag a group");
        if (drawing.hasJoints && tag.depth == 1 && tag.name == "g" && (tag["id"].empty() || !tag["transform"].empty()))
            fault(tag.at, "in a figure with joints, each top-level group needs an id, and can't have a transform");
    }
    auto whole = draw(svg, "whole", 48, 48, 1);
    whole.crop();
    if (open || !whole.image.width) fault(0, "the drawing is empty or damaged, or <svg> has no viewBox");
    return faults;
}
