#include "data/text_tables.h"

#include <charconv>

#include "engine/log.h"

void columns(Columns& c, const stringTable& r) {
    c("uid", r.uid);
    c("ko", r.ko);
    c("jp", r.jp);
}

void columns(Columns& c, const dungeonTable& r) {
    c("uid", r.uid);
    c("difficult", r.difficult);
    c("rewardType", r.rewardType);
    c("rewardValue", r.rewardValue);
}

namespace {
std::vector<std::string_view> cut(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    for (std::size_t from = 0; from <= text.size();) {
        const auto to = std::min(text.find(at, from), text.size());
        parts.push_back(text.substr(from, to - from));
        from = to + 1;
    }
    return parts;
}

bool write(const Column& column, std::string_view cell, char* record) {
    if (column.kind == Column::text) {
        *reinterpret_cast<std::string_view*>(record + column.offset) = cell;
        return true;
    }
    auto& number = *reinterpret_cast<std::int32_t*>(record + column.offset);
    const auto result = std::from_chars(cell.data(), cell.data() + cell.size(), number);
    return result.ec == std::errc() && result.ptr == cell.data() + cell.size();
}
}

void MgrTable::read(std::string text, const std::vector<Column>& columns, const std::function<void*()>& next) {
    const auto kept = std::make_shared<const std::string>(std::move(text));
    keepForever(kept);
    auto lines = cut(*kept, '\n');
    for (auto& line : lines)
        if (line.ends_with('\r')) line.remove_suffix(1);
    const auto names = cut(lines[0], '\t');
    for (std::size_t line = 1; line < lines.size(); ++line) {
        if (lines[line].empty()) continue;
        const auto cells = cut(lines[line], '\t');
        const auto record = static_cast<char*>(next());
        for (std::size_t i = 0; i < names.size(); ++i) {
            const auto column = std::ranges::find(columns, names[i], &Column::name);
            if (column == columns.end() || i >= cells.size() || !write(*column, cells[i], record))
                Log::error("line {} of a text table: the value of \"{}\" can't be read", line + 1, names[i]);
        }
    }
}
