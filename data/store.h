#pragma once
#include <functional>
#include <memory>
#include <set>
#include <span>

#include "data/bytes.h"
#include "data/columns.h"

// Keeps something until the program ends: soldiers and items point at rows, rows at texts.
void keepForever(std::shared_ptr<const void> kept);
std::string_view lowerCase(std::string_view text);

// Reads these columns, as a table of this version holds them, into a record.
void readRow(ByteReader& from, std::span<const Column> columns, void* record, int version);

// Something wrong in a table. Rows count from 1; 0 is the table itself.
struct Fault {
    int row;
    std::string what;
};

// The rows of one table, in the file's order. How they are kept is said by the four kinds below.
class Store {
public:
    virtual ~Store() = default;

    // Reads a table in place of the rows held so far, or on top of them. A fault in the bytes ends the reading; the
    // rows before it stay. Bytes that were read last time give the same rows again.
    std::vector<Fault> load(std::string bytes, bool onTop = false);

    // Empties the store. The rows themselves stay where they are.
    virtual void clear() = 0;

    const std::vector<Column>& layout() const { return columns_; }
    int version() const { return version_; }
    std::string_view rest() const { return rest_; }  // the bytes after the last row

protected:
    Store() = default;
    Store(const Store&) = delete;

    std::vector<Column> columns_;

private:
    virtual void expect(std::size_t rows) = 0;
    virtual void* next() = 0;
    virtual void dropLast() = 0;
    virtual const char* check(const void* row) const = 0;
    virtual bool complete(void* row) = 0;
    virtual void take() = 0;
    virtual bool held() const = 0;
    virtual void index(std::vector<Fault>& faults) = 0;

    std::shared_ptr<const std::string> bytes_;
    std::string_view rest_;
    int version_ = 0;
};

// What is wrong with a row that could be read stands in `const char* faultOf(const Record&)`; null is nothing.
template <class Record>
const char* faultOf(const Record&) {
    return nullptr;
}

// What a record works out once it has been read stands in `bool completed(Record&)`; false drops the row.
template <class Record>
bool completed(Record&) {
    return true;
}

// A plain list: every row stays.
template <class Record>
class AllRows : public Store {
public:
    AllRows() { columns_ = columnsOf<Record>(); }

    class iterator {
    public:
        using value_type = Record;
        using difference_type = std::ptrdiff_t;
        iterator() = default;
        explicit iterator(Record* const* at) : at_(at) {}
        Record& operator*() const { return **at_; }
        Record* operator->() const { return *at_; }
        iterator& operator++() { return ++at_, *this; }
        iterator operator++(int) { return iterator(at_++); }
        bool operator==(const iterator&) const = default;

    private:
        Record* const* at_ = nullptr;
    };
    iterator begin() const { return iterator(rows_.data()); }
    iterator end() const { return iterator(rows_.data() + rows_.size()); }
    std::size_t size() const { return rows_.size(); }
    bool empty() const { return rows_.empty(); }
    Record& operator[](std::size_t place) const { return *rows_[place]; }

    // The first or last row for which the test holds, or null.
    template <class Test>
    Record* first(Test test) const {
        for (auto row : rows_)
            if (std::invoke(test, *row)) return row;
        return nullptr;
    }
    template <class Test>
    Record* last(Test test) const {
        for (auto row = rows_.rbegin(); row != rows_.rend(); ++row)
            if (std::invoke(test, **row)) return *row;
        return nullptr;
    }

    void clear() override { rows_.clear(); }

protected:
    std::vector<Record*> rows_;

private:
    void expect(std::size_t rows) override {
        read_ = std::make_shared<std::vector<Record>>();
        read_->reserve(rows);
        keepForever(read_);
    }
    void* next() override { return &read_->emplace_back(); }
    void dropLast() override { read_->pop_back(); }
    const char* check(const void* row) const override { return faultOf(*static_cast<const Record*>(row)); }
    bool complete(void* row) override { return completed(*static_cast<Record*>(row)); }
    void take() override {
        if (!read_) return;
        rows_.reserve(rows_.size() + read_->size());
        for (auto& row : *read_) rows_.push_back(&row);
    }
    bool held() const override { return !empty(); }
    void index(std::vector<Fault>&) override {}

