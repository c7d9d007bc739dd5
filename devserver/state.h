#pragma once
#include <set>
#include <vector>

#include "devserver/database.h"

namespace Server {

// The rows of one kind, with what they were when the transaction began. See saved.h.
class AnyShelf {
public:
    virtual ~AnyShelf() = default;
    virtual void load(Key key, std::string_view bytes) = 0;
    virtual void erase(Key key) = 0;
    virtual void listChanges(std::string_view kind, std::vector<Database::Change>& changes) const = 0;
    virtual void keep() = 0;
    virtual void takeBack() = 0;

    std::set<Key> damaged;  // they stay in the file as they are
};

// A kind of saved state. Each is a constant that exists before the world does.
class Kind {
public:
    Kind(std::string name, bool ofUsers, std::unique_ptr<AnyShelf> (*makeShelf)());
    Kind(const Kind&) = delete;

private:
    friend class State;
    const std::string name;
    const bool ofUsers;  // its keys are those of users
    std::unique_ptr<AnyShelf> (*const makeShelf)();
    const std::size_t place;
};

// All that is saved: read at the start, changed in memory, and written when a transaction ends well.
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
