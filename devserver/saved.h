#pragma once
#include "devserver/saved_form.h"
#include "devserver/world.h"

// To save something, a feature needs a plain struct, and one line beside its handlers:
//
// const PerUser<Run> runs{"story run"};     runs.edit(world, user).stage = 1101001;
// const Shared<Ladder> ladder{"ladder"};    ladder.edit(world).places.push_back(user.pk());
// const Saved<Guild> guilds{"guild"};       guilds.edit(world, world.nextPk()).name = name;
//
// `edit` returns the value for changes within a transaction; `read` only reads it. A value that was never saved has its
// default, and so has a member that older saved data lacks: add new members at the end. Save only the keys of other
// users, not their data, which changes.
namespace Server {

template <class T>
class Store : public AnyStore {
public:
    std::map<Key, T> rows;
    std::map<Key, std::optional<T>> before;  // old values of the rows touched in this transaction; nullopt: new row

    T& edit(Key key) {
        if (damaged.contains(key))
            throw std::runtime_error("it needs saved data that is damaged. The log of the server's start says which");
        return touch(key), rows[key];
    }
    void erase(Key key) override { touch(key), rows.erase(key); }

private:
    void touch(Key key) {
        const auto [was, inserted] = before.try_emplace(key);
        if (const auto row = rows.find(key); inserted && row != rows.end()) was->second = row->second;
    }
    void load(Key key, std::string_view bytes) override { rows[key] = SavedForm::from<T>(bytes); }
    void listChanges(std::string_view kind, std::vector<Database::Change>& changes) const override {
        for (auto& [key, was] : before) {
            const auto row = rows.find(key);
            auto bytes = row == rows.end() ? std::nullopt : std::optional(SavedForm::bytesOf(row->second));
            if (!was || bytes != SavedForm::bytesOf(*was)) changes.push_back({kind, key, std::move(bytes)});
        }
    }
    void commit() override { before.clear(); }
    void rollBack() override {
        for (auto& [key, was] : before)
            if (was)
                rows[key] = std::move(*was);
            else
                rows.erase(key);
        before.clear();
    }
};

// Any number of values, each with its own key.
template <class T>
class Saved : Kind {
public:
    explicit Saved(std::string name, bool perUser = false)
        : Kind(std::move(name), perUser, []() -> std::unique_ptr<AnyStore> { return std::make_unique<Store<T>>(); }) {}

    T& edit(World& world, Key key) const { return static_cast<Store<T>&>(world.state.editableStore(*this)).edit(key); }
    void erase(World& world, Key key) const { world.state.editableStore(*this).erase(key); }

    const Store<T>& store(const World& world) const { return static_cast<const Store<T>&>(world.state.store(*this)); }
    const std::map<Key, T>& all(const World& world) const { return store(world).rows; }
    const T* find(const World& world, Key key) const {
        const auto row = all(world).find(key);
        return row == all(world).end() ? nullptr : &row->second;
    }
    const T& read(const World& world, Key key) const {
        const auto* row = find(world, key);
        return row ? *row : defaultValue;
    }
    // Returns the value from before the transaction.
    const T& before(const World& world, Key key) const {
        const auto was = store(world).before.find(key);
        return was == store(world).before.end() ? read(world, key) : was->second ? *was->second : defaultValue;
    }

private:
    const T defaultValue{};
};

// One value for each user, deleted with the user.
template <class T>
class PerUser : Saved<T> {
public:
    explicit PerUser(std::string name) : Saved<T>(std::move(name), true) {}
    T& edit(World& world, User& user) const { return Saved<T>::edit(world, user.pk()); }
    const T& read(const World& world, const User& user) const { return Saved<T>::read(world, user.pk()); }
    const T& before(const World& world, const User& user) const { return Saved<T>::before(world, user.pk()); }
    using Saved<T>::all;
};

// A single value for the whole server.
template <class T>
class Shared : Saved<T> {
public:
    explicit Shared(std::string name) : Saved<T>(std::move(name)) {}
    T& edit(World& world) const { return Saved<T>::edit(world, 0); }
    const T& read(const World& world) const { return Saved<T>::read(world, 0); }
};

}
