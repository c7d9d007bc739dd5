#include "data/text_marks.h"

#include <fmt/format.h>

#include "engine/letters.h"
#include "engine/literal.h"

std::string filled(std::string_view source, std::initializer_list<std::pair<std::string_view, std::string>> values) {
    std::string text(source);
    for (auto& [mark, value] : values)
        for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos; at += value.size())
            text.replace(at, mark.size(), value);
    return text;
}

std::string filled(std::string_view text, std::string_view mark, std::string value) {
    return filled(text, {{mark, std::move(value)}});
}

std::string filled(std::string_view text, std::string_view mark, std::int64_t value) {
    return filled(text, mark, grouped(value));
}

std::string withUnit(std::int64_t amount, std::string_view unit) {
    return unit.find("<v>") == unit.npos ? grouped(amount).append(unit) : filled(unit, "<v>", amount);
}

std::string plainDigits(std::string_view text) {
    return filled(text, {{"０", "0"},
                         {"１", "1"},
                         {"２", "2"},
                         {"３", "3"},
                         {"４", "4"},
                         {"５", "5"},
                         {"６", "6"},
                         {"７", "7"},
                         {"８", "8"},
                         {"９", "9"}});
}

std::string playerTitle(int level, std::string_view name) { return fmt::format("Lv.{} {}", level, literal(name)); }
