#pragma once
#include "devserver/world.h"

// Where a feature joins in what happens to everybody, by a constant beside its handlers:
//
// const NewDay attacks{[](World&, User& user, Day) { user.data.Arena_AtkCount = 5; }};
//
// The hooks of one kind run in no set order.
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

// The server starts, perhaps with other content than before.
using Started = Hook<struct StartedName, World&>;

// At the end of a transaction, with each user that it touched: as they were, and as they are. It tells the game what
// follows from the difference, so that no handler has to.
using Changed = Hook<struct ChangedName, World&, const User&, User&>;

// Once a day: at midnight, or when the server or the player comes back. A user's first day counts too.
struct Day {
    int passed;    // since the last one; 0: it is the first
    bool newWeek;  // a Monday has begun since
};
using NewDay = Hook<struct NewDayName, World&, User&, Day>;
using NewWorldDay = Hook<struct NewWorldDayName, World&, Day>;  // before the users'

// Once a second, for what happens by itself. It looks first, and opens a transaction only for what is due.
using EachSecond = Hook<struct EachSecondName, World&>;

// Fills into a user's data what is not kept there: the names and levels of others, what follows from the time.
using FillIn = Hook<struct FillInName, const World&, const User&, C2G_USER_DATA_ACK&>;
// The user's data was asked for: what is told here goes behind its last part.
using Loaded = Hook<struct LoadedName, World&, User&>;
// A new player was made of this seed: see players.h.
using Created = Hook<struct CreatedName, World&, User&, const std::string&>;
// What a user's game knows of by messages of their own, as they would read now.
using ToldNow = Hook<struct ToldNowName, const World&, const User&, std::vector<Message>&>;
// A user is about to go for good.
using Leaving = Hook<struct LeavingName, World&, const User&>;

}
