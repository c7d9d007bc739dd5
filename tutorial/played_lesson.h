#pragma once
#include <map>
#include <optional>

#include "tutorial/control.h"
#include "tutorial/npc_view.h"

// The running lesson: lies over the screen, and asks its step in each frame how it stands.
class PlayedLesson : public Component {
public:
    enum class Now { waits, done, lost };

    // A line of the sheet.
    class Step : public Component {
    public:
        virtual void begin(PlayedLesson&) {}
        virtual Now look(PlayedLesson& lesson) = 0;
        virtual void end(PlayedLesson&) {}
        virtual bool bringsBack() { return false; }     // a control that is in reach, and led here before
        virtual bool settles() const { return false; }  // what led to it is not done a second time
        virtual bool passes() const { return false; }   // takes no time, or the screen would light up meanwhile
        virtual bool comes() const { return false; }    // it will show something at once
        virtual Object* awaited(const PlayedLesson&) const { return nullptr; }
        virtual void heard() {}  // something of the lesson itself was touched
    };

    void begin(Object& sheet, int from, const std::vector<int>& talks);
    int line() const;
    Object* awaited() const { return now ? now->awaited(*this) : nullptr; }
    bool strayed() const;  // the player is in another window, and the lesson shows nothing there

    // What steps do with the screen
    CTutorialNPCView guide = at("Guide");
    Ref<Object> guard = at("Guard");  // for a moment, from what a second tap would reach
    void keepGuard();                 // as long as a double tap may take
    Object& over() const { return *cover->child("Over"); }
    void standOff(Object* control);           // the guide keeps off this control
    void pointAt(Object* control, bool all);  // covers everything but it, and with `all` it too. Null: all is free
    void remind();                            // says it by the way, while the player is free
    Object* inReach(const Control& control);  // where nothing but the lesson itself lies on it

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
    bool asked = false;                // the last tap may have asked the server
    float outOfReach = 0, guards = 0;  // seconds so far; seconds left
    std::optional<int> wayBack;
    std::map<int, int> again;  // how often the lesson came back to a step
};
