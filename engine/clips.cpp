#include "clips.h"

#include <algorithm>
#include <glm/common.hpp>
#include <optional>

#include "assets.h"
#include "log.h"
#include "number.h"

namespace {
struct Word {
    std::string text;
    bool quoted = false;
};

struct Invalid {
    std::string reason;
};

std::vector<Word> split(std::string_view line) {
    std::vector<Word> words;
    for (std::size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos;) {
        if (line[at] == '#' && words.empty()) break;
        const bool quoted = line[at] == '"';
        const auto end = quoted ? line.find('"', at + 1) : std::min(line.find_first_of(" \t\r", at), line.size());
        if (end == line.npos) throw Invalid{"a closing quotation mark is missing"};
        words.push_back({std::string(line.substr(at + quoted, end - at - quoted)), quoted});
        at = end + quoted;
    }
    return words;
}

float seconds(std::string_view text, float max) {
    if (text.ends_with('s')) text.remove_suffix(1);
    const auto secs = parseNumber<float>(text, std::chars_format::fixed);
    if (!secs || *secs < 0 || *secs > max)
        throw Invalid{fmt::format("\"{}\" is no time from 0 to {} seconds", text, max)};
    return *secs;
}

Clips::Number condition(const std::string& text) {
    const auto equals = text.find('=');
    const auto value = equals == text.npos ? std::nullopt : parseNumber<int>(std::string_view(text).substr(equals + 1));
    if (!value || !equals) throw Invalid{"\"" + text + "\" is unknown here; a number and its value look like State=3"};
    return {text.substr(0, equals), *value};
}

Clips::State state(const std::vector<Word>& words) {
    if (words.size() < 2) throw Invalid{"a state needs a length, like \"0.5s\""};
    Clips::State state;
    state.name = words[0].text;
    state.secs = seconds(words[1].text, 600);
    if (state.secs < 0.001f) throw Invalid{"a state must last at least 0.001 seconds"};
    for (std::size_t i = 2; i < words.size(); ++i)
        if (words[i].text == "loop")
            state.loop = true;
        else if (words[i].text == "stays")
            state.stays = true;
        else if (words[i].text == "apart")
            state.apart = true;
        else if (words[i].text == "then" && i + 1 < words.size())
            state.next = words[++i].text;
        else
            state.numbers.push_back(condition(words[i].text));
    return state;
}

glm::vec4 value(Clips::Property property, std::string_view text) {
    const Invalid invalid{fmt::format("\"{}\" is no valid value for this property", text)};
    if (property == Clips::Property::tint) {
        const auto rgb = text.size() == 6 ? parseNumber<unsigned>(text, 16) : std::nullopt;
        if (!rgb) throw invalid;
        return glm::vec4(*rgb >> 16, *rgb >> 8 & 255, *rgb & 255, 255) / 255.f;
    }
    auto value = Clips::neutral(property);
    const int maxParts = property == Clips::Property::move || property == Clips::Property::scale ? 3 : 1;
    int i = 0;
    for (std::size_t at = 0; at <= text.size(); ++i) {
        const auto comma = std::min(text.find(',', at), text.size());
        const auto part = parseNumber<float>(text.substr(at, comma - at), std::chars_format::fixed);
        if (!part || i == maxParts) throw invalid;
        value[i] = *part;
        at = comma + 1;
    }
    if (property == Clips::Property::scale && i == 1) value = glm::vec4(value.x);
    return value;
}

std::optional<Clips::Property> property(const std::string& word) {
    static const std::pair<std::string, Clips::Property> words[] = {{"move", Clips::Property::move},
                                                                    {"turn", Clips::Property::turn},
                                                                    {"scale", Clips::Property::scale},
                                                                    {"fade", Clips::Property::fade},
                                                                    {"tint", Clips::Property::tint}};
    for (auto& [name, property] : words)
        if (name == word) return property;
    return {};
}

Clips::Track track(std::size_t part, Clips::Property property, const std::vector<Word>& words, float length) {
    Clips::Track track{part, {}, {}};
    auto& keys = track.keys;
    for (std::size_t i = 2; i < words.size(); ++i) {
        if (words[i].text == "if" && i + 1 < words.size()) {
            track.conditions.push_back(condition(words[++i].text));
            continue;
        }
        const std::string_view text = words[i].text;
        const auto colon = text.find(':');
        if (colon == text.npos) throw Invalid{fmt::format("\"{}\" should be like 0.5:10", text)};
        keys.push_back({seconds(text.substr(0, colon), length), value(property, text.substr(colon + 1))});
        if (keys.size() > 1 && keys.back().at <= keys[keys.size() - 2].at) throw Invalid{"the times must increase"};
    }
    if (keys.empty()) throw Invalid{"a time with its value is missing, like 0.5:10"};
    return track;
}

Clips::Event event(const std::vector<Word>& words, float length) {
    if (words.size() < 3) throw Invalid{"an event needs a time and an operation"};
    const std::string_view time = words[1].text;
    const auto dots = time.find("..");
    Clips::Event event{seconds(time.substr(0, dots), length), 0, words[2].text, {}, {}, {}};
    event.to = dots == time.npos ? event.from : seconds(time.substr(dots + 2), length);
    if (event.to < event.from) throw Invalid{"the event ends before it begins"};
    std::string text;
    for (std::size_t i = 3; i < words.size(); ++i) {
        const bool more = !words[i].quoted && i + 1 < words.size();
        if (more && words[i].text == "times")
            event.times = words[++i].text;
        else if (more && words[i].text == "if")
            event.conditions.push_back(condition(words[++i].text));
        else if (const auto integer = parseNumber<int>(words[i].text); integer && !words[i].quoted && text.empty())
            event.value = *integer;
        else
            event.value = text += (text.empty() ? "" : " ") + words[i].text;
    }
    return event;
}
}

