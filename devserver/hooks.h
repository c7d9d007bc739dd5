#pragma once
#include "devserver/world.h"

// Hooks let a feature react to events that concern all users. The feature defines a constant beside its handlers:
//
// const NewDay resetAttacks{[](World&, User& user, Day) { user.data.Arena_AtkCount = 5; }};
//
// Hooks of the same kind run in no particular order.
namespace Server {

template <class Name, class... Arguments>
class Hook {
public:
    explicit Hook(void (*f)(Arguments...)) { all().push_back(f); }
    static void run(Arguments... arguments) {
        for (auto* f : all()) f(arguments...);
    }

private:
    static auto& all() {
        static std::vector<void (*)(Arguments...)> hooks;
        return hooks;
    }
};

// Called when the server starts, perhaps with content that has changed since the last time.
using Started = Hook<struct StartedName, World&>;

// Called at the end of a transaction for each user that it has touched, with the old and the new state. Such a hook
// sends the user's game the messages that follow from the change, so that no handler has to.
using Changed = Hook<struct ChangedName, World&, const User&, User&>;

// Called once a day: at midnight or, if the server wasn't running or the user was offline, at the next start or login.
// Also called on the first day, but never for bots.
struct Day {
    int passed;    // days since the last one; 0: this is the first
    bool newWeek;  // a Monday has begun since then
};
using NewDay = Hook<struct NewDayName, World&, User&, Day>;
using NewWorldDay = Hook<struct NewWorldDayName, World&, Day>;  // for the whole server; runs before NewDay

// Called once a second, for events that need no request. Such a hook first checks whether anything is due, and opens a
// transaction only then.
using EachSecond = Hook<struct EachSecondName, World&>;

// Fills in the parts of a user's data that aren't saved there: those that belong to others, such as the names and
// levels of friends, and those that depend on the time.
using FillIn = Hook<struct FillInName, const World&, const User&, C2G_USER_DATA_ACK&>;
// Called when the game loads the user's data. Messages that are sent here arrive after its last part.
using Loaded = Hook<struct LoadedName, World&, User&>;
// Called for a new player, with the preset (JSON text) that they begin with: see players.h.
using Created = Hook<struct CreatedName, World&, User&, const std::string&>;
// Lists the data that the game gets in separate messages, apart from the user's data. Walks compare it with the game's.
using ExtraMessages = Hook<struct ExtraMessagesName, const World&, const User&, std::vector<Message>&>;
// Called before a user is deleted.
using Deleting = Hook<struct DeletingName, World&, const User&>;

}
