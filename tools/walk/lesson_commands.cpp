// The commands of a walk that play lessons.
#include "engine/touch.h"
#include "tools/walk/walker.h"
#include "tutorial/sheet.h"
#include "ui/window_manager.h"

namespace Walk {
namespace {
void playLesson(Walker& walker, const Words& words) {
    if (!lessons().play(words[0], CLessons::By::player)) fail("there is no lesson {}", words[0]);
    walker.frame();
}

// What may come in between, and what closes it
constexpr std::pair<const char*, const char*> notices[] = {
    {"CPopup", "PopupBg/CancelBtn"}, {"CPopup", "PopupBg/OkBtn"}, {"CGUINaviPopupWin", "Body/Button"}};

// Does what the hand shows, reads what is said and closes notices, up to this line or to the end.
void learn(Walker& walker, const Words& words) {
    const int last = words.empty() ? 0 : std::stoi(words[0]);
    for (int frames = 0; lessons().runs() && (!last || lessons().line() < last); ++frames) {
        if (frames > 6000) fail("the lesson {} stands still at its line {}", lessons().name(), lessons().line());
        auto* next = lessons().awaited();
        for (auto& [name, button] : notices)
            if (const auto* notice = windows().find(name); !next && notice && notice->MemOpen && notice->MemWin)
                if (auto* way = notice->MemWin->child(button); way && way->visible()) next = way;
        if (next && frames % 10 == 0) Touch::tap(*next);
        walker.frame();
    }
}

constexpr Command inLessons[] = {
    {"lesson SHEET", "begins a lesson, as if the player had asked for it", 1, playLesson},
    {"learn [LINE]", "does what the lesson shows, up to this line or to its end", 0, learn},
};
}
std::span<const Command> lessonCommands() { return inLessons; }
}
