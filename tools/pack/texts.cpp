// Packs the texts: content/texts/*.txt
#include <fmt/core.h>

#include "tools/pack/rows.h"

namespace {
constexpr int lastRequired = 5600;  // the game may use any id up to this one, so each of them gets a text

struct Text {
    std::string english, japanese, size = "24", where;
};
}

std::set<int> packTexts(const path& source, Bundles& bundles) {
    const std::vector<Column> columns{{"id", Column::int32, 0}, {"size", Column::int32, 0}, {"text", Column::text, 0}};
    std::map<int, Text> texts;
    for (auto& file : files(source / "texts")) {
        const auto rows = readRows(file, columns);
        encode(rows, columns);  // reports invalid numbers
        for (auto& row : rows.rows) {
            const auto cellOf = [&](const char* name) {
                const auto cell = row.cells.find(name);
                return cell == row.cells.end() ? Cell{} : cell->second;
            };
            const int id = std::atoi(cellOf("id").english.c_str());
            const auto where = fmt::format("{}:{}", file.filename().string(), row.line);
            if (id <= 0) reportError(file, row.line, "a text needs a number above 0");
            auto [text, isNew] = texts.try_emplace(id);
            if (!isNew)
                reportError(
                    file, row.line,
                    fmt::format("the number {} is already used in {}: choose a free one", id, text->second.where));
            text->second = {cellOf("text").english, cellOf("text").japanese, "24", where};
            if (row.cells.contains("size")) text->second.size = cellOf("size").english;
        }
    }
    std::set<int> writtenIds;
    for (auto& [id, text] : texts) writtenIds.insert(id);
    for (int id = 1; id <= lastRequired; ++id) {  // a text that nobody has written yet shows its id
        const auto number = fmt::format("#{}", id);
        texts.try_emplace(id, Text{number, number, "24", ""});
    }
    for (int language = 0; language < 11; ++language) {
        std::string bytes;
        put(bytes, 5);
        put(bytes, static_cast<int>(texts.size()));
        for (auto& [id, text] : texts) {
            put(bytes, id);
            putText(bytes, language == 7 ? text.japanese : text.english);
            put(bytes, std::atoi(text.size.c_str()));
        }
        const auto name = fmt::format("global_{}", language);
        bundles.add("Global/" + name, name + ".bytes", std::move(bytes));
    }
    return writtenIds;
}
