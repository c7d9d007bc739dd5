#pragma once
#include "data/columns.h"
#include "tools/pack/pack.h"

// Rows as people write them:
//
//     # A comment.
//     words type  Dealer Tanker Supporter        numbers of a column by name, counted from 0; "Siege=4" sets one.
//                                                Without it the names of the column's enumeration hold, if it has one.
//     columns code type hp                       what a row's first values are
//     always maxRank=6                           the value of a column where the rows below say nothing
//
//     1011  Dealer  820  name="Wren" | "レン"     English, then Japanese; the other languages read English
//         story="An indented line goes on."
//     1012  Dealer  990  like=1011                 the rest as in the row with this key
//
// Arrays and lists are written 1,2,3; a counted group 1:30,2:40. What nobody names is 0 or empty.
//
// Rows that follow a rule are written once:
//
//     each a=1..3 b=1..10 c={a*10+b}             all up to the next "each" stands once for each a, and in it for each b
//     {1000+c}  {a:Dealer,Tanker}  {k*100}       a formula, rounded down; the a-th of a list, which wraps around
//     {b*600:,}                                  with its digits grouped, for the player: "1,200"
//     each                                       ends it
//
// The letters are a to j; k counts the rows below the last "always" or "each", from 1. Outside an "each" braces are
// plain text, so rows that need only k stand under "each a=1".
struct Cell {
    std::string english, japanese;
    int line = 0;
    bool operator==(const Cell&) const = default;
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
