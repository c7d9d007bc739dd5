#pragma once
#include <functional>

#include "engine/singleton.h"
#include "engine/widgets.h"

// Plays lessons. A lesson is a layout whose children are its steps, one per line. It is played on the real screen. Each
// kind of step is a class in steps.cpp:
//
//   1   +Say=16                                                   the guide says a row of "tutorialdata"
//   2   +Point=CLobbyUI_BottomLeft,Grid_LeftMenu/02_Soldier       the player must tap this control
//   3   +Say=17,CGUISoldierUpgrade,Reinforcement/Button           the guide says row 17 once this control can be tapped
//   3b  +Remark=46                                                like Say, but one tap is enough to continue
//   4   +Point=CGUISoldierUpgrade,GrowthBG/CharList,0             the first row of a list
//   5   +Look=CGUISoldierUpgrade,Reinforcement #90                shows a control and text 90 until the next tap
//   6   +Await=-,Pop/Digits                                       waits until this object is visible or, as in
//                                                                 +Await=usefulSkill, until a LessonCondition holds.
//                                                                 It may show a text meanwhile
//   7   +Talk=1001                                                a dialogue: its first row in "tutorialdialogue"
//   7b  +Talk=2034,brief                                          likewise, but one tap is enough for each line
//   7c  +Talk=2014,later                                          likewise, after a pause to look at the screen
//   8   +Do=open,CGUIArenaFormationAttack                         runs a LessonAction
//
// A control is named by its window and path; the window "-" stands for the whole screen. The row "free" is the first
// one without a tick. "+Say=#90" says text 90. After a step that sends a request, an Await must wait for its result,
// because a refused request looks the same. A lesson never goes back beyond an Await: the player would pay twice.
//
// A lesson never traps the player. It covers everything except the control, but only while the control can be tapped.
// If it can't be tapped for a second, the lesson goes back to the step that leads there. This happens once; the next
// time, the lesson ends. It also ends when the scene changes, when the connection breaks, and by "Skip".
class CLessons : public CSingleton<CLessons> {
public:
    using Ended = std::function<void(bool done)>;

    enum class By { itself, player };
    // Only one lesson runs at a time. If one is running, By::player replaces it, and By::itself returns false. Lines
    // with a lower number than `from` are left out. `talks` are dialogues: the first one is played before line 1, the
    // second before line 2, and so on; 0 is none.
    bool play(const std::string& sheet, By by = By::itself, Ended ended = {}, int from = 0,
              const std::vector<int>& talks = {});
    void stop();  // ends the lesson, which counts as not done
    void skip();  // likewise, but a lesson that began by itself counts as done

    bool isRunning() const { return bool(played); }
    bool blocksInput() const;  // back key, scrolling and automatic popups; false if the player has left its window
    bool lastWasDone() const { return MemDone; }
    const std::string& name() const { return MemSheet; }
    int line() const;           // number of the current line, such as 2 for "2b"; 0: no lesson runs
    Object* tapTarget() const;  // the object that the player must tap to continue; null: nothing now

private:
    friend class PlayedLesson;
    void finish(bool done);

    Ref<Object> played;
    std::string MemSheet;
    By startedBy{};
    Ended ended;
    bool MemDone = false;
};
inline CLessons& lessons() { return CLessons::GetInst(); }

// Defines what "+Do=name,fact" does: `const LessonAction open{"open", [](const std::string& window) { ... }};`
struct LessonAction {
    LessonAction(std::string name, std::function<void(const std::string& fact)> does);
};
// Defines when "+Await=name" continues.
struct LessonCondition {
    LessonCondition(std::string name, std::function<bool()> holds);
};
