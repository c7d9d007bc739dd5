#pragma once
#include <map>
#include <optional>

#include "tutorial/control.h"
#include "tutorial/npc_view.h"

// Plays a lesson on top of the screen. Asks the current step for its state in every frame.
class PlayedLesson : public Component {
public:
    enum class Now { waits, done, lost };

    // One line of the lesson's sheet.
    class Step : public Component {
    public:
        virtual void begin(PlayedLesson&) {}
        virtual Now look(PlayedLesson& lesson) = 0;
        virtual void end(PlayedLesson&) {}
        virtual bool bringsBack() { return false; }     // the lesson can go back here: the control is in reach
        virtual bool settles() const { return false; }  // the lesson never goes back to this step or an earlier one
        virtual bool passes() const { return false; }   // takes no time; the next step begins in the same frame
        virtual bool comes() const { return false; }    // about to show something
        virtual Object* awaited(const PlayedLesson&) const { return nullptr; }
        virtual void heard() {}  // the player tapped the lesson's cover or the guide
    };

    void begin(Object& sheet, int from, const std::vector<int>& talks);
    int line() const;
    Object* awaited() const { return now ? now->awaited(*this) : nullptr; }
    bool strayed() const;  // the player is in another window, and the lesson shows nothing there

    // Used by the steps
    CTutorialNPCView guide = at("Guide");
    Ref<Object> guard = at("Guard");  // blocks the second tap of a double tap, which would hit something else
    void keepGuard();                 // shows `guard` for the length of a double tap
    Object& over() const { return *cover->child("Over"); }
    void standOff(Object* control);           // moves the guide away from this control
    void pointAt(Object* control, bool all);  // covers all but this control; `all`: this too; null: covers nothing
    void remind();                            // shows the step's text without covering anything
    Object* inReach(const Control& control);  // null if anything but the lesson itself covers it

private:
    void heard();
    void update() override;
    void lateUpdate() override;
    void destroyed() override;
    std::optional<int> nearestInReach();
    void next();
    void go(int step);
    void write(const std::string& own);
    void leave();
    void over(bool done);

    Ref<Object> hush = at("Hush"), cover = at("Cover"), hint = at("Hint"), hand = at("Hand"), bubble = at("Bubble"),
                skip = at("Skip");
    Ref<Label> text = at("Bubble/Label");
    std::vector<Step*> steps;
    Step* now = nullptr;
    int current = 0;
    bool asked = false;                // the last tap may have sent a request
    float outOfReach = 0, guards = 0;  // seconds without a control to tap; seconds until `guard` hides
    std::optional<int> wayBack;
    std::map<int, int> again;  // how often the lesson went back to each step
};
