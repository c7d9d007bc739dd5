#include "tools/pack/rows.h"

#include <fmt/core.h>

#include <charconv>
#include <stdexcept>

namespace {
constexpr int version = 5, languages = 11, japanese = 7;

struct Wrong {
    int line;
    std::string reason;
};

// A statement is a line with the indented lines below it.
struct Statement {
    int line;
    std::string text;
};
std::vector<Statement> statements(const path& file) {
    std::vector<Statement> all;
    std::istringstream lines(readFile(file));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        const auto first = line.find_first_not_of(" \t\r");
        const bool goesOn = first && !all.empty();
        if (goesOn)
            all.back().text += '\n' + line;
        else if (first != line.npos && line[first] != '#')
            all.push_back({number, line});
        else if (!all.empty())
            all.back().text += '\n';
    }
    return all;
}

struct Word {
    std::string name;  // of name=value
    Cell cell;
};

class Reader {
public:
    explicit Reader(const Statement& statement) : text_(statement.text), line_(statement.line) {}

    bool next(Word& word) {
        blanks();
        if (at_ == text_.size()) return false;
        word = {"", {"", "", line_}};
        auto end = at_;
        while (end < text_.size() && (std::isalnum(static_cast<unsigned char>(text_[end])) || text_[end] == '_')) ++end;
        if (end > at_ && end < text_.size() && text_[end] == '=') {
            word.name = text_.substr(at_, end - at_);
            at_ = end + 1;
        }
        word.cell.japanese = word.cell.english = value();
        const auto here = at_;
        const auto line = line_;
        blanks();
        if (at_ < text_.size() && text_[at_] == '|') {
            ++at_;
            blanks();
            word.cell.japanese = value();
        } else {
            at_ = here;
            line_ = line;
        }
        return true;
    }

private:
    void blanks() {
        for (; at_ < text_.size(); ++at_) {
            if (text_[at_] == '#') at_ = std::min(text_.find('\n', at_), text_.size());
            if (at_ == text_.size() || !std::isspace(static_cast<unsigned char>(text_[at_]))) return;
            line_ += text_[at_] == '\n';
        }
    }
    std::string value() {
        std::string value;
        if (at_ == text_.size() || text_[at_] != '"') {
            while (at_ < text_.size() && !std::isspace(static_cast<unsigned char>(text_[at_])) && text_[at_] != '|')
                value += text_[at_++];
            return value;
        }
        for (++at_; at_ < text_.size() && text_[at_] != '"' && text_[at_] != '\n'; ++at_) {
            if (text_[at_] != '\\' || at_ + 1 == text_.size())
                value += text_[at_];
            else
                value += text_[++at_] == 'n' ? '\n' : text_[at_];
        }
        if (at_ == text_.size() || text_[at_] != '"') throw Wrong{line_, "a text has no end"};
        ++at_;
        return value;
    }

    const std::string& text_;
    std::size_t at_ = 0;
    int line_;
};

const Column* columnOf(const std::vector<Column>& columns, const std::string& name) {
    const auto at = std::ranges::find(columns, name, &Column::name);
    return at == columns.end() ? nullptr : &*at;
}

std::vector<std::string> cut(const std::string& text, char at) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, at);) parts.push_back(part);
    return parts;
}

template <class Number>
void putNumber(std::string& bytes, const std::string& text) {
    Number number{};
    const auto end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    if (result.ec == std::errc::result_out_of_range) throw std::runtime_error(text + " is too large or too small");
    if (result.ec != std::errc() || result.ptr != end)
        throw std::runtime_error(fmt::format("\"{}\" is no number", text));
    put(bytes, number);
}

void putValue(std::string& bytes, const Column& column, const std::string& text,
              const std::map<std::string, std::string>& words) {
    const auto number = [&](const std::string& word) {
        const auto known = words.find(word);
        return known == words.end() ? word : known->second;
    };
    const auto one = [&](const std::string& word) {
        switch (column.kind) {
            case Column::int32: return putNumber<std::int32_t>(bytes, number(word));
            case Column::uint32: return putNumber<std::uint32_t>(bytes, number(word));
            case Column::int64: return putNumber<std::int64_t>(bytes, number(word));
            case Column::number: return putNumber<float>(bytes, number(word));
            case Column::flag:
                if (word != "0" && word != "1") throw std::runtime_error("must be 0 or 1");
                return put<char>(bytes, word == "1");
            default: return putText(bytes, word);
        }
    };
    if (column.kind == Column::texts || column.kind == Column::group) {
        const auto parts = cut(text, column.kind == Column::texts ? '\n' : ',');
        put(bytes, static_cast<std::int32_t>(parts.size()));
        for (auto& part : parts) {
            if (column.kind == Column::texts) {
                putText(bytes, part);
                continue;
            }
            const auto numbers = cut(part, ':');
            if (numbers.size() != column.members.size())
                throw std::runtime_error(fmt::format("\"{}\" must have {} numbers", part, column.members.size()));
            for (auto& each : numbers) putNumber<std::int32_t>(bytes, number(each));
        }
        return;
    }
    const bool isText = column.kind == Column::text || column.kind == Column::list;
    if (column.count == 1) return one(text.empty() && !isText ? "0" : text);
    const auto parts = cut(text, ',');
    if (std::ssize(parts) > column.count)
        throw std::runtime_error(fmt::format("has more than {} values", column.count));
    for (int i = 0; i < column.count; ++i) one(i < std::ssize(parts) ? parts[i] : isText ? "" : "0");
}
}

