#pragma once
#include <string>
#include <string_view>

// Returns a text with its placeholders replaced: filled(GetString(1076), "<v>", 30). Integers get thousands separators.
std::string filled(std::string_view text, std::initializer_list<std::pair<std::string_view, std::string>> values);
std::string filled(std::string_view text, std::string_view mark, std::string value);
std::string filled(std::string_view text, std::string_view mark, std::int64_t value);

// Returns an amount with its unit: "50 honour", "名誉50". The amount comes first, unless "<v>" in the unit marks its
// place.
std::string withUnit(std::int64_t amount, std::string_view unit);

// Converts the full-width digits of a Japanese keyboard: "１２" becomes "12".
std::string plainDigits(std::string_view text);

// Returns "Lv.12 Hazel" for a label. Markup in the name is shown as typed.
std::string playerTitle(int level, std::string_view name);
