#pragma once
#include <optional>

#include "data/store.h"

// A text of the web screens for guild and raid. They have two languages: Japanese, and one for everybody else.
struct stringTable {
    std::int32_t uid = 0;
    std::string_view ko, jp;
};
void columns(Columns& c, const stringTable& r);

// A dungeon that the guild raid offers.
struct dungeonTable {
    std::int32_t uid = 0;
    std::int32_t difficult = 0;
    std::int32_t rewardType = 0;
    std::int32_t rewardValue = 0;
};
void columns(Columns& c, const dungeonTable& r);

// Small tables that are built in as text: a line of column names, then a line for each row, with tabs between the
// cells.
class MgrTable {
public:
    // Add the table from a built-in text, or from the given one. A table that already has rows stays as it is.
    template <class T>
    static void AddAssetTable(const std::string& resource) {
        if (auto text = ReadTextAsset(resource)) AddTable<T>(std::move(*text));
    }
    template <class T>
    static void AddTable(std::string text) {
        if (table<T>().empty()) SetTableList(ConvertDataToList<T>(std::move(text)));
    }
    template <class T>
    static void SetTableList(std::vector<T> rows) {
        table<T>() = std::move(rows);
    }
    static std::optional<std::string> ReadTextAsset(const std::string& resource);

    // A cell that can't be parsed is logged, and its field keeps its default.
    template <class T>
    static std::vector<T> ConvertDataToList(std::string text) {
        std::vector<T> rows;
        read(std::move(text), columnsOf<T>(), [&] { return static_cast<void*>(&rows.emplace_back()); });
        return rows;
    }

    template <class T>
    static const std::vector<T>& GetList() {
        return table<T>();
    }

    // Return the rows that pass a test, or whose field has the value or one of the values.
    template <class T, class Test>
    static std::vector<const T*> GetListByFileds(Test test) {
        std::vector<const T*> found;
        for (auto& row : table<T>())
            if (test(row)) found.push_back(&row);
        return found;
    }
    template <class T, class Field>
    static std::vector<const T*> GetListByValues(Field T::*field, const std::vector<Field>& values) {
        return GetListByFileds<T>([&](auto& row) { return std::ranges::count(values, row.*field); });
    }
    template <class T, class Field>
    static std::vector<const T*> GetList(Field T::*field, const Field& value) {
        return GetListByValues<T, Field>(field, {value});
    }

    // Returns the first of these rows, or null.
    template <class T, class Field>
    static const T* GetValue(Field T::*field, const Field& value) {
        return first(GetList(field, value));
    }

    // Returns the row at an index. The uids in these tables are the row numbers, counted from 0.
    template <class T>
    static const T* GetValueByUID(std::int32_t place) {
        return place >= 0 && place < std::ssize(table<T>()) ? &table<T>()[place] : nullptr;
    }

    // Not called by the game:
    template <class T>
    static std::string ConvertListToData(const std::vector<T>& rows) {
        std::vector<const void*> records;
        for (auto& row : rows) records.push_back(&row);
        return toText(columnsOf<T>(), records);
    }
    // Change the table in memory only. Pointers to its rows may become invalid.
    template <class T>
    static void AddRow(const T& row) {
        table<T>().push_back(row);
    }
    template <class T>
    static void RemoveRow(const T* row) {
        auto& rows = table<T>();
        const auto at = std::ranges::find_if(rows, [&](auto& each) { return &each == row; });
        if (at != rows.end()) rows.erase(at);
    }
    template <class T, class Test>
    static const T* GetValueByFields(Test test) {
        return first(GetListByFileds<T>(test));
    }
    template <class T, class Field>
    static const T* GetValueByValues(Field T::*field, const std::vector<Field>& values) {
        return first(GetListByValues(field, values));
    }

private:
    template <class T>
    static std::vector<T>& table() {
        static auto& rows = *new std::vector<T>;
        return rows;
    }
    template <class T>
    static const T* first(const std::vector<const T*>& rows) {
        return rows.empty() ? nullptr : rows.front();
    }
    static void read(std::string text, const std::vector<Column>& columns, const std::function<void*()>& addRecord);

    // Not called by the game:
    static std::string toText(const std::vector<Column>& columns, const std::vector<const void*>& records);
};
