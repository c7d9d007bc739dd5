// Tables: content/tables/<table>.txt
#include <fmt/core.h>

#include "data/tables.h"
#include "tools/pack/rows.h"

void packTables(const path& source, Bundles& bundles) {
    std::set<path> known;
    auto& parser = COtherXMLParser::GetInst();
    for (auto& table : parser.tables()) {
        const auto file = source / "tables" / (table.name + ".txt");
        known.insert(file);
        if (!exists(file)) complain(file, 1, "the game reads this table, but the file is missing");
        const auto rows = readRows(file, table.store.layout());
        auto bytes = encode(rows, table.store.layout());
        for (auto& fault : table.store.load(bytes))
            complain(file, fault.row ? rows.rows[fault.row - 1].line : 0, fault.what);
        bundles.add("Data/" + table.bundle, table.name + ".bytes", std::move(bytes));
    }
    for (auto& file : std::filesystem::directory_iterator(source / "tables"))
        if (!known.contains(file.path())) complain(file.path(), 1, "the game knows no such table");
}
