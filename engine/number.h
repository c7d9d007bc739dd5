#pragma once
#include <charconv>
#include <optional>
#include <string_view>

// Returns the number that a text consists of; nothing if the text contains anything else, or if the number doesn't fit.
// `format` can be the base of a whole number or, for a fraction, a std::chars_format.
template <class Number, class... Format>
std::optional<Number> parseNumber(std::string_view text, Format... format) {
    Number number{};
    const auto end = text.data() + text.size();
    const auto [rest, fault] = std::from_chars(text.data(), end, number, format...);
    if (fault != std::errc() || rest != end) return {};
    return number;
}
