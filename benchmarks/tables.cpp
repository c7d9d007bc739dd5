#include "data/tables.h"

#include <benchmark/benchmark.h>

#include <unistd.h>

#include <numeric>

#include "data/formula.h"
#include "engine/assets.h"

namespace {
namespace fs = std::filesystem;

// Skips a column of one row, in one language.
void skip(ByteReader& from, const Column& column) {
    const auto repeat = [&](int count, auto one) {
        while (count--) one();
    };
    switch (column.kind) {
        case Column::text:
        case Column::list: return repeat(column.count, [&] { from.text(); });
        case Column::texts: return repeat(from.count(), [&] { from.text(); });
        case Column::group: return repeat(from.count() * std::ssize(column.members), [&] { from.int32(); });
        case Column::flag: return repeat(1, [&] { from.number<char>(); });
        default: return repeat(column.count * (column.kind == Column::int64 ? 2 : 1), [&] { from.int32(); });
    }
}

// Returns the table with a hundred times its rows. With `ownKeys`, each copy differs in its first column.
std::string repeatRows(const std::string& file, std::vector<Column> columns, bool ownKeys) {
    ByteReader from(file);
    const std::int32_t version = from.int32(), count = from.int32();
    std::erase_if(columns, [&](auto& column) { return version < column.since || version > column.until; });
    std::vector<std::string> rows;
    for (int row = 0; row < count; ++row) {
        const auto start = file.size() - from.left();
        for (auto column = columns.begin(); column != columns.end();) {
            const bool block = column->nextLanguage;
            const auto end =
                block ? std::find_if(column, columns.end(), [](auto& each) { return !each.nextLanguage; }) : column + 1;
            for (int languages = block ? from.int32() : 1; languages--;)
                std::for_each(column, end, [&](auto& each) { skip(from, each); });
            column = end;
        }
        rows.push_back(file.substr(start, file.size() - from.left() - start));
    }
    const std::int32_t head[] = {version, count * 100};
    std::string bytes(reinterpret_cast<const char*>(head), sizeof head);
    for (int copy = 0; copy < 100; ++copy)
        for (auto row : rows) {
            if (ownKeys && columns[0].kind == Column::text) {
                row[0] += 1;  // the text's length
                row.insert(1, 1, static_cast<char>(copy + 1));
            } else if (ownKeys)
                row[3] += static_cast<char>(copy);  // the number's highest byte
            bytes += row;
        }
    return bytes;
}

// Table files as large as those of a full game. They are deleted when the program ends.
struct FullSizeTables {
    const fs::path folder = fs::temp_directory_path() / ("hearthmarch-tables-" + std::to_string(getpid()));
    std::vector<std::string> names;

    FullSizeTables() {
        fs::create_directories(folder);
        const auto bundle = Bundle::open(Assets::read("Data/xlsdata.assetbundle").value());
        const auto parser = std::make_unique<COtherXMLParser>();
        for (auto& table : parser->tables()) {
            const auto* file = bundle->get<std::string>(table.name);
            if (!file) continue;
            auto bytes = repeatRows(*file, table.store.layout(), true);
            // Some tables accept only certain values in their first column, so it stays as it is.
            if (!table.store.load(bytes).empty()) bytes = repeatRows(*file, table.store.layout(), false);
            // The file of EffectData also contains the table MissileData, here with 0 rows.
            std::ofstream(folder / table.name, std::ios::binary)
                << bytes << (table.name == "EffectData" ? std::string(4, 0) : "");
            names.push_back(table.name);
        }
    }
    ~FullSizeTables() { fs::remove_all(folder); }

    std::optional<std::string> read(const std::string& name) const {
        std::ifstream in(folder / name, std::ios::binary);
        if (!in) return {};
        std::string bytes(fs::file_size(folder / name), 0);
        in.read(bytes.data(), std::ssize(bytes));
        return bytes;
    }
};
const FullSizeTables& fullSizeTables() {
    static const FullSizeTables files;
    return files;
}

// Rows are never freed, so there are only a few iterations.
void loadAll(benchmark::State& state) {
    const auto& files = fullSizeTables();
    const auto before =
        std::exchange(CLoadAssetbundle_XLS::readAsset, [&](auto&, auto& name) { return files.read(name); });
    for (auto _ : state) {
        tables().DestroyInst();
        if (CLoadAssetbundle_XLS::Load() < 0) state.SkipWithError("the tables can't be read");
    }
    state.counters["stages"] = static_cast<double>(tables().MemDungeonBaseData.size());
    tables().DestroyInst();
    CLoadAssetbundle_XLS::readAsset = before;
}
BENCHMARK(loadAll)->Name("tables/load_all")->Unit(benchmark::kMillisecond)->Iterations(3);

// The reference for tables/load_all: reads and keeps the files, and looks at each byte.
void bytes(benchmark::State& state) {
    const auto& files = fullSizeTables();
    std::vector<std::string> kept;
    std::size_t size = 0;
    for (auto _ : state) {
        size = 0;
        for (auto& name : files.names) {
            const auto& bytes = kept.emplace_back(files.read(name).value());
            benchmark::DoNotOptimize(std::accumulate(bytes.begin(), bytes.end(), 0u));
            size += bytes.size();
        }
    }
    state.counters["bytes"] = static_cast<double>(size);
}
BENCHMARK(bytes)->Name("tables/bytes")->Unit(benchmark::kMillisecond)->Iterations(3);

// Most factors have fractions, so that each step of the formula has digits to round.
void damage(benchmark::State& state) {
    const std::string formula = "a*b*c*d/10000*f/10000*g/10000*h*k";
    double attack = 580.3f;
    for (auto _ : state) {
        benchmark::DoNotOptimize(attack);
        benchmark::DoNotOptimize(CAurelFunction::FunctionA(
            formula, {attack, 1.17f, 1.05f, 23500, 412.7f, 15300, 12000, 1.08f, 1.1f, 1, 0.93f}));
    }
}
BENCHMARK(damage)->Name("formula/damage");
}
