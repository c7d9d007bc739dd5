#include "tools/pack/rows.h"

#include <fmt/core.h>

#include <charconv>
#include <ranges>
#include <stdexcept>

#include "data/bytes.h"
#include "data/formula.h"
#include "engine/letters.h"

namespace {
constexpr int version = 5, languages = 11, japanese = 7;

struct RowError {
    int line;
    std::string reason;
};

// A statement is a line with the indented lines below it.
struct Statement {
    int line;
    std::string text;
};
std::vector<Statement> readStatements(const path& file) {
    std::vector<Statement> all;
    std::istringstream lines(readFile(file));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        const auto first = line.find_first_not_of(" \t\r");
        const bool isContinuation = first && !all.empty();
        if (isContinuation)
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

class WordReader {
public:
    explicit WordReader(const Statement& statement) : text_(statement.text), line_(statement.line) {}

    std::string_view head() const { return std::string_view(text_).substr(0, text_.find_first_of(" \t\r\n")); }

    bool next(Word& word) {
        skipBlanks();
        if (at_ == text_.size()) return false;
        word = {"", {"", "", line_}};
        auto end = at_;
        while (end < text_.size() && (std::isalnum(static_cast<unsigned char>(text_[end])) || text_[end] == '_')) ++end;
        if (end > at_ && end < text_.size() && text_[end] == '=') {
            word.name = text_.substr(at_, end - at_);
            at_ = end + 1;
        }
        word.cell.japanese = word.cell.english = value();
        const auto position = at_;
        const auto line = line_;
        skipBlanks();
        if (at_ < text_.size() && text_[at_] == '|') {
            ++at_;
            skipBlanks();
            word.cell.japanese = value();
        } else {
            at_ = position;
            line_ = line;
        }
        if (!isUtf8(word.cell.english) || !isUtf8(word.cell.japanese))
            throw RowError{line_, "a text isn't in UTF-8: save the file with this encoding"};
        return true;
    }

private:
    void skipBlanks() {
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
        if (at_ == text_.size() || text_[at_] != '"') throw RowError{line_, "the text has no closing quotation mark"};
        ++at_;
        return value;
    }

    const std::string& text_;
    std::size_t at_ = 0;
    int line_;
};

const Column* findColumn(const std::vector<Column>& columns, const std::string& name) {
    const auto at = std::ranges::find(columns, name, &Column::name);
    return at == columns.end() ? nullptr : &*at;
}

std::vector<std::string> split(const std::string& text, char at) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, at);) parts.push_back(part);
    return parts;
}

using Letters = std::array<double, 11>;

// Returns the text with everything in braces evaluated, from the inside out.
std::string evaluateBraces(std::string text, const Letters& letters, int line) {
    const auto evaluate = [&](const std::string& formula) {
        const auto value = Formula(formula)(letters);
        if (!value || !(std::abs(*value) < 1e15))
            throw RowError{
                line, fmt::format("{{{}}} can't be calculated: the formula is wrong, or a letter has no value here",
                                  formula)};
        return static_cast<std::int64_t>(std::floor(*value));
    };
    for (auto close = text.find('}'); close != text.npos; close = text.find('}')) {
        const auto open = text.rfind('{', close);
        if (open == text.npos) throw RowError{line, "there is a } without a {"};
        const auto inside = text.substr(open + 1, close - open - 1);
        const auto colon = inside.find(':');
        const auto number = evaluate(inside.substr(0, colon));
        auto result = std::to_string(number);
        if (inside.ends_with(":,")) {
            result = grouped(number);
        } else if (colon != inside.npos) {
            const auto choices = split(inside.substr(colon + 1), ',');
            if (number < 1 || choices.empty())
                throw RowError{line, fmt::format("{{{}}} has no entry {}; entries are counted from 1", inside, number)};
            result = choices[(number - 1) % choices.size()];
        }
        text.replace(open, close - open + 1, result);
    }
    return text;
}

// Executes the statements of a file.
class RowsReader {
public:
    RowsReader(const path& file, const std::vector<Column>& columns) : rows{file, {}, {}}, columns_(columns) {
        for (auto& column : columns)
            for (std::size_t number = 0; number < column.valueNames.size(); ++number)
                if (const auto word = column.valueNames[number]; !word.empty())
                    rows.words[column.name].emplace(word, std::to_string(number));
    }
    Rows rows;

    void read(std::span<const Statement> statements) {
        for (auto& statement : statements) reportErrors([&] { read(statement); });
    }

