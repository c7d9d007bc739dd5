#include "layout.h"

#include <charconv>
#include <set>
#include <sstream>

#include "animator.h"
#include "assets.h"
#include "camera.h"
#include "log.h"
#include "tween.h"
#include "widgets.h"

namespace {
template <class T>
T& ensure(Object& object) {
    auto* existing = object.get<T>();
    return existing ? *existing : object.add<T>();
}

// Returns the last motion of a line, to which the words after it apply.
Motion& motion(Object& object) {
    auto& parts = object.components();
    for (auto one = parts.rbegin(); one != parts.rend(); ++one)
        if (auto* found = dynamic_cast<Motion*>(one->get())) return *found;
    return object.add<Motion>();
}

// Splits "720x460" at 'x', or "0,190" at ',', into up to three numbers; returns none if there is anything else.
std::vector<float> numbers(std::string_view text, char separator = ',') {
    std::vector<float> all;
    for (const char *at = text.data(), *end = at + text.size();; ++at) {
        float number = 0;
        const auto [next, error] = std::from_chars(at, end, number, std::chars_format::fixed);
        if (error != std::errc() || !(std::abs(number) <= 1e6f) || all.size() == 3) return {};
        all.push_back(number);
        if (next == end) return all;
        if (*next != separator) return {};
        at = next;
    }
}
// Splits "12_Help" into 12 and "_Help". The number is -1 if there is none, or if it has more than four digits.
std::pair<int, std::string_view> leadingNumber(std::string_view text) {
    const auto digits = std::min(text.find_first_not_of("0123456789"), text.size());
    int number = -1;
    if (digits <= 4) std::from_chars(text.data(), text.data() + digits, number);
    return {number, text.substr(digits)};
}
vec3 point(const std::vector<float>& at) { return {at[0], at.size() > 1 ? at[1] : 0, at.size() > 2 ? at[2] : 0}; }

// Tints what was added last on the line: its text or its picture.
void tint(Object& object, Colour colour) {
    Widget* last = nullptr;
    for (auto& one : object.components())
        if (auto* widget = dynamic_cast<Widget*>(one.get())) last = widget;
    (last ? *last : ensure<Picture>(object)).tint(colour);
}

const std::map<std::string_view, void (*)(Object&)> simpleWords{
    {"panel", [](Object& o) { ensure<Panel>(o); }},
    {"label", [](Object& o) { ensure<Label>(o); }},
    {"picture", [](Object& o) { ensure<Picture>(o); }},
    {"puppet", [](Object& o) { ensure<Puppet>(o); }},
    {"button", [](Object& o) { o.touchable(true); }},
    {"grid", [](Object& o) { ensure<Grid>(o); }},
    {"list",
     [](Object& o) {
         ensure<Panel>(o).clip(true);
         ensure<ScrollView>(o);
     }},
    {"row", [](Object&) {}},  // see createChildren()
    {"input",
     [](Object& o) {
         ensure<Label>(o);
         ensure<TextInput>(o);
     }},
    {"motion", [](Object& o) { motion(o); }},
    {"anchor", [](Object& o) { ensure<Anchor>(o); }},
    {"camera", [](Object& o) { ensure<Camera>(o); }},
    {"hidden", [](Object& o) { o.show(false); }},
    {"mirrored", [](Object& o) { o.turn(o.turn() * glm::quat(0, 0, 1, 0)); }},
    {"touch", [](Object& o) { o.touchable(true); }},
    {"quiet", [](Object& o) { o.quiet(); }},
    {"clip", [](Object& o) { ensure<Panel>(o).clip(true); }},
    {"small", [](Object& o) { ensure<Label>(o).fontSize(18); }},
    {"outlined", [](Object& o) { ensure<Label>(o).outlined(); }},
    {"tagged", [](Object& o) { ensure<Label>(o).tagged(); }},
    {"left",
     [](Object& o) { o.get<Grid>() ? void(o.get<Grid>()->centred = false) : ensure<Label>(o).align(Align::left); }},
    {"right", [](Object& o) { ensure<Label>(o).align(Align::right); }},
    {"secret", [](Object& o) { ensure<TextInput>(o).secret(true); }},
    {"loop", [](Object& o) { motion(o).loop = true; }},
    {"sway", [](Object& o) { motion(o).sway = true; }},
    {"still", [](Object& o) { motion(o).started = false; }},
};

template <auto set>
bool withNumber(Object& object, const std::string& text) {
    auto all = numbers(text.ends_with('s') ? text.substr(0, text.size() - 1) : text, '/');
    if (all.size() == 2 && all[1] >= 1) all = {all[0] / all[1]};
    if (all.size() == 1) set(object, all[0]);
    return all.size() == 1;
}

// Words that take the next word as their value. The functions return false if that is invalid.
const std::map<std::string_view, bool (*)(Object&, const std::string&)> valueWords{
    {"letters", withNumber<[](Object& o, float n) { ensure<Label>(o).fontSize(static_cast<int>(n)); }>},
    {"alpha", withNumber<[](Object& o, float n) { o.alpha(n); }>},
    {"scale", withNumber<[](Object& o, float n) { o.scale(n); }>},
    {"turn", withNumber<[](Object& o, float n) { o.turn(n); }>},
    {"fill", withNumber<[](Object& o, float n) { ensure<Picture>(o).fill(n); }>},
    {"icon", withNumber<[](Object& o, float n) { ensure<Picture>(o).cell(static_cast<int>(n)); }>},
    {"limit", withNumber<[](Object& o, float n) { ensure<TextInput>(o).limit(static_cast<int>(n)); }>},
    {"view", withNumber<[](Object& o, float n) { ensure<Camera>(o).size = n; }>},
    {"after", withNumber<[](Object& o, float n) { motion(o).delay = n; }>},
    {"order", withNumber<[](Object& o, float n) {
         const int order = static_cast<int>(n);
         if (auto* camera = o.get<Camera>())
             camera->order = order;
         else
             ensure<Panel>(o).order(order);
     }>},
    {"cell",
     [](Object& o, const std::string& text) {
         const auto cell = numbers(text, 'x');
         if (cell.size() != 2) return false;
         (o.get<ScrollView>() ? o.get<ScrollView>()->cell : ensure<Grid>(o).cell) = glm::vec2(cell[0], cell[1]);
         return true;
     }},
    {"clips",
     [](Object& o, const std::string& name) {
         ensure<Animator>(o).clips(name);
         return !name.empty();
     }},
    {"with",
     [](Object& o, const std::string& numbers) {
         std::istringstream all(numbers);
         for (std::string one; std::getline(all, one, ',');) {
             const auto equals = one.find('=');
             const auto [number, rest] = leadingNumber(std::string_view(one).substr(equals + 1));
             if (equals == one.npos || number < 0 || !rest.empty()) return false;
             ensure<Animator>(o).set(one.substr(0, equals), number);
         }
         return !numbers.empty();
     }},
    {"layer",
     [](Object& o, const std::string& name) {
         o.layer(name);
         return !name.empty();
     }},
    {"sees",
     [](Object& o, const std::string& names) {
         std::vector<std::string> layers;
         std::istringstream all(names);
         for (std::string one; std::getline(all, one, ',');) layers.push_back(one);
         ensure<Camera>(o).sees(layers);
         return !layers.empty();
     }},
};

const std::map<std::string_view, Motion::Kind> motions{{"move", Motion::Kind::move},
                                                       {"fade", Motion::Kind::fade},
                                                       {"scale", Motion::Kind::scale},
                                                       {"turn", Motion::Kind::turn}};

struct Line {
    int number, depth;
    std::vector<std::string> words;  // a quoted one keeps its opening quote
};

class Reader {
public:
    Reader(Layout& layout, std::string_view text) : layout_(layout) {
        for (int number = 1; !text.empty(); ++number) {
            const auto end = std::min(text.find('\n'), text.size());
            readLine(number, text.substr(0, end));
            text.remove_prefix(std::min(end + 1, text.size()));
        }
        createChildren(*layout.object, 0, -1, 0);
    }

private:
    void addFault(const Line& line, std::string reason) {
        auto& faults = layout_.faults;  // one per line: a range like "0_A..9_A" would repeat it
        if (faults.empty() || faults.back().line != line.number) faults.push_back({line.number, std::move(reason)});
    }

