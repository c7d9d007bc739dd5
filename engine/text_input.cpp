#include <SDL_keyboard.h>

#include "clock.h"
#include "literal.h"
#include "typing.h"
#include "widgets.h"

namespace {
Ref<TextInput>& focusedInput() {
    static auto* input = new Ref<TextInput>;
    return *input;
}
std::string composed;  // unfinished text from an input method
// Unfinished text that a tap elsewhere has completed. Some input methods send it again when a field is focused.
std::string lastComposed;
int unseenLetters = 0;     // number of letters, at most, that an input method is composing in its own window
double cursorShownAt = 0;  // start of the cursor's blinking: it shows at once after a tap or a letter

// Counts UTF-16 units: an emoji has two.
std::size_t countLetters(std::string_view text) {
    return std::ranges::count_if(text, [](unsigned char c) { return (c & 0xC0) != 0x80; }) +
           std::ranges::count_if(text, [](unsigned char c) { return c >= 0xF0; });
}
void eraseLast(std::string& text) {
    while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
    if (!text.empty()) text.pop_back();
}
}

void Typing::compose(std::string_view text) { composed = focusedInput() ? text : ""; }
bool Typing::composing() { return focusedInput() && !composed.empty(); }

// SDL reports what ibus and fcitx compose. Of other input methods under X11, it only passes on the keys that they use:
// letters without a text, then backspace, and enter or escape at the end.
bool Typing::consumes(const SDL_Keysym& key) {
    const char* method = SDL_getenv("XMODIFIERS");
    if (!method || !SDL_strstr(method, "@im=") || SDL_strstr(method, "=ibus") || SDL_strstr(method, "=fcitx"))
        return false;
    const auto isKey = [&](auto... codes) { return ((key.sym == codes) || ...); };
    if (key.sym > SDLK_SPACE && key.sym < SDLK_DELETE && !(key.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI))) {
        ++unseenLetters;  // write() resets this when the text comes
        return false;
    }
    if (!unseenLetters || !isKey(SDLK_RETURN, SDLK_KP_ENTER, SDLK_ESCAPE, SDLK_BACKSPACE)) return false;
    unseenLetters = isKey(SDLK_BACKSPACE) ? unseenLetters - 1 : 0;
    return true;
}

void Typing::write(std::string_view text) {
    unseenLetters = 0;
    const bool resent = std::exchange(lastComposed, "") == text && Clock::realNow() - cursorShownAt < 0.5;
    if (!resent && focusedInput()) focusedInput()->type(text);
}

TextInput* TextInput::focused() { return focusedInput().get(); }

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
    focusedInput() = this;
    cursorShownAt = Clock::realNow();
    unseenLetters = 0;
    SDL_StartTextInput();
    updateLabel();
}
void TextInput::leave() {
    if (focused() != this) return;
    focusedInput() = {};
    lastComposed = std::exchange(composed, "");
    value(value_ + lastComposed);
    SDL_StopTextInput();
    updateLabel();
}

void TextInput::value(std::string text) {
    if (text.empty() && value_.empty()) return;
    value_ = std::move(text);
    if (limit_) value_.resize(std::min(value_.size(), std::size_t(limit_) * 4));  // the player may paste a whole book
    for (const std::string unbroken : {"\u00A0", "\u202F"})  // non-breaking spaces, from web pages and some keyboards
        for (std::size_t at; (at = value_.find(unbroken)) != value_.npos;) value_.replace(at, unbroken.size(), " ");
    while (limit_ && countLetters(value_) > std::size_t(limit_)) eraseLast(value_);
    updateLabel();
}
void TextInput::type(std::string_view text) {
    std::string line(text);
    std::erase_if(line, [](unsigned char c) { return c < ' '; });
    composed.clear();
    cursorShownAt = Clock::realNow();
    value(value_ + line);
}
void TextInput::erase() {
    eraseLast(value_);
    updateLabel();
}
void TextInput::submit() {
    leave();
    if (const auto f = onSubmit_) f();
}

void TextInput::update() {
    if (focused() == this) updateLabel();  // the cursor blinks
}

void TextInput::updateLabel() {
    auto* label = object().find<Label>();
    if (!label) return;
    const bool isFocused = focused() == this;
    std::string shown = literal(value_);
    if (secret_) {
        shown.clear();
        for (auto i = countLetters(value_); i; --i) shown += "•";
    }
    if (isFocused && !secret_ && !composed.empty()) shown += "[4A86D9]" + literal(composed) + "[-]";
    if (isFocused) shown += std::fmod(Clock::realNow() - cursorShownAt, 1.0) < 0.5 ? "|" : " ";
    label->text(shown.empty() ? hint_ : shown);
}
