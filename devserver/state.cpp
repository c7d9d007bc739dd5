#include "devserver/state.h"

#include <algorithm>

#include "engine/log.h"
#include "protocol/codec.h"

namespace Server {
namespace {
std::vector<const Kind*>& kinds() {
    static std::vector<const Kind*> all;
    return all;
}
}

Kind::Kind(std::string name, bool perUser, std::unique_ptr<AnyStore> (*makeStore)())
    : name(std::move(name)), perUser(perUser), makeStore(makeStore), index(kinds().size()) {
    kinds().push_back(this);
}

State::State(const std::filesystem::path& file) : database(file) {
    for (auto* kind : kinds()) {
        if (std::ranges::count(kinds(), kind->name, &Kind::name) > 1)
            throw std::logic_error("two kinds of saved state have the name \"" + kind->name + '"');
        auto& store = *stores.emplace_back(kind->makeStore());
        for (auto& [key, bytes] : database.read(kind->name)) try {
                store.load(key, bytes);
            } catch (const DecodeError& fault) {
                Log::error(
                    "the saved \"{}\" with the key {} is damaged ({}). To get it back, replace {} with a backup copy",
                    kind->name, key, fault.what(), file.string());
                store.damaged.insert(key);
            }
    }
}

void State::begin() {
    if (std::exchange(inTransaction, true)) throw std::logic_error("a transaction has begun inside another one");
}

void State::commit() {
    std::vector<Database::Change> changes;
    for (auto* kind : kinds()) store(*kind).listChanges(kind->name, changes);
    database.write(changes);
    for (auto& store : stores) store->commit();
    inTransaction = false;
}

void State::rollBack() {
    for (auto& store : stores) store->rollBack();
    inTransaction = false;
}

AnyStore& State::editableStore(const Kind& kind) {
    if (!inTransaction) throw std::logic_error('"' + kind.name + "\" is changed outside of a transaction");
    return *stores.at(kind.index);
}

void State::eraseUser(Key user) {
    for (auto* kind : kinds())
        if (kind->perUser) editableStore(*kind).erase(user);
}

}
