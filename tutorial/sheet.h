#pragma once
#include <functional>

#include "engine/singleton.h"
#include "engine/widgets.h"

// Plays lessons. A lesson is a layout whose children are its steps, a line each, on the real screen. steps.cpp has a
// class for each kind:
//
//   1   +Say=16                                                   the guide speaks: a row of "tutorialdata"
//   2   +Point=CLobbyUI_BottomLeft,Grid_LeftMenu/02_Soldier       the player taps this control
//   3   +Say=17,CGUISoldierUpgrade,Reinforcement/Button           she waits until this can be touched
//   3b  +Remark=46                                                likewise, but a touch cuts it short
//   4   +Point=CGUISoldierUpgrade,GrowthBG/CharList,0             the first row of a list
//   5   +Look=CGUISoldierUpgrade,Reinforcement #90                sees it, reads the text beside it, taps anywhere
//   6   +Await=-,Pop/Digits                                       nothing is taught until this is seen, or a
//                                                                 LessonSign holds: +Await=usefulSkill. A text
//                                                                 may show meanwhile
//   7   +Talk=1001                                                a talk: the first line's key in "tutorialdialogue"
//   7b  +Talk=2034,brief                                          likewise, but a touch on the words cuts a line short
//   7c  +Talk=2014,later                                          likewise, after a look at what it is about
//   8   +Do=open,CGUIArenaFormationAttack                         an operation by its name, see LessonDeed
//
// A control stands in the window that is named, or with "-" anywhere on the screen. "free" is the first row of a list
// that has no check yet. "+Say=#90" is a text in place of a row. After a step that asks the server comes one that
// awaits its result, since a refusal looks the same. No lesson goes back behind that: the player would pay twice.
//
// No lesson holds a player. Everything but the control is covered, but only while a tap can reach it. What is out of
// reach for a second is led back to once; then the lesson is over. It also ends with its scene, with the link, and by
// "Skip".
class CLessons : public CSingleton<CLessons> {
public:
    using Ended = std::function<void(bool done)>;

    enum class By { itself, player };
    // One runs at a time: one that would begin by itself does not, while one that the player starts takes its place.
    // Lines with a lower number than `from` are left out. The first of `talks` comes before line 1, and so on; 0: none.
    bool play(const std::string& sheet, By by = By::itself, Ended ended = {}, int from = 0,
              const std::vector<int>& talks = {});
    void stop();  // it counts as not done
    void skip();  // one that has begun by itself has been seen, and need not come again

    bool runs() const { return bool(played); }
    bool holds() const;  // it runs where the player is: no back key, no scrolling, and nothing else by itself
    bool lastWasDone() const { return MemDone; }
    const std::string& name() const { return MemSheet; }
    int line() const;         // the number of the line that shows, "2b" is 2; 0: none runs
    Object* awaited() const;  // what a tap would lead on with; null: nothing now

private:
    friend class PlayedLesson;
    void over(bool done);

    Ref<Object> played;
    std::string MemSheet;
    By begunBy{};
    Ended ended;
    bool MemDone = false;
};
inline CLessons& lessons() { return CLessons::GetInst(); }

// What "+Do=name,fact" does: `const LessonDeed open{"open", [](const std::string& window) { ... }};`
struct LessonDeed {
    LessonDeed(std::string name, std::function<void(const std::string& fact)> does);
};
struct LessonSign {
    LessonSign(std::string name, std::function<bool()> holds);
};
