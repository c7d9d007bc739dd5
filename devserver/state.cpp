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

Kind::Kind(std::string name, bool ofUsers, std::unique_ptr<AnyShelf> (*makeShelf)())
    : name(std::move(name)), ofUsers(ofUsers), makeShelf(makeShelf), place(kinds().size()) {
    kinds().push_back(this);
}

State::State(const std::filesystem::path& file) : database(file) {
    for (auto* kind : kinds()) {
        if (std::ranges::count(kinds(), kind->name, &Kind::name) > 1)
            throw std::logic_error("two kinds are saved as \"" + kind->name + "\"");
        auto& shelf = *shelves.emplace_back(kind->makeShelf());
        for (auto& [key, bytes] : database.read(kind->name)) try {
                shelf.load(key, bytes);
            } catch (const DecodeError& fault) {
                Log::error("{} {} is damaged: {}", kind->name, key, fault.what());
                shelf.damaged.insert(key);
            }
    }
}

void State::begin() {
    if (std::exchange(open, true)) throw std::logic_error("a transaction is under way");
}

void State::commit() {
    std::vector<Database::Change> changes;
    for (auto* kind : kinds()) shelf(*kind).listChanges(kind->name, changes);
    database.write(changes);
    for (auto& shelf : shelves) shelf->keep();
    open = false;
}

void State::takeBack() {
    for (auto& shelf : shelves) shelf->takeBack();
    open = false;
}

AnyShelf& State::change(const Kind& kind) {
    if (!open) throw std::logic_error(kind.name + " is changed outside of a transaction");
    return *shelves.at(kind.place);
}

void State::forgetUser(Key user) {
    for (auto* kind : kinds())
        if (kind->ofUsers) change(*kind).erase(user);
}

}