    std::shared_ptr<std::vector<Record>> read_;
};

// Rows with a key, a member of the record. Where it is a member of the record's base, the record is named too.
template <auto Key>
struct KeyOf;
template <class Record, class Member, Member Record::*Key>
struct KeyOf<Key> {
    using record = Record;
    using type = Member;
};

template <auto Key, class Row = typename KeyOf<Key>::record>
class KeyedRows : public AllRows<Row> {
public:
    using Record = Row;
    using K = typename KeyOf<Key>::type;

    // The row of this key, or null. Where several share it, the first of them.
    Record* find(const K& key) const {
        const auto at = std::lower_bound(index_.begin(), index_.end(), key, before);
        return at != index_.end() && (*at)->*Key == key ? *at : nullptr;
    }
    bool contains(const K& key) const { return find(key); }

    void clear() override {
        AllRows<Record>::clear();
        index_.clear();
    }

protected:
    static bool before(const Record* row, const K& key) { return row->*Key < key; }
    static bool ordered(const Record* a, const Record* b) { return a->*Key < b->*Key; }

    void sort() {
        index_ = this->rows_;
        if (!std::is_sorted(index_.begin(), index_.end(), ordered))
            std::stable_sort(index_.begin(), index_.end(), ordered);
    }

    std::vector<Record*> index_;  // by key, then in the file's order
};

// Of rows with the same key the first stays; the others are faults.
template <auto Key, class Record = typename KeyOf<Key>::record>
class FirstRow : public KeyedRows<Key, Record> {
    void index(std::vector<Fault>& faults) override {
        this->sort();
        const auto repeats = [](auto a, auto b) { return a->*Key == b->*Key; };
        if (std::adjacent_find(this->index_.begin(), this->index_.end(), repeats) == this->index_.end()) return;
        this->index_.erase(std::unique(this->index_.begin(), this->index_.end(), repeats), this->index_.end());
        std::erase_if(this->rows_, [&, row = 0](auto* each) mutable {
            ++row;
            const bool repeated = this->find(each->*Key) != each;
            if (repeated) faults.push_back({row, "repeats the key of an earlier row, which stays"});
            return repeated;
        });
    }
};

// Of rows with the same key the last stays, in the place of the first.
template <auto Key>
class LastRow : public KeyedRows<Key> {
    void index(std::vector<Fault>&) override {
        this->sort();
        std::vector<typename KeyedRows<Key>::Record*> last;
        for (auto row : this->index_)
            if (!last.empty() && last.back()->*Key == row->*Key)
                last.back() = row;
            else
                last.push_back(row);
        if (last.size() == this->index_.size()) return;
        this->index_ = std::move(last);
        std::vector<typename KeyedRows<Key>::Record*> rows;
        for (std::set<typename KeyedRows<Key>::K> seen; auto row : this->rows_)
            if (seen.insert(row->*Key).second) rows.push_back(this->find(row->*Key));
        this->rows_ = std::move(rows);
    }
};

// Every row stays, and those with the same key are found together, in the file's order.
template <auto Key, class Record = typename KeyOf<Key>::record>
class Groups : public KeyedRows<Key, Record> {
public:
    using typename KeyedRows<Key, Record>::K;

    std::span<Record* const> group(const K& key) const {
        const auto& index = this->index_;
        const auto from = std::lower_bound(index.begin(), index.end(), key, this->before);
        const auto to = std::upper_bound(from, index.end(), key, [](auto& key, auto row) { return key < row->*Key; });
        return {from, to};
    }

    // The keys in the order in which the file first names them.
    std::vector<K> keys() const {
        std::vector<K> keys;
        for (auto row : this->rows_)
            if (this->find(row->*Key) == row) keys.push_back(row->*Key);
        return keys;
    }

private:
    void index(std::vector<Fault>&) override { this->sort(); }
};

// Groups in which only the first of the rows that are alike in a second member stays.
template <auto Key, auto Second>
class DistinctGroups : public Groups<Key> {
    void index(std::vector<Fault>&) override {
        std::set<std::pair<typename KeyOf<Key>::type, typename KeyOf<Second>::type>> seen;
        std::erase_if(this->rows_, [&](auto row) { return !seen.emplace(row->*Key, row->*Second).second; });
        this->sort();
    }
};
