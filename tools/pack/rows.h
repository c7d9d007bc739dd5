#pragma once
#include "data/columns.h"
#include "tools/pack/pack.h"

// The format in which people write rows:
//
//     # A comment.
//     words type  Dealer Tanker Supporter        names for a column's numbers, from 0 on; "Siege=4" sets a number.
//                                                Default: the names in the column's enumeration.
//     columns code type hp                       the columns of the first values in a row
//     always maxRank=6                           the value of a column if a row below doesn't set it
//
//     1011  Dealer  820  name="Wren" | "レン"     English, then Japanese; the other languages read English
//         story="An indented line goes on."
//     1012  Dealer  990  like=1011                 copies the rest from the row with this key
//     1013  Dealer  990  portrait=wren/$type       wren/Dealer: the row's own type, even if "like" copies the portrait
//     ruff=1014  Dealer  820                       a row with a name, which can replace its key in "like=ruff", and in
//                                                other tables' columns that refer to this table (tables.cpp)
//
// Arrays and lists are written as 1,2,3, a group as 1:30,2:40. Everything that isn't set is 0 or empty. A list in a
// column that takes only one number makes a row for each of its numbers.
//
// Rows that follow a rule are written only once:
//
//     each a=1..3 b=1..10 c={a*10+b}             repeats the lines up to the next "each" for each a and b
//     {1000+c}  {a:Dealer,Tanker}  {k*100}       a formula, rounded down; the a-th of a list, which wraps around
//     {b*600:,}                                  with thousands separators: "1,200"
//     each                                       ends the repetition
//
// The letters are a to j. An "always" line above an "each" can use them, too. k counts the rows from 1, and restarts at
// each "always" and with each repetition. Outside of an "each", braces are plain text, so rows that only need k are put
// below "each a=1".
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
    std::map<std::string, std::map<std::string, std::string>> words;  // the number of each name, by column
    std::map<std::string, std::string> names = {};                    // the keys of the rows that have a name
};
Rows readRows(const path& file, const std::vector<Column>& columns);

// Returns the rows in the binary form of the game's newest table version.
std::string encode(const Rows& rows, const std::vector<Column>& columns);

template <class Number>
void put(std::string& bytes, Number number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}
void putText(std::string& bytes, std::string_view text);
