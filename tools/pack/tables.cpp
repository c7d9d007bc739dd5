// Packs the tables: content/tables/<table>.txt
#include <fmt/core.h>

#include <sstream>

#include "data/tables.h"
#include "data/trigger_data_manager.h"
#include "tools/pack/rows.h"

namespace {
constexpr std::size_t versionSize = 4, headerSize = 8;

// Packs the scripted cameras: a row for each step, in the order in which they play. The binary file has no version, and
// each kind of step has its own columns.
std::string packTriggers(const path& file) {
    const std::vector<Column> headColumns{{"sequence", Column::uint32, 0}, {"kind", Column::int32, 0}};
    auto all = headColumns;
    for (int kind = ITrigger::Start; kind <= ITrigger::End; ++kind)
        for (auto& column : ITrigger::layout(ITrigger::Kind(kind))) all.push_back(column);
    const auto rows = readRows(file, all);

    std::map<std::uint32_t, std::vector<std::string>> sequences;
    for (auto& row : rows.rows) {
        const auto encodeRow = [&](auto& columns) {
            return encode({file, {row}, rows.words}, columns).substr(headerSize);
        };
        const auto start = encodeRow(headColumns);
        ByteReader reader(start);
        const auto id = reader.number<std::uint32_t>();
        const auto kind = reader.number<ITrigger::Kind>();
        const auto columns = ITrigger::layout(kind);
        if (columns.empty())
            reportError(file, row.line, fmt::format("there is no camera step of the kind {}", static_cast<int>(kind)));
        auto& step = sequences[id].emplace_back();
        put(step, kind);
        step += encodeRow(columns);
    }
    std::string bytes;
    put(bytes, static_cast<std::int32_t>(sequences.size()));
    for (auto& [id, steps] : sequences) {
        put(bytes, id);
        put(bytes, static_cast<std::int32_t>(steps.size()));
        for (std::uint32_t slot = 0; auto& step : steps) {
            put(bytes, slot++);
            bytes += step;
        }
    }
    return bytes;
}

struct ColumnRef {
    const char *table, *column;
};
// The key of each table, and the columns that refer to it. 0 refers to nothing.
const std::pair<ColumnRef, std::vector<ColumnRef>> references[] = {
    {{"FriendBase", "code"},
     {{"FriendBase", "next"},
      {"friendgraphic", "code"},
      {"CollectionSoilderData", "soldier"},
      {"ServerDungeon", "monster"}}},
    {{"ActSkillData", "code"}, {{"FriendBase", "activeSkill"}}},
    {{"PasSkillData", "code"}, {{"FriendBase", "passiveSkill"}}},
    {{"AcRank", "index"}, {{"ActSkillData", "index"}}},
    {{"BuffBase", "code"}, {{"AcRank", "buff1"}, {"AcRank", "buff2"}}},
    {{"ItemData", "code"}, {{"ItemData", "upgrade"}, {"collectionitem", "item"}}},
    {{"DungeonBase", "stage"}, {{"ServerDungeon", "stage"}, {"ServerDungeon", "next"}, {"PartMapData", "stages"}}},
    {{"questcomplete", "id"},
     {{"dungeonquest", "completion"},
      {"townquest", "completion"},
      {"dailyquest", "completion"},
      {"specialquest", "completion"}}},
    {{"Achievement", "code"}, {{"Achievement", "next"}}},
    {{"stardata", "id"}, {{"stardata", "next"}}},
    {{"siegeinfo", "level"}, {{"playerexp", "level"}}},
    {{"mailrewarddata", "code"},
     {{"attendance", "reward"},
      {"7attendance", "reward"},
      {"PlayEventAttendance", "reward"},
      {"GuildAddAttedanceReward", "reward"},
      {"PuzzleReward", "reward"},
      {"stardata", "reward"},
      {"LevelUpEvent", "reward"},
      {"GiftBoxEvent", "reward"},
      {"RouletteEvent", "reward"},
      {"GrowPackage", "reward"},
      {"CaratAccrue", "reward"},
      {"CaratPack", "reward"}}}};

// Returns all numbers in a column, with their lines.
std::multimap<std::string, int> numbersIn(const Rows& rows, const char* column) {
    std::multimap<std::string, int> numbers;
    const auto words = rows.words.find(column);
    const auto numberOf = [&](const std::string& text) {
        if (words == rows.words.end()) return text;
        const auto word = words->second.find(text);
        return word == words->second.end() ? text : word->second;
    };
    for (auto& row : rows.rows)
        if (const auto cell = row.cells.find(column); cell != row.cells.end()) {
            std::istringstream list(cell->second.english);
            for (std::string text; std::getline(list, text, ',');) numbers.emplace(numberOf(text), cell->second.line);
        }
    return numbers;
}

void checkReferences(const std::map<std::string, Rows>& tables) {
    for (auto& [key, referrers] : references) {
        const auto keys = numbersIn(tables.at(key.table), key.column);
        for (auto& [table, column] : referrers)
            for (auto& [number, line] : numbersIn(tables.at(table), column))
                if (number != "0" && !keys.contains(number))
                    reportError(tables.at(table).file, line,
                                fmt::format("{}.txt has no row with the {} {}", key.table, key.column, number));
    }
}
}

void packTables(const path& source, Bundles& bundles) {
    std::set<path> knownFiles;
    const auto sourceOf = [&](const std::string& table) {
        const auto file = source / "tables" / (table + ".txt");
        knownFiles.insert(file);
        if (!exists(file)) reportError(file, 1, "this file is missing, but the game needs the table");
        return file;
    };
    struct Packed {
        std::string bundle, name, bytes;
    };
    std::vector<Packed> packed{{"xlsdata", "Trigger", packTriggers(sourceOf("Trigger"))}};
    std::map<std::string, Rows> all;
    for (auto& table : tables().tables()) all[table.name] = readRows(sourceOf(table.name), table.store.layout());
    for (auto& [key, referrers] : references)
        for (auto& [table, column] : referrers)
            if (const auto& names = all.at(key.table).names; !names.empty())
                all.at(table).words[column].insert(names.begin(), names.end());
    for (auto& table : tables().tables()) {
        const auto& rows = all.at(table.name);
        const auto& file = rows.file;
        auto bytes = encode(rows, table.store.layout());
        for (auto& fault : table.store.load(bytes))
            reportError(file, fault.row ? rows.rows[fault.row - 1].line : 0, fault.what);
        if (table.options.continuesFile)
            packed.back().bytes += bytes.substr(versionSize);
        else
            packed.push_back({table.bundle, table.name, std::move(bytes)});
    }
    checkReferences(all);
    for (auto& [bundle, name, bytes] : packed) bundles.add("Data/" + bundle, name + ".bytes", std::move(bytes));
    for (auto& file : files(source / "tables"))
        if (!knownFiles.contains(file))
            reportError(file, 1, "the game has no table with this name: rename or delete the file");
}
