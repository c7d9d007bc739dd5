#pragma once
#include <functional>
#include <memory>
#include <span>

#include "data/bytes.h"
#include "data/columns.h"

// Keeps an object alive until the program ends, since soldiers and items point to rows, and rows to texts.
void keepForever(std::shared_ptr<const void> kept);
std::string_view lowerCase(std::string_view text);

// Reads a row with these columns into a record. `version` is that of the table.
void readRow(ByteReader& reader, std::span<const Column> columns, void* record, int version);

// An error in a table. Rows are counted from 1; 0 stands for the table as a whole.
struct Fault {
    int row;
    std::string what;
};

// The rows of a table, in the order of the file. The templates below differ in how they index the rows. All the work is
// done here, without knowing the record, since a template would be compiled again for each of the many tables.
class Store {
public:
    virtual ~Store();

    // Loads a table. Its rows replace the current ones or, with `append`, are added to them. Reading ends at the first
    // error in the bytes; the rows before it are kept. Loading the same bytes again yields the same row objects.
    std::vector<Fault> load(std::string bytes, bool append = false);

    // Empties the store. Pointers to its rows remain valid.
    void clear();

    std::size_t size() const { return rows_.size(); }
    bool empty() const { return rows_.empty(); }
    const std::vector<Column>& layout() const { return columns_; }
    int version() const { return version_; }
    std::string_view trailingBytes() const { return trailingBytes_; }  // the bytes after the last row

protected:
    // The properties of a record type that the store needs.
    struct RecordType {
        std::size_t size;
        std::vector<Column> (*columns)();
        void (*make)(void* place);
        void (*destroy)(void* row);
        const char* (*check)(const void* row);
        bool (*finish)(void* row);
    };
    explicit Store(const RecordType& recordType);
    Store(const Store&) = delete;

    using Less = bool (*)(const void* a, const void* b);
    template <class Record, auto Member>
    static bool less(const void* a, const void* b) {
        return static_cast<const Record*>(a)->*Member < static_cast<const Record*>(b)->*Member;
    }

    // The ways to build the index
    void sort(Less byKey);
    void keepFirst(Less byKey, std::vector<Fault>& faults);
    void keepLast(Less byKey);
    void keepDistinct(Less byKey, Less bySecond);

    // Returns the position in the index of the first row that isn't less than the key.
    std::size_t lowerBound(const void* key, Less before) const;

    std::vector<void*> rows_;
    std::vector<void*> index_;  // sorted by key, then in the order of the file

private:
    virtual void index(std::vector<Fault>&) {}

    const RecordType& recordType_;
    std::vector<Column> columns_;
    std::vector<void*> loadedRows_;  // the rows of bytes_
    std::shared_ptr<const std::string> bytes_;
    std::string_view trailingBytes_;
    int version_ = 0;
};

// To check the rows of a record type, overload this function: it returns what is wrong with a row, or null.
template <class Record>
const char* faultOf(const Record&) {
    return nullptr;
}

// To adjust the rows of a record type after reading, overload this function. If it returns false, the row is dropped.
template <class Record>
bool finishRow(Record&) {
    return true;
}

// A plain list of all rows.
template <class Record>
class AllRows : public Store {
public:
    AllRows() : Store(recordType) {}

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

    // Returns the first or last row that passes the test, or null.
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
    static bool finish(void* row) { return finishRow(*static_cast<Record*>(row)); }
    static constexpr RecordType recordType{sizeof(Record), columnsOf<Record>, make, destroy, check, finish};
};

// Rows with a key, which is a member of the record. If the key is a member of the record's base class, the record must
// be given too.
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

    // Returns the first row with this key, or null.
    Record* find(const K& key) const { return at(positionOf(key), key); }
    bool contains(const K& key) const { return find(key); }

protected:
    static constexpr Store::Less byKey = Store::less<Record, Key>;

    std::size_t positionOf(const K& key) const { return this->lowerBound(&key, before); }

    // Returns the row at this position of the index if it has this key, otherwise null.
    Record* at(std::size_t place, const K& key) const {
        const auto row = place < this->index_.size() ? static_cast<Record*>(this->index_[place]) : nullptr;
        return row && row->*Key == key ? row : nullptr;
    }

private:
    static bool before(const void* row, const void* key) {
        return static_cast<const Record*>(row)->*Key < *static_cast<const K*>(key);
    }
};

// Keeps only the first row for each key. Further rows are reported as errors.
template <auto Key, class Record = typename KeyOf<Key>::record>
class FirstRow : public KeyedRows<Key, Record> {
    void index(std::vector<Fault>& faults) override { this->keepFirst(this->byKey, faults); }
};

// Keeps only the last row for each key, in the position of the first.
template <auto Key>
class LastRow : public KeyedRows<Key> {
    void index(std::vector<Fault>&) override { this->keepLast(this->byKey); }
};

// Keeps all rows. Those with the same key form a group, in the order of the file.
template <auto Key, class Record = typename KeyOf<Key>::record>
class Groups : public KeyedRows<Key, Record> {
public:
    using typename KeyedRows<Key, Record>::K;

    std::span<Record* const> group(const K& key) const {
        const auto from = this->positionOf(key);
        auto to = from;
        while (this->at(to, key)) ++to;
        return {grouped_.get() + from, to - from};
    }

    // Returns the keys in the order in which they first appear in the file.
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
    std::unique_ptr<Record*[]> grouped_;  // a copy of index_ with typed pointers
};

// Groups in which a second member is unique too: of several rows with the same value, only the first is kept.
template <auto Key, auto Second>
class DistinctGroups : public Groups<Key> {
    void index(std::vector<Fault>& faults) override {
        this->keepDistinct(this->byKey, Store::less<typename KeyOf<Key>::record, Second>);
        Groups<Key>::index(faults);
    }
};
