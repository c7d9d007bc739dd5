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
// sends the game what follows from the difference, so that no handler has to.
using Changed = Hook<struct ChangedName, World&, const User&, User&>;

// Called once a day: at midnight, or at the next start of the server or login of the user. This includes the first day.
struct Day {
    int passed;    // days since the last one; 0: this is the first
    bool newWeek;  // a Monday has begun since then
};
using NewDay = Hook<struct NewDayName, World&, User&, Day>;
using NewWorldDay = Hook<struct NewWorldDayName, World&, Day>;  // for the whole server; runs before NewDay

// Called once a second, for events that need no request. Such a hook first checks whether anything is due, and opens a
// transaction only then.
using EachSecond = Hook<struct EachSecondName, World&>;

// Adds to a user's data what isn't saved there, such as the names and levels of friends, and what depends on the time.
using FillIn = Hook<struct FillInName, const World&, const User&, C2G_USER_DATA_ACK&>;
// Called when the game loads the user's data. Messages that are sent here arrive after its last part.
using Loaded = Hook<struct LoadedName, World&, User&>;
// Called for a new player, with the seed it was made from: see players.h.
using Created = Hook<struct CreatedName, World&, User&, const std::string&>;
// Collects what the game gets in messages apart from the user's data. Walks compare that with what the game knows.
using ExtraMessages = Hook<struct ExtraMessagesName, const World&, const User&, std::vector<Message>&>;
// Called before a user is deleted.
using Leaving = Hook<struct LeavingName, World&, const User&>;

}
