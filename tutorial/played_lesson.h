#pragma once
#include <map>
#include <optional>

#include "tutorial/control.h"
#include "tutorial/npc_view.h"

// Plays a lesson on top of the screen. Asks the current step for its state in every frame.
class PlayedLesson : public Component {
public:
    enum class State { waiting, done, blocked };  // blocked: if this lasts, the lesson returns to an earlier step

    // One line of the lesson's sheet.
    class Step : public Component {
    public:
        virtual void begin(PlayedLesson&) {}
        virtual State check(PlayedLesson& lesson) = 0;
        virtual void end(PlayedLesson&) {}
        virtual bool canReturnHere() { return false; }        // the player could tap its control now
        virtual bool isCheckpoint() const { return false; }   // the lesson never goes back to this step or before it
        virtual bool isInstant() const { return false; }      // the next step begins in the same frame
        virtual bool isAboutToShow() const { return false; }  // the screen stays dark until it shows something
        virtual Object* tapTarget(const PlayedLesson&) const { return nullptr; }
        virtual void coverTapped() {}  // the player tapped the lesson's cover or the guide
    };

    void begin(Object& sheet, int from, const std::vector<int>& talks);  // for `from` and `talks`, see CLessons::play
    int line() const;
    Object* tapTarget() const { return currentStep ? currentStep->tapTarget(*this) : nullptr; }
    bool playerLeft() const;  // the player is in another window, and the lesson shows nothing there

    // Used by the steps
    CTutorialNPCView guide = at("Guide");
    Ref<Object> guard = at("Guard");  // blocks the second tap of a double tap, which would hit something else
    void blockDoubleTap();            // shows `guard` for the length of a double tap
    Object& controlCover() const { return *cover->child("Over"); }
    void moveGuideAwayFrom(Object* control);
    // Covers everything but this control; with `coverControl` this too. Null: covers nothing.
    void pointAt(Object* control, bool coverControl);
    void showText();                               // shows the step's text without covering anything
    Object* findTappable(const Control& control);  // null if anything but the lesson itself covers it

private:
    void coverTapped();
    void update() override;
    void lateUpdate() override;
    void destroyed() override;
    std::optional<int> findStepToReturnTo();
    void next();
    void go(int step);
    void setBubbleText(const std::string& own);
    void leave();
    void finish(bool done);

    Ref<Object> hush = at("Hush");  // darkens the screen while the next thing is about to appear
    Ref<Object> cover = at("Cover"), hint = at("Hint"), hand = at("Hand"), bubble = at("Bubble"), skip = at("Skip");
    Ref<Label> text = at("Bubble/Label");
    std::vector<Step*> steps;
    Step* currentStep = nullptr;
    int currentIndex = 0;
    bool awaitsResponse = false;          // the last tap may have sent a request
    float outOfReach = 0, guardTime = 0;  // seconds without a control to tap; seconds until `guard` hides
    std::optional<int> returnStep;        // the step to which the lesson will go back
    std::map<int, int> returnCounts;      // how often the lesson went back to each step
};