    void readLine(int number, std::string_view text) {
        Line line{number, 0, {}};
        std::size_t at = text.find_first_not_of(' ');
        if (at == text.npos || text[at] == '#' || text[at] == '\r') return;
        line.depth = static_cast<int>(at);
        if (text.size() > 1000) return addFault(line, "the line is longer than 1000 bytes");
        if (text.find('\t') != text.npos) return addFault(line, "the line contains a tab: use spaces");
        while ((at = text.find_first_not_of(" \r", at)) != text.npos) {
            auto& word = line.words.emplace_back(1, text[at++]);
            const bool quoted = word == "\"";
            for (; at < text.size() && (quoted ? text[at] != '"' : text[at] != ' ' && text[at] != '\r'); ++at)
                if (text[at] != '\\' || at + 1 == text.size())
                    word += text[at];
                else
                    word += text[++at] == 'n' ? '\n' : text[at];
            if (quoted && at++ == text.size()) return addFault(line, "a closing quotation mark is missing");
        }
        lines_.push_back(std::move(line));
    }

    // Expands "0_Help..2_Help" to 0_Help, 1_Help and 2_Help.
    std::vector<std::string> expandNames(const Line& line) {
        const std::string_view word = line.words[0];
        const auto dots = word.find("..");
        if (word[0] == '"') return {std::string(word.substr(1))};
        if (dots == word.npos) return {std::string(word)};
        const auto first = word.substr(0, dots), last = word.substr(dots + 2);
        std::size_t at = std::mismatch(first.begin(), first.end(), last.begin(), last.end()).first - first.begin();
        while (at > 0 && std::isdigit(static_cast<unsigned char>(first[at - 1]))) --at;
        const auto [from, rest] = leadingNumber(first.substr(at));
        const auto [to, same] = leadingNumber(last.substr(std::min(at, last.size())));
        std::vector<std::string> all;
        const std::size_t width = first.size() > at && first[at] == '0' ? first.size() - at - rest.size() : 1;
        if (from < 0 || to < 0 || rest != same)
            addFault(line, std::string(word) + " is no valid range of names, like 0_Help..2_Help");
        else
            for (int i = from, step = from <= to ? 1 : -1; i != to + step; i += step)
                all.push_back(fmt::format("{}{:0{}}{}", first.substr(0, at), i, width, rest));
        return all;
    }

