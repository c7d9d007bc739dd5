#pragma once
#include "data/columns.h"
#include "tools/pack/pack.h"

// Rows as people write them:
//
//     # A comment.
//     words type  Dealer Tanker Supporter        numbers of a column by name, counted from 0; "Siege=4" sets one
//     columns code type hp                       what a row's first values are
//     always maxRank=6                           the value of a column where the rows below say nothing
//
//     1011  Dealer  820  name="Wren" | "レン"     English, then Japanese; the other languages read English
//         story="An indented line goes on."
//     1012  Dealer  990  like=1011                 the rest as in the row with this key
//
// Arrays and lists are written 1,2,3. What nobody names is 0 or empty.
struct Cell {
    std::string english, japanese;
    int line = 0;
};
struct Row {
    int line;
    std::map<std::string, Cell> cells;
};
struct Rows {
    path file;
    std::vector<Row> rows;
    std::map<std::string, std::map<std::string, std::string>> words;  // by column and name
};
Rows readRows(const path& file, const std::vector<Column>& columns);

// The rows as the game's table in its newest version.
std::string encode(const Rows& rows, const std::vector<Column>& columns);

template <class Number>
void put(std::string& bytes, Number number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}
void putText(std::string& bytes, std::string_view text);
