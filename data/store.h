#pragma once
#include <functional>
#include <memory>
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

// The rows of one table, in the file's order. How they are kept is said by the kinds below. All their work is done
// here, without knowing the record: a template would be compiled anew for each of the many tables.
class Store {
public:
    virtual ~Store();

    // Reads a table in place of the rows held so far, or on top of them. A fault in the bytes ends the reading; the
    // rows before it stay. Bytes that were read last time give the same rows again.
    std::vector<Fault> load(std::string bytes, bool onTop = false);

    // Empties the store. The rows themselves stay where they are.
    void clear();

    std::size_t size() const { return rows_.size(); }
    bool empty() const { return rows_.empty(); }
    const std::vector<Column>& layout() const { return columns_; }
    int version() const { return version_; }
    std::string_view rest() const { return rest_; }  // the bytes after the last row

protected:
    // What a store must know of its record.
    struct Shape {
        std::size_t size;
        std::vector<Column> (*columns)();
        void (*make)(void* place);
        void (*destroy)(void* row);
        const char* (*check)(const void* row);
        bool (*complete)(void* row);
    };
    explicit Store(const Shape& shape);
    Store(const Store&) = delete;

    using Less = bool (*)(const void* a, const void* b);
    template <class Record, auto Member>
    static bool less(const void* a, const void* b) {
        return static_cast<const Record*>(a)->*Member < static_cast<const Record*>(b)->*Member;
    }

    // The ways to make the index
    void sort(Less key);
    void keepFirst(Less key, std::vector<Fault>& faults);
    void keepLast(Less key);
    void keepDistinct(Less key, Less second);

    // The first place in the index whose row is not before the key.
    std::size_t lowerBound(const void* key, Less before) const;

    std::vector<void*> rows_;
    std::vector<void*> index_;  // by key, then in the file's order

private:
    virtual void index(std::vector<Fault>&) {}

    const Shape& shape_;
    std::vector<Column> columns_;
    std::vector<void*> read_;  // the rows of bytes_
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
    AllRows() : Store(shape) {}

    class iterator {
    public:
        using value_type = Record;
        using difference_type = std::ptrdiff_t;
        iterator() = default;
        explicit iterator(void* const* at) : at_(at) {}
        Record& operator*() const { return *operator->(); }
        Record* operator->() const { return static_cast<Record*>(*at_); }
        iterator& operator++() { return ++at_, *this; }
        iterator operator++(int) { return iterator(at_++); }
        bool operator==(const iterator&) const = default;

    private:
        void* const* at_ = nullptr;
    };
    iterator begin() const { return iterator(rows_.data()); }
    iterator end() const { return iterator(rows_.data() + rows_.size()); }
    Record& operator[](std::size_t place) const { return *static_cast<Record*>(rows_[place]); }

    // The first or last row for which the test holds, or null.
    template <class Test>
    Record* first(Test test) const {
        for (auto& row : *this)
            if (std::invoke(test, row)) return &row;
        return nullptr;
    }
    template <class Test>
    Record* last(Test test) const {
        for (auto place = size(); place-- > 0;)
            if (std::invoke(test, (*this)[place])) return &(*this)[place];
        return nullptr;
    }

private:
    static void make(void* place) { new (place) Record(); }
    static void destroy(void* row) { static_cast<Record*>(row)->~Record(); }
    static const char* check(const void* row) { return faultOf(*static_cast<const Record*>(row)); }
    static bool complete(void* row) { return completed(*static_cast<Record*>(row)); }
    static constexpr Shape shape{sizeof(Record), columnsOf<Record>, make, destroy, check, complete};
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
    Record* find(const K& key) const { return at(placeOf(key), key); }
    bool contains(const K& key) const { return find(key); }

protected:
    static constexpr Store::Less byKey = Store::less<Record, Key>;

    std::size_t placeOf(const K& key) const { return this->lowerBound(&key, before); }

    // The row at this place of the index, if it has this key.
    Record* at(std::size_t place, const K& key) const {
        const auto row = place < this->index_.size() ? static_cast<Record*>(this->index_[place]) : nullptr;
        return row && row->*Key == key ? row : nullptr;
    }

private:
    static bool before(const void* row, const void* key) {
        return static_cast<const Record*>(row)->*Key < *static_cast<const K*>(key);
    }
};

// Of rows with the same key the first stays; the others are faults.
template <auto Key, class Record = typename KeyOf<Key>::record>
class FirstRow : public KeyedRows<Key, Record> {
    void index(std::vector<Fault>& faults) override { this->keepFirst(this->byKey, faults); }
};

// Of rows with the same key the last stays, in the place of the first.
template <auto Key>
class LastRow : public KeyedRows<Key> {
    void index(std::vector<Fault>&) override { this->keepLast(this->byKey); }
};

// Every row stays, and those with the same key are found together, in the file's order.
template <auto Key, class Record = typename KeyOf<Key>::record>
class Groups : public KeyedRows<Key, Record> {
public:
    using typename KeyedRows<Key, Record>::K;

    std::span<Record* const> group(const K& key) const {
        const auto from = this->placeOf(key);
        auto to = from;
        while (this->at(to, key)) ++to;
        return {grouped_.get() + from, to - from};
    }

    // The keys in the order in which the file first names them.
    std::vector<K> keys() const {
        std::vector<K> keys;
        for (auto& row : *this)
            if (this->find(row.*Key) == &row) keys.push_back(row.*Key);
        return keys;
    }

protected:
    void index(std::vector<Fault>&) override {
        this->sort(this->byKey);
        grouped_.reset(new Record*[this->index_.size()]);
        for (auto to = grouped_.get(); void* row : this->index_) *to++ = static_cast<Record*>(row);
    }

private:
    std::unique_ptr<Record*[]> grouped_;  // the index again, as records
};

// Groups in which only the first of the rows that are alike in a second member stays.
template <auto Key, auto Second>
class DistinctGroups : public Groups<Key> {
    void index(std::vector<Fault>& faults) override {
        this->keepDistinct(this->byKey, Store::less<typename KeyOf<Key>::record, Second>);
        Groups<Key>::index(faults);
    }
};
