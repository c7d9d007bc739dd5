// Numbered texts: content/texts/*.txt
#include "data/store.h"
#include "tools/pack/rows.h"

namespace {
struct Text {
    std::int32_t id = 0;
    std::int32_t size = 0;
    Localized<std::string_view> text;
};
}

void packTexts(const path& source, Bundles& bundles) {
    const Text sample;
    Columns columns(&sample);
    columns("id", sample.id);
    columns("size", sample.size);
    columns("text", sample.text);

    std::map<int, std::string> where;
    std::array<std::string, 11> rows;
    for (auto& file : std::filesystem::directory_iterator(source / "texts"))
        for (auto rows_ = readRows(file.path(), columns.all); auto& row : rows_.rows) {
            const auto number = [&](const char* name, int otherwise) {
                return row.cells.contains(name) ? std::atoi(row.cells[name].english.c_str()) : otherwise;
            };
            const int id = number("id", 0);
            if (id <= 0) complain(file.path(), row.line, "a text needs a number above 0");
            if (!where.emplace(id, file.path().filename().string() + ":" + std::to_string(row.line)).second)
                complain(file.path(), row.line, "text " + std::to_string(id) + " stands also in " + where[id]);
            for (int language = 0; language < 11; ++language) {
                put(rows[language], id);
                putText(rows[language], language == 7 ? row.cells["text"].japanese : row.cells["text"].english);
                put(rows[language], number("size", 24));
            }
        }
    for (int language = 0; language < 11; ++language) {
        std::string bytes;
        put(bytes, 5);
        put(bytes, static_cast<int>(where.size()));
        const auto name = "global_" + std::to_string(language);
        bundles.add("Global/" + name, name + ".bytes", bytes + rows[language]);
    }
}
