#pragma once
#include <array>
#include <climits>
#include <cstdint>
#include <glm/vec3.hpp>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "data/enum_names.h"
#include "data/localized.h"

// A column of a table: its form in the file and its field in the record.
struct Column {
    enum Kind : std::uint8_t { int32, uint32, int64, float32, flag, text, texts, list, group };

    std::string name;
    Kind kind;
    std::size_t offset;                    // of the field in the record
    int count = 1;                         // number of consecutive values
    std::size_t nextLanguage = 0;          // bytes to the same field in the next language; 0 if all languages share it
    int since = INT_MIN, until = INT_MAX;  // the versions of the table that have the column
    void (*parse)(std::string_view text, void* field) = nullptr;  // parses the text of a list into the field
    std::vector<std::size_t> members = {};  // for a group: the lists that receive its numbers, as offsets
    std::vector<std::string> memberNames = {};
    std::span<const std::string_view> valueNames = {};  // names of an enumeration's values, indexed by value
};

std::string_view trimmed(std::string_view text);

// Parse lists, which are stored as text: "101,102".
void parseList(std::string_view text, std::vector<std::uint32_t>& list);     // ends at an element that isn't a number
void parseList(std::string_view text, std::vector<std::int32_t>& list);      // skips 0 and elements that aren't numbers
void parseList(std::string_view text, std::vector<std::string_view>& list);  // ends at an element that is a blank
// Ends at an element that is a blank. An element that isn't a number leaves the array's value as it is.
void parseArray(std::string_view text, void* numbers, std::size_t maxCount);
template <class T, std::size_t N>
void parseList(std::string_view text, std::array<T, N>& numbers) {
    static_assert(std::is_integral_v<T> && sizeof(T) == 4);
    parseArray(text, numbers.data(), N);
}

// Collects the columns of a record, in the order of the file. The binary reader, the packer and the printed column list
// use them.
class Columns {
public:
    explicit Columns(const void* record) : record_(static_cast<const char*>(record)) {}

    // Adds a number or a text, an array of them, or a vector of texts. A Localized field has a value for each language.
    template <class T>
    void operator()(std::string_view name, const T& field) {
        add(name, field);
    }

    // Add a column that exists only from (since) or up to (until) this version of the table.
    template <class T>
    void since(int version, std::string_view name, const T& field) {
        add(name, field).since = version;
    }
    template <class T>
    void until(int version, std::string_view name, const T& field) {
        add(name, field).until = version;
    }

    // Adds one element of a field that has several values in each language.
    template <class T, std::size_t N>
    void operator()(std::string_view name, const Localized<std::array<T, N>>& field, std::size_t element) {
        add(name, field[0][element]).nextLanguage = sizeof field[0];
    }

    // Adds several values that are stored as one text, separated by commas.
    template <class T>
    void list(std::string_view name, const T& field) {
        add(name, Column::list, &field).parse = [](std::string_view text, void* field) {
            parseList(text, *static_cast<T*>(field));
        };
    }

    // Adds a group: a count, then that many entries with one number for each of the lists.
    struct Member {
        std::string_view name;
        const std::vector<std::int32_t>& list;
    };
    void group(std::string_view name, std::initializer_list<Member> members);

    std::vector<Column> all;

private:
    std::size_t offset(const void* field) const {
        return static_cast<std::size_t>(static_cast<const char*>(field) - record_);
    }
    Column& add(std::string_view name, Column::Kind kind, const void* field);
    template <class T>
    Column& add(std::string_view name, const T& field) {
        if constexpr (std::is_enum_v<T>) {
            auto& column = add(name, kindOf(std::underlying_type_t<T>()), &field);
            if constexpr (!std::is_convertible_v<T, int>) column.valueNames = enumNames<T>;
            return column;
        } else {
            return add(name, kindOf(field), &field);
        }
    }
    template <class T>
    Column& add(std::string_view name, const Localized<T>& field) {
        auto& column = add(name, field[0]);
        column.nextLanguage = sizeof(T);
        return column;
    }
    template <class T, std::size_t N>
    Column& add(std::string_view name, const std::array<T, N>& field) {
        auto& column = add(name, field[0]);
        column.count *= N;
        return column;
    }
    Column& add(std::string_view name, const glm::vec3& field) {
        auto& column = add(name, field.x);
        column.count = 3;
        return column;
    }

    static Column::Kind kindOf(std::int32_t) { return Column::int32; }
    static Column::Kind kindOf(std::uint32_t) { return Column::uint32; }
    static Column::Kind kindOf(std::int64_t) { return Column::int64; }
    static Column::Kind kindOf(float) { return Column::float32; }
    static Column::Kind kindOf(bool) { return Column::flag; }
    static Column::Kind kindOf(std::string_view) { return Column::text; }
    static Column::Kind kindOf(const std::vector<std::string_view>&) { return Column::texts; }

    const char* record_;
};

template <class Record>
std::vector<Column> columnsOf() {
    const Record sample{};
    Columns collector(&sample);
    columns(collector, sample);
    return std::move(collector.all);
}
