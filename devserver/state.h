#pragma once
#include <set>
#include <vector>

#include "devserver/database.h"

namespace Server {

// All rows of one kind, and how they were when the transaction began. Implemented by Shelf: see saved.h.
class AnyShelf {
public:
    virtual ~AnyShelf() = default;
    virtual void load(Key key, std::string_view bytes) = 0;
    virtual void erase(Key key) = 0;
    virtual void listChanges(std::string_view kind, std::vector<Database::Change>& changes) const = 0;
    virtual void keep() = 0;
    virtual void takeBack() = 0;

    std::set<Key> damaged;  // rows that can't be read; they stay unchanged in the file
};

// A kind of saved state. Each is a constant that is created before the World.
class Kind {
public:
    Kind(std::string name, bool ofUsers, std::unique_ptr<AnyShelf> (*makeShelf)());
    Kind(const Kind&) = delete;

private:
    friend class State;
    const std::string name;
    const bool ofUsers;  // its rows belong to users, and are deleted with them
    std::unique_ptr<AnyShelf> (*const makeShelf)();
    const std::size_t place;
};

// All saved state: read at the start, changed in memory, and written to the file when a transaction succeeds.
class State {
public:
    explicit State(const std::filesystem::path& file);

    void begin();
    void commit();
    void takeBack();

    const AnyShelf& shelf(const Kind& kind) const { return *shelves.at(kind.place); }
    AnyShelf& change(const Kind& kind);  // throws outside of a transaction
    void forgetUser(Key user);

private:
    Database database;
    std::vector<std::unique_ptr<AnyShelf>> shelves;
    bool open = false;
};

}