    // Creates the objects on the lines that are indented deeper than `depth`, and returns the index of the line after
    // them. nth: the parent's index in a range like 0_Help..2_Help.
    std::size_t createChildren(Object& parent, std::size_t at, int depth, int nth) {
        const int here = at < lines_.size() ? lines_[at].depth : 0;
        while (at < lines_.size() && lines_[at].depth > depth) {
            const auto& line = lines_[at];
            if (line.depth != here) addFault(line, "the indentation doesn't match any line above");
            const bool row = std::find(line.words.begin() + 1, line.words.end(), "row") != line.words.end();
            std::size_t next = at + 1;
            for (int i = nth; auto& name : expandNames(line)) {
                if (objectCount_++ == maxObjects)
                    addFault(line, fmt::format("the layout has more than {} objects", maxObjects));
                if (objectCount_ > maxObjects) return lines_.size();
                auto& child = name == "." ? parent : row ? parent.addRowTemplate(name) : parent.create(name);
                for (std::size_t word = 1; word < line.words.size(); ++word) word += applyFact(child, line, word, i);
                next = createChildren(child, at + 1, line.depth, i++);
            }
            at = next;
        }
        return at;
    }

    // Applies one fact, recognised by its form. Returns how many words after it belong to it.
    int applyFact(Object& object, const Line& line, std::size_t at, int nth) {
        const std::string& word = line.words[at];
        const std::string rest = word.substr(1), next = at + 1 < line.words.size() ? line.words[at + 1] : "";
        const auto consistsOf = [&](const char* digits) {
            return !rest.empty() && rest.find_first_not_of(digits) == rest.npos;
        };
        const auto size = numbers(word, 'x'), place = numbers(word);

        if (word == "icon") layout_.pictures.emplace_back(line.number, next);
        if (word[0] == '"')
            ensure<Label>(object).text(rest);
        else if (word[0] == '#' && rest.size() == 6 && consistsOf("0123456789ABCDEFabcdef"))
            tint(object, Colour::hex(std::stoi(rest, nullptr, 16)));
        else if (word[0] == '#' && rest.size() < 6 && consistsOf("0123456789"))
            ensure<Label>(object).showText(layout_.texts.emplace_back(line.number, std::stoi(rest)).second);
        else if (word[0] == '=')
            addSlot(object, line, word, nth);
        else if (word[0] == '+')
            addComponent(object, line, rest);
        else if (size.size() == 2)
            object.size(size[0], size[1]);
        else if (place.size() > 1)
            object.place(point(place));
        else if (const auto secs = numbers(word.substr(0, word.size() - 1)); word.back() == 's' && secs.size() == 1)
            motion(object).secs = secs[0];
        else if (next.find("..") != next.npos && motions.count(word))
            return addMotion(object, line, motions.at(word), next);
        else if (const auto found = simpleWords.find(word); found != simpleWords.end())
            found->second(object);
        else if (const auto found = valueWords.find(word); found != valueWords.end()) {
            if (!found->second(object, next)) addFault(line, "\"" + next + "\" is no valid value for \"" + word + "\"");
            return 1;
        } else if (word == "across" || word == "down")
            return setDirection(object, word == "across", next);
        else if ((std::isalpha(static_cast<unsigned char>(word[0])) || word[0] & 0x80) &&  // a name, or an emoji
                 word.find_first_of(",.:;=") == word.npos)
            ensure<Picture>(object).name(layout_.pictures.emplace_back(line.number, word).second);
        else
            addFault(line, "\"" + word + "\" is no keyword, and no valid size, place, picture or colour");
        return 0;
    }

