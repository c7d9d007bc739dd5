#include "data/text_tables.h"

#include <fmt/format.h>

#include "engine/assets.h"
#include "engine/log.h"
#include "engine/number.h"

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
std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (std::size_t from = 0; from <= text.size();) {
        const auto to = std::min(text.find(separator, from), text.size());
        parts.push_back(text.substr(from, to - from));
        from = to + 1;
    }
    return parts;
}

// Calls visit(field) with the field in its own type. Only for texts and plain numbers.
template <class Visit>
void visitField(const Column& column, const void* record, Visit visit) {
    const auto field = const_cast<char*>(static_cast<const char*>(record)) + column.offset;
    if (column.kind == Column::text) visit(*reinterpret_cast<std::string_view*>(field));
    if (column.kind == Column::int32) visit(*reinterpret_cast<std::int32_t*>(field));
    if (column.kind == Column::int64) visit(*reinterpret_cast<std::int64_t*>(field));
    if (column.kind == Column::float32) visit(*reinterpret_cast<float*>(field));
}

bool readCell(std::string_view cell, std::string_view& field) {
    field = cell;
    return true;
}
template <class Number>
bool readCell(std::string_view cell, Number& field) {
    const auto number = parseNumber<Number>(trimmed(cell));
    if (number) field = *number;
    return number.has_value();
}
}

std::optional<std::string> MgrTable::ReadTextAsset(const std::string& resource) {
    const auto* text = Assets::builtin<std::string>(resource);
    return text ? std::optional(*text) : std::nullopt;
}

std::string MgrTable::toText(const std::vector<Column>& columns, const std::vector<const void*>& records) {
    std::vector<std::string> names, lines;
    for (auto& column : columns) names.push_back(column.name);
    for (auto record : records) {
        std::vector<std::string> cells;
        for (auto& column : columns) {
            auto& cell = cells.emplace_back();
            visitField(column, record, [&](auto& field) { cell = fmt::format("{}", field); });
        }
        lines.push_back(fmt::format("{}", fmt::join(cells, "\t")));
    }
    return fmt::format("{}\n{}", fmt::join(names, "\t"), fmt::join(lines, "\n"));
}

void MgrTable::read(std::string text, const std::vector<Column>& columns, const std::function<void*()>& addRecord) {
    const auto buffer = std::make_shared<const std::string>(std::move(text));
    keepForever(buffer);
    auto lines = split(*buffer, '\n');
    for (auto& line : lines)
        if (line.ends_with('\r')) line.remove_suffix(1);
    const auto names = split(lines[0], '\t');
    for (std::size_t line = 1; line < lines.size(); ++line) {
        if (lines[line].empty()) continue;
        const auto cells = split(lines[line], '\t');
        const auto record = addRecord();
        for (std::size_t i = 0; i < names.size(); ++i) {
            const auto column = std::ranges::find(columns, names[i], &Column::name);
            bool valid = column != columns.end() && i < cells.size();
            if (valid) visitField(*column, record, [&](auto& field) { valid = readCell(cells[i], field); });
            if (!valid)
                Log::error("line {} of a text table: the column \"{}\" is unknown, or its value is missing or invalid",
                           line + 1, names[i]);
        }
    }
}
