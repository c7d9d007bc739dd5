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

// Reads one column into the record. `away` is the distance in bytes from the first language's field to the one to fill.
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

// Reads the language block, which repeats its columns for each language. Languages missing from the file get the values
// of its last one.
void readLanguages(ByteReader& from, std::span<const Column> block, char* record, int version) {
    const int count = version < 3 ? languages : from.int32();
    if (count < 1 || count > languages) return from.fail("has an impossible number of languages");
    for (int language = 0; language < count; ++language)
        for (auto& column : block) read(from, column, record, language * column.nextLanguage);
    for (int language = count; language < languages; ++language)
        for (auto& column : block) {
            if (column.kind == Column::texts) from.int32();  // here the file has a number instead of texts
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

Store::Store(const Shape& shape) : shape_(shape), columns_(shape.columns()) {}
Store::~Store() = default;

void Store::clear() {
    rows_.clear();
    index_.clear();
}

std::vector<Fault> Store::load(std::string bytes, bool onTop) {
    std::vector<Fault> faults;
    std::vector<int> dropped;
    const bool known = bytes_ && bytes == *bytes_;
    if (onTop && known && !empty()) return faults;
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
        const auto room = std::min<std::size_t>(std::max(rows, 0), from.left() / leastBytes(columns) + 1);
        const std::shared_ptr<char[]> memory(new char[room * shape_.size]);
        keepForever(memory);
        read_.clear();

        for (int row = 1; row <= rows && read_.size() < room && !from.fault(); ++row) {
            void* record = memory.get() + read_.size() * shape_.size;
            shape_.make(record);
            readRow(from, columns, record, version_);
            if (const auto fault = from.fault() ? from.fault() : shape_.check(record)) faults.push_back({row, fault});
            if (!from.fault() && shape_.complete(record)) {
                read_.push_back(record);
            } else {
                shape_.destroy(record);
                dropped.push_back(row);
            }
        }
        rest_ = std::string_view(*bytes_).substr(bytes_->size() - from.left());
    }
    rows_.insert(rows_.end(), read_.begin(), read_.end());
    const auto told = faults.size();
    index(faults);
    for (auto& fault : std::span(faults).subspan(told))  // the index doesn't count dropped rows
        for (const int row : dropped) fault.row += row <= fault.row;
    return faults;
}

void Store::sort(Less key) {
    index_ = rows_;
    if (!std::is_sorted(index_.begin(), index_.end(), key)) std::stable_sort(index_.begin(), index_.end(), key);
}

void Store::keepFirst(Less key, std::vector<Fault>& faults) {
    sort(key);
    index_.erase(std::unique(index_.begin(), index_.end(), std::not_fn(key)), index_.end());
    if (index_.size() == rows_.size()) return;
    std::erase_if(rows_, [&, number = 0](void* row) mutable {
        ++number;
        const bool repeated = index_[lowerBound(row, key)] != row;
        if (repeated) faults.push_back({number, "repeats the key of an earlier row, which stays"});
        return repeated;
    });
}

void Store::keepLast(Less key) {
    sort(key);
    const auto repeats = [&](void* later, void* row) { return !key(row, later); };
    index_.erase(index_.begin(), std::unique(index_.rbegin(), index_.rend(), repeats).base());
    if (index_.size() == rows_.size()) return;
    std::vector<void*> rows;
    for (std::set<void*, Less> seen(key); void* row : rows_)
        if (seen.insert(row).second) rows.push_back(index_[lowerBound(row, key)]);
    rows_ = std::move(rows);
}

void Store::keepDistinct(Less key, Less second) {
    const auto both = [&](void* a, void* b) { return key(a, b) || (!key(b, a) && second(a, b)); };
    std::set<void*, decltype(both)> seen(both);
    std::erase_if(rows_, [&](void* row) { return !seen.insert(row).second; });
}

std::size_t Store::lowerBound(const void* key, Less before) const {
    return std::lower_bound(index_.begin(), index_.end(), key, before) - index_.begin();
}
