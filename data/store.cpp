#include "data/store.h"

void keepForever(std::shared_ptr<const void> kept) {
    static auto& all = *new std::vector<std::shared_ptr<const void>>;
    all.push_back(std::move(kept));
}

std::string_view lowerCase(std::string_view text) {
    const auto capital = [](char c) { return c >= 'A' && c <= 'Z'; };
    if (std::ranges::none_of(text, capital)) return text;
    auto lower = std::make_shared<std::string>(text);
    for (char& c : *lower)
        if (capital(c)) c += 'a' - 'A';
    keepForever(lower);
    return *lower;
}

namespace {
constexpr int languages = 11;

std::size_t bytesOf(Column::Kind kind) { return kind == Column::int64 ? 8 : 4; }

// Reads one column into the record, in the language that lies `away` bytes from the first.
void read(ByteReader& from, const Column& column, char* record, std::size_t away) {
    char* field = record + column.offset + away;
    switch (column.kind) {
        case Column::int32:
        case Column::uint32:
        case Column::int64:
        case Column::number: return from.copy(field, bytesOf(column.kind) * column.count);
        case Column::flag: *reinterpret_cast<bool*>(field) = from.number<char>() != 0; return;
        case Column::text:
            for (int i = 0; i < column.count; ++i) reinterpret_cast<std::string_view*>(field)[i] = from.text();
            return;
        case Column::list: return column.cut(from.text(), field);
        case Column::texts:
            for (int left = from.count(); left > 0 && !from.fault(); --left)
                reinterpret_cast<std::vector<std::string_view>*>(field)->push_back(from.text());
            return;
        case Column::group:
            for (int left = from.count(); left > 0 && !from.fault(); --left)
                for (auto member : column.members)
                    reinterpret_cast<std::vector<std::int32_t>*>(record + member)->push_back(from.int32());
            return;
    }
}

void copyLanguage(const Column& column, char* record, int from, int to) {
    const auto field = [&](int language) { return record + column.offset + language * column.nextLanguage; };
    if (column.kind == Column::texts) {
        using Texts = std::vector<std::string_view>;
        *reinterpret_cast<Texts*>(field(to)) = *reinterpret_cast<Texts*>(field(from));
    } else {
        const auto size = column.kind == Column::text ? sizeof(std::string_view) : bytesOf(column.kind);
        std::memcpy(field(to), field(from), size * column.count);
    }
}

// The language block: its columns once a language. Languages that the file lacks take the last one it has.
void readLanguages(ByteReader& from, std::span<const Column> block, char* record, int version) {
    const int count = version < 3 ? languages : from.int32();
    if (count < 1 || count > languages) return from.fail("has an impossible number of languages");
    for (int language = 0; language < count; ++language)
        for (auto& column : block) read(from, column, record, language * column.nextLanguage);
    for (int language = count; language < languages; ++language)
        for (auto& column : block) {
            if (column.kind == Column::texts) from.int32();  // the file keeps a number for each of them
            copyLanguage(column, record, count - 1, language);
        }
}

std::size_t leastBytes(const std::vector<Column>& columns) {
    std::size_t least = 0;
    for (auto& column : columns)
        if (column.kind == Column::text || column.kind == Column::list || column.kind == Column::flag)
            least += column.count;
        else
            least += 4;
    return std::max<std::size_t>(least, 1);
}
}

void readRow(ByteReader& from, std::span<const Column> columns, void* record, int version) {
    for (auto column = columns.begin(); column != columns.end();) {
        if (!column->nextLanguage) {
            read(from, *column++, static_cast<char*>(record), 0);
            continue;
        }
        const auto end = std::find_if(column, columns.end(), [](auto& each) { return !each.nextLanguage; });
        readLanguages(from, {column, end}, static_cast<char*>(record), version);
        column = end;
    }
}

std::vector<Fault> Store::load(std::string bytes, bool onTop) {
    std::vector<Fault> faults;
    std::vector<int> dropped;
    const bool known = bytes_ && bytes == *bytes_;
    if (onTop && known && held()) return faults;
    if (!onTop) clear();
    if (!known) {
        bytes_ = std::make_shared<const std::string>(std::move(bytes));
        keepForever(bytes_);
        ByteReader from(*bytes_);
        version_ = from.int32();
        const int rows = from.int32();
        if (rows < 0) from.fail("has an impossible number of rows");
        if (from.fault()) faults.push_back({0, from.fault()});

        std::vector<Column> columns;
        for (auto& column : columns_)
            if (column.since <= version_ && version_ <= column.until) columns.push_back(column);
        expect(std::min<std::size_t>(std::max(rows, 0), from.left() / leastBytes(columns) + 1));

        for (int row = 1; row <= rows && !from.fault(); ++row) {
            const auto record = next();
            readRow(from, columns, record, version_);
            if (const auto fault = from.fault() ? from.fault() : check(record)) faults.push_back({row, fault});
            if (from.fault() || !complete(record)) dropLast(), dropped.push_back(row);
        }
        rest_ = std::string_view(*bytes_).substr(bytes_->size() - from.left());
    }
    take();
    const auto told = faults.size();
    index(faults);
    for (auto& fault : std::span(faults).subspan(told))  // the index counts only the rows that stayed
        for (const int row : dropped) fault.row += row <= fault.row;
    return faults;
}
