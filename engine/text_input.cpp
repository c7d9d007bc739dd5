#include <SDL_keyboard.h>

#include "clock.h"
#include "literal.h"
#include "typing.h"
#include "widgets.h"

namespace {
Ref<TextInput>& typing() {
    static auto* input = new Ref<TextInput>;
    return *input;
}
std::string composed;
double markSince = 0;  // it blinks, and is seen at once after a tap or a letter

// In units of UTF-16: an emoji is two.
std::size_t letters(std::string_view text) {
    return std::ranges::count_if(text, [](unsigned char c) { return (c & 0xC0) != 0x80; }) +
           std::ranges::count_if(text, [](unsigned char c) { return c >= 0xF0; });
}
void eraseLast(std::string& text) {
    while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
    if (!text.empty()) text.pop_back();
}
}

void Typing::compose(std::string_view text) { composed = typing() ? text : ""; }
bool Typing::composing() { return typing() && !composed.empty(); }

TextInput* TextInput::focused() { return typing().get(); }

void TextInput::awake() {
    if (auto* label = object().find<Label>()) hint_ = label->text();
    onClick([this] { focus(); });
}
void TextInput::wasHidden() {
    if (focused() == this) leave();
}

void TextInput::focus() {
    if (auto* other = focused(); other && other != this) other->leave();
    if (auto* label = object().find<Label>(); label && !focused() && value_.empty()) hint_ = label->text();
    if (!focused()) composed.clear();
    typing() = this;
    markSince = Clock::realNow();
    SDL_StartTextInput();
    print();
}
void TextInput::leave() {
    if (focused() != this) return;
    typing() = {};
    SDL_StopTextInput();
    print();
}

void TextInput::value(std::string text) {
    if (text.empty() && value_.empty()) return;
    value_ = std::move(text);
    if (limit_) value_.resize(std::min(value_.size(), std::size_t(limit_) * 4));  // somebody pastes a whole book
    while (limit_ && letters(value_) > std::size_t(limit_)) eraseLast(value_);
    print();
}
void TextInput::type(std::string_view text) {
    std::string line(text);
    std::erase_if(line, [](unsigned char c) { return c < ' '; });
    composed.clear();
    markSince = Clock::realNow();
    value(value_ + line);
}
void TextInput::erase() {
    eraseLast(value_);
    print();
}
void TextInput::submit() {
    leave();
    if (const auto f = submit_) f();
}

void TextInput::update() {
    if (focused() == this) print();  // the mark blinks
}

void TextInput::print() {
    auto* label = object().find<Label>();
    if (!label) return;
    const bool here = focused() == this;
    std::string shown = literal(value_);
    if (secret_) {
        shown.clear();
        for (auto i = letters(value_); i; --i) shown += "•";
    }
    if (here && !secret_ && !composed.empty()) shown += "[4A86D9]" + literal(composed) + "[-]";
    if (here) shown += std::fmod(Clock::realNow() - markSince, 1.0) < 0.5 ? "|" : " ";
    label->text(shown.empty() ? hint_ : shown);
}