    int setDirection(Object& object, bool across, const std::string& next) {
        const auto perLine = numbers(next);
        const bool hasCount = perLine.size() == 1;
        if (auto* list = object.get<ScrollView>()) {
            list->down = !across;
            if (hasCount) list->perLine = std::max(1, static_cast<int>(perLine[0]));
        }
        if (auto* grid = object.get<Grid>()) {
            grid->across = across;
            if (hasCount) grid->perLine = static_cast<int>(perLine[0]);
        }
        return hasCount;
    }

    int addMotion(Object& object, const Line& line, Motion::Kind kind, const std::string& range) {
        const auto dots = range.find("..");
        const auto from = numbers(range.substr(0, dots)), to = numbers(range.substr(dots + 2));
        if (from.empty() || from.size() != to.size()) {
            addFault(line, "\"" + range + "\" needs a start and an end of the same form, like 0..1");
            return 1;
        }
        auto& made = object.add<Motion>();
        made.kind = kind;
        made.from = from.size() == 1 ? vec3(from[0]) : point(from);
        made.to = to.size() == 1 ? vec3(to[0]) : point(to);
        return 1;
    }

    void addComponent(Object& object, const Line& line, const std::string& word) {
        std::istringstream in(word);
        std::string name;
        std::getline(in, name, '=');
        std::vector<std::string> facts;
        for (std::string one; std::getline(in, one, ',');) facts.push_back(one);
        auto made = makeComponent(name);
        if (made && !facts.empty() && !made->configure(facts))
            addFault(line, "the component doesn't accept these arguments: \"" + word + "\"");
        if (made)
            object.adopt(std::move(made));
        else if (auto& unknown = layout_.unknown; unknown.empty() || unknown.back().line != line.number)
            unknown.push_back({line.number, "there is no component " + name});
    }

    void addSlot(Object& object, const Line& line, const std::string& word, int nth) {
        const auto digits = std::min(word.find_first_of("0123456789"), word.size());
        const auto [number, rest] = leadingNumber(std::string_view(word).substr(digits));
        if (digits < 2 || number < 0 || !rest.empty())
            return addFault(line, word + " is no valid second name: it must be letters and a number, like =label1");
        const auto name = word.substr(0, digits) + std::to_string(number + nth);
        layout_.object->child(name) ? addFault(line, name + " is already the second name of another object")
                                    : object.slot(name);
    }

    static constexpr int maxObjects = 20000;
    Layout& layout_;
    std::vector<Line> lines_;
    int objectCount_ = 0;
};
}

Layout Layout::read(const std::string& name, std::string_view text) {
    Layout layout;
    layout.object = std::make_shared<Object>(name.substr(name.rfind('/') + 1));
    if (text.size() > 1 << 20)
        layout.faults.push_back({1, "the layout is larger than 1 MiB"});
    else
        Reader(layout, text);
    return layout;
}

std::vector<std::string> Layout::words() {
    std::set<std::string> all{"across", "down"};
    for (auto& [word, does] : simpleWords) all.emplace(word);
    for (auto& [word, does] : valueWords) all.emplace(word);
    for (auto& [word, kind] : motions) all.emplace(word);
    return {all.begin(), all.end()};
}

std::shared_ptr<Object> AssetKind<Object>::make(const std::string& name, const std::string& bytes) {
    const auto layout = Layout::read(name, bytes);
    for (auto* faults : {&layout.faults, &layout.unknown})
        if (!faults->empty()) Log::error("layout {}, line {}: {}", name, faults->front().line, faults->front().reason);
    return layout.object;
}