void putText(std::string& bytes, std::string_view text) {
    auto size = static_cast<std::uint32_t>(text.size());
    for (; size > 127; size >>= 7) bytes += static_cast<char>(size | 128);
    bytes += static_cast<char>(size);
    bytes += text;
}

Rows readRows(const path& file, const std::vector<Column>& columns) {
    Rows rows{file, {}, {}};
    std::vector<std::string> order;
    std::map<std::string, Cell> always;
    std::map<std::string, std::map<std::string, Cell>> rowsByKey;
    for (auto& statement : statements(file)) try {
            Reader reader(statement);
            Word word;
            const auto known = [&](const std::string& name) {
                if (!columnOf(columns, name))
                    throw Wrong{word.cell.line, fmt::format("there is no column \"{}\"", name)};
            };
            reader.next(word);
            const auto head = word.name.empty() ? word.cell.english : "";
            if (head == "columns") {
                order.clear();
                while (reader.next(word)) known(word.cell.english), order.push_back(word.cell.english);
            } else if (head == "words") {
                if (!reader.next(word)) throw Wrong{statement.line, "names no column"};
                known(word.cell.english);
                auto& words = rows.words[word.cell.english];
                words.clear();
                for (int number = 0; reader.next(word); ++number) {
                    const bool set = !word.name.empty();
                    if (set) number = std::atoi(word.cell.english.c_str());
                    words[set ? word.name : word.cell.english] = std::to_string(number);
                }
            } else if (head == "always") {
                always.clear();
                while (reader.next(word)) known(word.name), always[word.name] = word.cell;
            } else {
                Row row{statement.line, {}};
                std::size_t place = 0;
                do {
                    if (word.name.empty()) {
                        if (place == order.size()) throw Wrong{word.cell.line, "the row has more values than columns"};
                        word.name = order[place++];
                    }
                    if (word.name != "like") known(word.name);
                    if (!row.cells.emplace(word.name, word.cell).second)
                        throw Wrong{word.cell.line, fmt::format("\"{}\" is said twice", word.name)};
                } while (reader.next(word));
                if (const auto like = row.cells.extract("like")) {
                    const auto& model = like.mapped();
                    const auto known = rowsByKey.find(model.english);
                    if (known == rowsByKey.end())
                        throw Wrong{model.line, fmt::format("no row above has the key \"{}\"", model.english)};
                    row.cells.insert(known->second.begin(), known->second.end());
                }
                row.cells.insert(always.begin(), always.end());
                rowsByKey.try_emplace(row.cells[columns[0].name].english, row.cells);
                rows.rows.push_back(std::move(row));
            }
        } catch (const Wrong& wrong) {
            complain(file, wrong.line, wrong.reason);
        }
    return rows;
}

std::string encode(const Rows& rows, const std::vector<Column>& columns) {
    std::string bytes;
    put<std::int32_t>(bytes, version);
    put(bytes, static_cast<std::int32_t>(rows.rows.size()));
    static const Cell nothing;
    static const std::map<std::string, std::string> noWords;
    for (auto& row : rows.rows) {
        const auto write = [&](const Column& column, int language) {
            if (column.since > version || column.until < version) return;
            const auto cell = row.cells.find(column.name);
            const auto words = rows.words.find(column.name);
            const auto& said = cell == row.cells.end() ? nothing : cell->second;
            try {
                putValue(bytes, column, language == japanese ? said.japanese : said.english,
                         words == rows.words.end() ? noWords : words->second);
            } catch (const std::exception& wrong) {
                if (language == 0 || language == japanese)
                    complain(rows.file, said.line ? said.line : row.line, column.name + ": " + wrong.what());
            }
        };
        for (auto column = columns.begin(); column != columns.end();) {
            if (!column->nextLanguage) {
                write(*column++, 0);
                continue;
            }
            const auto end = std::find_if(column, columns.end(), [](auto& each) { return !each.nextLanguage; });
            put<std::int32_t>(bytes, languages);
            for (int language = 0; language < languages; ++language)
                for (auto each = column; each != end; ++each) write(*each, language);
            column = end;
        }
    }
    return bytes;
}
