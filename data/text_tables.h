#pragma once
#include "data/store.h"

// A text of the guild's and the raid's web screens, which know two languages.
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

// Small tables that come with the program as text: a line of column names, then a line a row, with tabs between.
class MgrTable {
public:
    // Keeps the table of a text. A table that is there already stays as it is.
    template <class T>
    static void AddTable(std::string text) {
        if (!table<T>().empty()) return;
        const T sample;
        Columns told(&sample);
        columns(told, sample);
        read(std::move(text), told.all, [] { return static_cast<void*>(&table<T>().emplace_back()); });
    }

    template <class T>
    static const std::deque<T>& GetList() {
        return table<T>();
    }

    template <class T, class Field>
    static std::vector<const T*> GetList(Field T::*field, const Field& value) {
        std::vector<const T*> found;
        for (auto& row : table<T>())
            if (row.*field == value) found.push_back(&row);
        return found;
    }
    template <class T, class Field>
    static const T* GetValue(Field T::*field, const Field& value) {
        const auto row = std::ranges::find(table<T>(), value, field);
        return row == table<T>().end() ? nullptr : &*row;
    }

    // The row at this place, from 0: whoever writes the table numbers its rows so.
    template <class T>
    static const T* GetValueByUID(std::int32_t place) {
        return place >= 0 && place < std::ssize(table<T>()) ? &table<T>()[place] : nullptr;
    }

private:
    template <class T>
    static std::deque<T>& table() {
        static auto& rows = *new std::deque<T>;
        return rows;
    }
    static void read(std::string text, const std::vector<Column>& columns, const std::function<void*()>& next);
};