    void repeat(const Statement& each, std::span<const Statement> block) {
        reportErrors([&] {
            std::vector<Word> ranges;
            WordReader reader(each);
            Word word;
            for (reader.next(word); reader.next(word);) {
                if (word.name.size() != 1 || word.name[0] < 'a' || word.name[0] > 'j')
                    throw RowError{word.cell.line,
                                   "\"each\" must be followed by letters from a to j with their ranges, as in a=1..10"};
                ranges.push_back(word);
            }
            letters_.fill(NAN);
            repeating_ = !ranges.empty();
            repeat(ranges, block);
        });
    }

private:
    void repeat(std::span<const Word> ranges, std::span<const Statement> block) {
        if (ranges.empty()) {
            letters_.back() = 0;
            return read(block);
        }
        const auto& [letter, cell] = ranges.front();
        const auto dots = cell.english.find("..");
        const auto invalid = [&] {
            return RowError{cell.line, cell.english + " isn't a range, such as 1..10 (10,000 at most)"};
        };
        const auto end = [&](const std::string& text) {
            const auto value = evaluateBraces(text, letters_, cell.line);
            std::int64_t number = 0;
            const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
            if (error != std::errc() || end != value.data() + value.size()) throw invalid();
            return number;
        };
        const auto first = end(cell.english.substr(0, dots));
        const auto last = dots == std::string::npos ? first : end(cell.english.substr(dots + 2));
        if (last < first || last - first > 10000) throw invalid();
        for (auto value = first; value <= last; ++value) {
            letters_[letter[0] - 'a'] = static_cast<double>(value);
            repeat(ranges.subspan(1), block);
        }
    }

    void reportErrors(const std::function<void()>& work) {
        try {
            work();
        } catch (const RowError& error) {
            if (reported_.emplace(error.line, error.reason).second) reportError(rows.file, error.line, error.reason);
        }
    }

    void read(const Statement& statement) {
        WordReader reader(statement);
        Word word;
        reader.next(word);
        const auto head = word.name.empty() ? word.cell.english : "";
        if (head == "columns") {
            order_.clear();
            while (reader.next(word)) order_.push_back(requireColumn(word.cell.english, word.cell.line));
        } else if (head == "words") {
            if (!reader.next(word))
                throw RowError{statement.line, "\"words\" must be followed by the name of a column"};
            auto& words = rows.words[requireColumn(word.cell.english, word.cell.line)];
            words.clear();
            for (int number = 0; reader.next(word); ++number) {
                const bool set = !word.name.empty();
                if (set) number = std::atoi(word.cell.english.c_str());
                words[set ? word.name : word.cell.english] = std::to_string(number);
            }
        } else if (head == "always") {
            always_.clear();
            letters_.back() = 0;
            while (reader.next(word)) always_[requireColumn(word.name, word.cell.line)] = word.cell;
        } else {
            readRow(reader, word);
        }
    }

    void readRow(WordReader& reader, Word& word) {
        Row row{word.cell.line, {}};
        ++letters_.back();
        std::size_t place = 0;
        const auto& key = columns_[0].name;
        // The first value can be a name with the key, such as "ruff=1014". A number as a name would hide the row with
        // this key from other tables.
        const bool isNamed = std::isalpha(static_cast<unsigned char>(word.name[0])) &&
                             !findColumn(columns_, word.name) && !order_.empty() && order_[0] == key;
        const auto name = isNamed ? std::exchange(word.name, "") : "";
        do {
            if (word.name.empty()) {
                if (place == order_.size())
                    throw RowError{word.cell.line, "the row has more values than the \"columns\" line has names"};
                word.name = order_[place++];
            }
            if (word.name != "like") requireColumn(word.name, word.cell.line);
            if (!row.cells.emplace(word.name, evaluated(word.cell)).second)
                throw RowError{word.cell.line, fmt::format("the row sets \"{}\" twice", word.name)};
        } while (reader.next(word));
        if (const auto like = row.cells.extract("like")) {
            const auto& source = like.mapped();
            const auto found = rowsByKey_.find(source.english);
            if (found == rowsByKey_.end())
                throw RowError{source.line, fmt::format("like={}: no row above has this key", source.english)};
            row.cells.insert(found->second.begin(), found->second.end());
        }
        for (auto& [name, cell] : always_)
            if (!row.cells.contains(name)) row.cells[name] = evaluated(cell);
        const auto code = row.cells[key].english;
        rowsByKey_.try_emplace(code, row.cells);
        if (isNamed) {
            if (!rows.names.emplace(name, code).second)
                throw RowError{row.line, fmt::format("two rows have the name \"{}\"", name)};
            rowsByKey_.try_emplace(name, row.cells);
        }
        insertOwnValues(row.cells);
        const auto isSame = [&](const Row& one) { return one.line == row.line && one.cells == row.cells; };
        if (repeating_ && std::ranges::any_of(rows.rows, isSame))
            throw RowError{
                row.line,
                "the row is the same in each repetition: if it shouldn't be repeated, put a line \"each\" above it"};
        add(std::move(row));
    }

    // Adds the row. If a column that takes one number has a list of them, adds a row for each.
    void add(Row row) {
        for (auto& [name, cell] : row.cells) {
            const auto& column = *findColumn(columns_, name);
            if (column.kind > Column::float32 || column.count > 1 || cell.english.find(',') == std::string::npos)
                continue;
            for (auto& number : split(cell.english, ',')) {
                auto one = row;
                one.cells[name] = {number, number, cell.line};
                add(std::move(one));
            }
            return;
        }
        rows.rows.push_back(std::move(row));
    }

