#include "data/store.h"

#include <algorithm>
#include <cstring>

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

// Reads one column into the record. `languageOffset` is the distance in bytes from the first language's field to the
// one to fill.
void read(ByteReader& reader, const Column& column, char* record, std::size_t languageOffset) {
    char* field = record + column.offset + languageOffset;
    switch (column.kind) {
        case Column::int32:
        case Column::uint32:
        case Column::int64:
        case Column::float32: return reader.copy(field, bytesOf(column.kind) * column.count);
        case Column::flag: *reinterpret_cast<bool*>(field) = reader.number<char>() != 0; return;
        case Column::text:
            for (int i = 0; i < column.count; ++i) reinterpret_cast<std::string_view*>(field)[i] = reader.text();
            return;
        case Column::list: return column.parse(reader.text(), field);
        case Column::texts:
            for (int left = reader.count(); left > 0 && !reader.fault(); --left)
                reinterpret_cast<std::vector<std::string_view>*>(field)->push_back(reader.text());
            return;
        case Column::group:
            for (int left = reader.count(); left > 0 && !reader.fault(); --left)
                for (auto member : column.members)
                    reinterpret_cast<std::vector<std::int32_t>*>(record + member)->push_back(reader.int32());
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

// Reads the language block, which repeats its columns for each language. Languages missing from the file get the values
// of its last one.
void readLanguages(ByteReader& reader, std::span<const Column> block, char* record, int version) {
    const int count = version < 3 ? languages : reader.int32();
    if (count < 1 || count > languages) return reader.fail("the number of languages must be between 1 and 11");
    for (int language = 0; language < count; ++language)
        for (auto& column : block) read(reader, column, record, language * column.nextLanguage);
    for (int language = count; language < languages; ++language)
        for (auto& column : block) {
            if (column.kind == Column::texts) reader.int32();  // here the file has a number instead of texts
            copyLanguage(column, record, count - 1, language);
        }
}

std::size_t minRowSize(const std::vector<Column>& columns) {
    std::size_t size = 0;
    for (auto& column : columns)
        if (column.kind == Column::text || column.kind == Column::list || column.kind == Column::flag)
            size += column.count;
        else
            size += 4;
    return std::max<std::size_t>(size, 1);
}
}

void readRow(ByteReader& reader, std::span<const Column> columns, void* record, int version) {
    for (auto column = columns.begin(); column != columns.end();) {
        if (!column->nextLanguage) {
            read(reader, *column++, static_cast<char*>(record), 0);
            continue;
        }
        const auto end = std::find_if(column, columns.end(), [](auto& each) { return !each.nextLanguage; });
        readLanguages(reader, {column, end}, static_cast<char*>(record), version);
        column = end;
    }
}

Store::Store(const RecordType& recordType) : recordType_(recordType), columns_(recordType.columns()) {}
Store::~Store() = default;

void Store::clear() {
    rows_.clear();
    index_.clear();
}

std::vector<Fault> Store::load(std::string bytes, bool append) {
    std::vector<Fault> faults;
    std::vector<int> dropped;
    const bool unchanged = bytes_ && bytes == *bytes_;
    if (append && unchanged && !empty()) return faults;
    if (!append) clear();
    if (!unchanged) {
        bytes_ = std::make_shared<const std::string>(std::move(bytes));
        keepForever(bytes_);
        ByteReader reader(*bytes_);
        version_ = reader.int32();
        const int rows = reader.int32();
        if (rows < 0) reader.fail("the number of rows is negative");
        if (reader.fault()) faults.push_back({0, reader.fault()});

        std::vector<Column> columns;
        for (auto& column : columns_)
            if (column.since <= version_ && version_ <= column.until) columns.push_back(column);
        const auto capacity = std::min<std::size_t>(std::max(rows, 0), reader.left() / minRowSize(columns) + 1);
        const std::shared_ptr<char[]> memory(new char[capacity * recordType_.size]);
        keepForever(memory);
        loadedRows_.clear();

        for (int row = 1; row <= rows && loadedRows_.size() < capacity && !reader.fault(); ++row) {
            void* record = memory.get() + loadedRows_.size() * recordType_.size;
            recordType_.make(record);
            readRow(reader, columns, record, version_);
            if (const auto fault = reader.fault() ? reader.fault() : recordType_.check(record))
                faults.push_back({row, fault});
            if (!reader.fault() && recordType_.finish(record)) {
                loadedRows_.push_back(record);
            } else {
                recordType_.destroy(record);
                dropped.push_back(row);
            }
        }
        trailingBytes_ = std::string_view(*bytes_).substr(bytes_->size() - reader.left());
    }
    rows_.insert(rows_.end(), loadedRows_.begin(), loadedRows_.end());
    const auto firstIndexFault = faults.size();
    index(faults);
    for (auto& fault : std::span(faults).subspan(firstIndexFault))  // the index doesn't count dropped rows
        for (const int row : dropped) fault.row += row <= fault.row;
    return faults;
}

void Store::sort(Less byKey) {
    index_ = rows_;
    if (!std::is_sorted(index_.begin(), index_.end(), byKey)) std::stable_sort(index_.begin(), index_.end(), byKey);
}

void Store::keepFirst(Less byKey, std::vector<Fault>& faults) {
    sort(byKey);
    index_.erase(std::unique(index_.begin(), index_.end(), std::not_fn(byKey)), index_.end());
    if (index_.size() == rows_.size()) return;
    std::erase_if(rows_, [&, number = 0](void* row) mutable {
        ++number;
        const bool repeated = index_[lowerBound(row, byKey)] != row;
        if (repeated) faults.push_back({number, "ignored, since an earlier row has the same key"});
        return repeated;
    });
}

void Store::keepLast(Less byKey) {
    sort(byKey);
    const auto repeats = [&](void* later, void* row) { return !byKey(row, later); };
    index_.erase(index_.begin(), std::unique(index_.rbegin(), index_.rend(), repeats).base());
    if (index_.size() == rows_.size()) return;
    std::vector<void*> rows;
    for (std::set<void*, Less> seen(byKey); void* row : rows_)
        if (seen.insert(row).second) rows.push_back(index_[lowerBound(row, byKey)]);
    rows_ = std::move(rows);
}

void Store::keepDistinct(Less byKey, Less bySecond) {
    const auto byBoth = [&](void* a, void* b) { return byKey(a, b) || (!byKey(b, a) && bySecond(a, b)); };
    std::set<void*, decltype(byBoth)> seen(byBoth);
    std::erase_if(rows_, [&](void* row) { return !seen.insert(row).second; });
}

std::size_t Store::lowerBound(const void* key, Less before) const {
    return std::lower_bound(index_.begin(), index_.end(), key, before) - index_.begin();
}
