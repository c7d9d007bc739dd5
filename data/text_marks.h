#pragma once
#include <string>
#include <string_view>

// A text with its marks filled in: filled(GetString(1076), "<v>", 30)
std::string filled(std::string_view text, std::initializer_list<std::pair<std::string_view, std::string>> values);
std::string filled(std::string_view text, std::string_view mark, std::string value);
std::string filled(std::string_view text, std::string_view mark, std::int64_t value);

// "50 honour", "名誉50": a unit follows its amount, unless "<v>" in it says where that stands.
std::string withUnit(std::int64_t amount, std::string_view unit);

// "12" for "１２", as a Japanese keyboard writes it.
std::string plainDigits(std::string_view text);

// "Lv.12 Hazel", for a label.
std::string playerTitle(int level, std::string_view name);