Clips Clips::read(std::string_view text) {
    Clips clips;
    State* state = nullptr;
    int number = 0;
    std::vector<int> lines;  // line number of each state
    while (!text.empty()) {
        const auto end = std::min(text.find('\n'), text.size());
        const auto line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        ++number;
        try {
            const auto words = split(line);
            if (words.empty()) continue;
            if (line[0] != ' ' && line[0] != '\t') {
                state = nullptr;  // lines below an invalid state belong to none
                auto made = ::state(words);
                if (clips.state(made.name)) throw Invalid{"the state " + made.name + " is defined twice"};
                state = &clips.states.emplace_back(std::move(made));
                lines.push_back(number);
            } else if (!state) {
                throw Invalid{"this line must follow a valid state"};
            } else if (words[0].text == "at" && !words[0].quoted) {
                state->events.push_back(event(words, state->secs));
            } else {
                const auto property = words.size() > 1 ? ::property(words[1].text) : std::nullopt;
                if (!property) throw Invalid{"a child can move, turn, scale, fade or tint"};
                const Part part{words[0].text == "." ? "" : words[0].text, *property};
                const auto index = std::find(clips.parts.begin(), clips.parts.end(), part) - clips.parts.begin();
                state->tracks.push_back(track(std::size_t(index), *property, words, state->secs));
                if (index == std::ssize(clips.parts)) clips.parts.push_back(part);
            }
        } catch (const Invalid& invalid) {
            clips.faults.push_back({number, invalid.reason});
        }
    }
    for (std::size_t i = 0; i < clips.states.size(); ++i)
        if (auto& one = clips.states[i]; !one.next.empty() && !clips.state(one.next))
            clips.faults.push_back({lines[i], one.name + " continues with the state " + std::exchange(one.next, "") +
                                                  ", which doesn't exist"});
    if (clips.states.empty()) clips.faults.push_back({number, "the file defines no state"});
    return clips;
}

const Clips::State* Clips::state(std::string_view name) const {
    const auto found = std::find_if(states.begin(), states.end(), [&](auto& one) { return one.name == name; });
    return found == states.end() ? nullptr : &*found;
}

glm::vec4 Clips::neutral(Property property) {
    return glm::vec4(property == Property::move || property == Property::turn ? 0 : 1);
}

// Interpolates smoothly through all keys, without overshooting them.
glm::vec4 Clips::Track::value(float at) const {
    const auto next = std::find_if(keys.begin(), keys.end(), [&](auto& key) { return key.at > at; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    const auto slope = [&](auto to) { return (to->value - (to - 1)->value) / (to->at - (to - 1)->at); };
    const auto tangent = [&](auto key) {
        if (key == keys.begin()) return slope(key + 1);
        if (key + 1 == keys.end()) return slope(key);
        const auto before = slope(key), after = slope(key + 1);
        glm::vec4 mean(0);
        for (int i = 0; i < 4; ++i)
            if (before[i] * after[i] > 0) mean[i] = 2 * before[i] * after[i] / (before[i] + after[i]);
        return mean;
    };
    const auto last = next - 1;
    const float secs = next->at - last->at, t = (at - last->at) / secs, u = 1 - t;
    return last->value * (u * u * (1 + 2 * t)) + next->value * (t * t * (3 - 2 * t)) +
           (tangent(last) * (u * u * t) - tangent(next) * (t * t * u)) * secs;
}

std::shared_ptr<Clips> AssetKind<Clips>::make(const std::string& name, const std::string& bytes) {
    auto clips = std::make_shared<Clips>(Clips::read(bytes));
    clips->name = name;
    if (!clips->faults.empty())
        Log::error("clips {}, line {}: {}", name, clips->faults[0].line, clips->faults[0].reason);
    return clips->states.empty() ? nullptr : clips;
}
