#pragma once
#include <cstdint>
#include <string_view>

// A lesson on one feature, which teaches what a quest of the guide teaches: it shares that quest's sheet and all that
// is lent for it, and is noted among the player's lessons instead of being rewarded.
struct StepMachine {
    const char* name;
    int end;                           // its state unless it runs
    int quest;                         // by its index
    std::int64_t done = 0, begun = 0;  // the notes; one with the second begins only once
    const char* sheet = "";            // in place of the quest's

    static const StepMachine* named(std::string_view name);  // null: there is none
    bool start() const;                                      // false: it does not run
    int TutorialState() const;                               // the line that shows, or `end`
};