    // Replaces "$rank" at the end of a value by the row's own rank.
    static void insertOwnValues(std::map<std::string, Cell>& cells) {
        for (auto& cell : cells | std::views::values)
            for (auto* text : {&cell.english, &cell.japanese})
                if (const auto at = text->rfind('$'); at != text->npos)
                    if (const auto own = cells.find(text->substr(at + 1)); own != cells.end())
                        text->replace(at, text->npos, own->second.english);
    }

    Cell evaluated(const Cell& cell) const {
        if (!repeating_) return cell;
        return {evaluateBraces(cell.english, letters_, cell.line), evaluateBraces(cell.japanese, letters_, cell.line),
                cell.line};
    }

    const std::string& requireColumn(const std::string& name, int line) const {
        if (!findColumn(columns_, name))
            throw RowError{line, fmt::format("there is no column \"{}\"; the columns are {}", name,
                                             fmt::join(columns_ | std::views::transform(&Column::name), " "))};
        return name;
    }

    const std::vector<Column>& columns_;
    std::vector<std::string> order_;
    std::map<std::string, Cell> always_;
    std::map<std::string, std::map<std::string, Cell>> rowsByKey_;
    Letters letters_{};
    bool repeating_ = false;
    std::set<std::pair<int, std::string>> reported_;  // errors already reported, since rows may be repeated
};

template <class Number>
void putNumber(std::string& bytes, const std::string& text) {
    Number number{};
    const auto end = text.data() + text.size();
    const auto result = std::from_chars(text.data(), end, number);
    if (result.ec == std::errc::result_out_of_range) throw std::runtime_error(text + " is too large or too small");
    if (result.ec != std::errc() || result.ptr != end)
        throw std::runtime_error(fmt::format("\"{}\" isn't a number", text));
    put(bytes, number);
}

void putValue(std::string& bytes, const Column& column, const std::string& text,
              const std::map<std::string, std::string>& words) {
    const auto number = [&](const std::string& word) {
        const auto found = words.find(word);
        if (found != words.end()) return found->second;
        if (!words.empty() && std::isalpha(static_cast<unsigned char>(word[0])))
            throw std::runtime_error(
                fmt::format("\"{}\" must be one of {}", word, fmt::join(words | std::views::keys, " ")));
        return word;
    };
    const auto one = [&](const std::string& word) {
        switch (column.kind) {
            case Column::int32: return putNumber<std::int32_t>(bytes, number(word));
            case Column::uint32: return putNumber<std::uint32_t>(bytes, number(word));
            case Column::int64: return putNumber<std::int64_t>(bytes, number(word));
            case Column::float32: return putNumber<float>(bytes, number(word));
            case Column::flag:
                if (word != "0" && word != "1") throw std::runtime_error(fmt::format("\"{}\" must be 0 or 1", word));
                return put<char>(bytes, word == "1");
            default: return putText(bytes, word);
        }
    };
    if (column.kind == Column::texts || column.kind == Column::group) {
        const auto parts = split(text, column.kind == Column::texts ? '\n' : ',');
        put(bytes, static_cast<std::int32_t>(parts.size()));
        for (auto& part : parts) {
            if (column.kind == Column::texts) {
                putText(bytes, part);
                continue;
            }
            const auto numbers = split(part, ':');
            if (numbers.size() != column.members.size())
                throw std::runtime_error(
                    fmt::format("\"{}\" must have {} numbers, separated by \":\"", part, column.members.size()));
            for (auto& each : numbers) putNumber<std::int32_t>(bytes, number(each));
        }
        return;
    }
    const bool isText = column.kind == Column::text || column.kind == Column::list;
    if (column.count == 1) return one(text.empty() && !isText ? "0" : text);
    const auto parts = split(text, ',');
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
    RowsReader reader(file, columns);
    const auto all = readStatements(file);
    const auto isEach = [](const Statement& statement) { return WordReader(statement).head() == "each"; };
    for (auto from = all.begin(); from != all.end();) {
        const auto to = std::find_if(from + 1, all.end(), isEach);
        if (isEach(*from))
            reader.repeat(*from, {from + 1, to});
        else
            reader.read({from, to});
        from = to;
    }
    return std::move(reader.rows);
}

std::string encode(const Rows& rows, const std::vector<Column>& columns) {
    std::string bytes;
    put<std::int32_t>(bytes, version);
    put(bytes, static_cast<std::int32_t>(rows.rows.size()));
    static const Cell emptyCell;
    static const std::map<std::string, std::string> noWords;
    for (auto& row : rows.rows) {
        const auto write = [&](const Column& column, int language) {
            if (column.since > version || column.until < version) return;
            const auto cell = row.cells.find(column.name);
            const auto words = rows.words.find(column.name);
            const auto& value = cell == row.cells.end() ? emptyCell : cell->second;
            const auto before = bytes.size();
            try {
                putValue(bytes, column, language == japanese ? value.japanese : value.english,
                         words == rows.words.end() ? noWords : words->second);
            } catch (const std::exception& error) {
                if (language == 0 || language == japanese)
                    reportError(rows.file, value.line ? value.line : row.line, column.name + ": " + error.what());
                bytes.resize(before);
                putValue(bytes, column, "", noWords);  // an empty value, so that the table can still be checked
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
