#pragma once
#include <cstdint>
#include <string_view>

// A lesson about one feature, which only walks and tests start. It uses the sheet and the lent things of one of the
// guide's quests, but gives no reward: it only sets a bit of the player's Tutorial.
struct QuestLesson {
    const char* name;
    int end;                           // returned by TutorialState() while it doesn't run
    int quest;                         // index of the quest
    std::int64_t done = 0, begun = 0;  // bits that are set at its end and start; with `begun` it starts only once
    const char* sheet = "";            // if not empty, replaces the quest's sheet

    static const QuestLesson* named(std::string_view name);  // null if there is none
    bool start() const;                                      // false if it can't start

    // Not called by the game:
    int TutorialState() const;  // number of the current line, or `end`
};
