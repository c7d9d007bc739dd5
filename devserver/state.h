#pragma once
#include <set>
#include <vector>

#include "devserver/database.h"

namespace Server {

// All rows of one kind, and how they were when the transaction began. Implemented by Store: see saved.h.
class AnyStore {
public:
    virtual ~AnyStore() = default;
    virtual void load(Key key, std::string_view bytes) = 0;
    virtual void erase(Key key) = 0;
    virtual void listChanges(std::string_view kind, std::vector<Database::Change>& changes) const = 0;
    virtual void commit() = 0;
    virtual void rollBack() = 0;

    std::set<Key> damaged;  // rows that can't be read; they stay unchanged in the file
};

// A kind of saved state. Each is a constant that is created before the World.
class Kind {
public:
    Kind(std::string name, bool perUser, std::unique_ptr<AnyStore> (*makeStore)());
    Kind(const Kind&) = delete;

private:
    friend class State;
    const std::string name;
    const bool perUser;  // its rows belong to users, and are deleted with them
    std::unique_ptr<AnyStore> (*const makeStore)();
    const std::size_t index;
};

// All saved state: read at the start, changed in memory, and written to the file when a transaction succeeds.
class State {
public:
    explicit State(const std::filesystem::path& file);

    void begin();
    void commit();
    void rollBack();

    const AnyStore& store(const Kind& kind) const { return *stores.at(kind.index); }
    AnyStore& editableStore(const Kind& kind);  // throws outside of a transaction
    void eraseUser(Key user);

private:
    Database database;
    std::vector<std::unique_ptr<AnyStore>> stores;
    bool inTransaction = false;
};

}
