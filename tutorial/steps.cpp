// The kinds of steps in a lesson's sheet: "+Point=…", "+Say=…" and so on. See tutorial/sheet.h.
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/touch.h"
#include "tutorial/played_lesson.h"
#include "tutorial/sheet.h"
#include "tutorial/talk.h"
#include "ui/window_manager.h"

namespace {
using State = PlayedLesson::State;

// Counts the taps on a control of the real screen. It stays attached to the control, and later lessons use it too.
class TapCounter : public Component {
public:
    TapCounter() { answers("OnClick", &TapCounter::tapped); }
    int taps = 0;
    Ref<Object> guard;  // the lesson's guard, shown at once: a second tap may come in the same frame

private:
    void tapped() {
        ++taps;
        if (guard) guard->show();
    }
};

// Waits until the player taps a control.
class Point : public PlayedLesson::Step {
protected:
    bool configure(const std::vector<std::string>& facts) override {
        control = Control(facts, 0);
        return facts.size() >= 2;
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Point>(*this); }

    void begin(PlayedLesson&) override { counter = {}; }

    State check(PlayedLesson& lesson) override {
        if (counter && counter->taps != tapsBefore) return State::done;
        auto* found = lesson.findTappable(control);
        lesson.pointAt(found, false);
        if (!found) return lesson.guard->shown() ? State::waiting : State::blocked;
        if (!counter || &counter->object() != found) {
            auto* known = found->get<TapCounter>();
            counter = known ? known : &found->add<TapCounter>();
            tapsBefore = counter->taps;
            counter->guard = lesson.guard.get();
        }
        return State::waiting;
    }

    bool canReturnHere() override { return control.findTappable() != nullptr; }
    Object* tapTarget(const PlayedLesson&) const override {
        auto* found = control.findTappable();
        return counter && found == &counter->object() ? found : nullptr;
    }

    Control control;
    Ref<TapCounter> counter;
    int tapsBefore = 0;
};

// Shows the player a control, until they tap anywhere.
class Look : public Point {
    std::unique_ptr<Component> clone() const override { return std::make_unique<Look>(*this); }
    void begin(PlayedLesson&) override { seen = false; }
    State check(PlayedLesson& lesson) override {
        if (seen) return State::done;
        auto* found = control.find();
        if (found && (!found->visible() || isScreenCovered() || isCovered(lesson, *found))) found = nullptr;
        lesson.pointAt(found, true);
        return found ? State::waiting : State::blocked;
    }
    void coverTapped() override { seen = true; }
    bool canReturnHere() override { return false; }
    Object* tapTarget(const PlayedLesson& lesson) const override {
        return lesson.controlCover().visible() ? &lesson.controlCover() : nullptr;
    }

    // Returns true if something covers this button, such as the popup that announces a new week.
    bool isCovered(PlayedLesson& lesson, const Object& button) const {
        return button.touch() && button.touch()->isTouchable() && !lesson.findTappable(control);
    }
    bool seen = false;
};

// The guide says a line. If the step names a control, she waits until it can be tapped, and leaves when its window
// closes.
class Say : public PlayedLesson::Step {
protected:
    bool configure(const std::vector<std::string>& facts) override {
        isText = facts.at(0).starts_with('#');
        line = std::atoi(facts[0].c_str() + isText);
        control = Control(facts, 1);
        return line > 0;
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Say>(*this); }

    void begin(PlayedLesson& lesson) override {
        read = speaking = touched = false;
        std::string said = isText ? CStringManager::GetInst().GetLsmString(line) : "";
        if (const auto* row = isText ? nullptr : tables().MemTutorialData.find(line)) said = row->Text.localized();
        read = said.empty();
        if (read) Log::error("the guide can't say {}{}: there is no such text", isText ? "#" : "", line);
        lesson.guide.ViewNPC(std::move(said));
    }

    State check(PlayedLesson& lesson) override {
        if (read) return State::done;
        if (speaking && control && !control.isWindowVisible()) return State::done;
        lesson.guide.touchable(false);
        const bool due = !isScreenCovered() && (!control || lesson.findTappable(control));
        lesson.guide.touchable(true);
        if (due != speaking) {
            lesson.moveGuideAwayFrom(control ? control.find() : nullptr);
            lesson.guide.HideNPC(speaking = due);
        }
        lesson.guide.ProgressTxt();
        touched = touched && speaking;
        if (std::exchange(touched, false) && (lesson.guide.CanNext() || isBrief())) read = true;
        return speaking || !control ? State::waiting : State::blocked;
    }

    void end(PlayedLesson& lesson) override { lesson.guide.HideNPC(false); }
    void coverTapped() override { touched = true; }
    Object* tapTarget(const PlayedLesson& lesson) const override {
        return speaking ? &lesson.guide.TouchEventObj() : nullptr;
    }

    virtual bool isBrief() const { return false; }  // one tap is enough, even if the line isn't complete

    int line = 0;
    Control control;
    bool isText = false, speaking = false, touched = false, read = false;
};

class Remark : public Say {
    std::unique_ptr<Component> clone() const override { return std::make_unique<Remark>(*this); }
    bool isBrief() const override { return true; }
};

auto& conditions() {
    static std::map<std::string, std::function<bool()>> all;
    return all;
}

// Waits until an object is visible or a LessonCondition holds. Meanwhile the player is free to do anything.
class Await : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override {
        condition = facts.at(0);
        control = Control(facts, 0);
        return facts.size() >= 2 || conditions().contains(condition);
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Await>(*this); }
    void begin(PlayedLesson& lesson) override { lesson.showText(); }
    bool isCheckpoint() const override { return true; }
    State check(PlayedLesson&) override {
        if (const auto known = conditions().find(condition); known != conditions().end())
            return known->second() ? State::done : State::blocked;
        const auto* found = control.find();
        return found && found->visible() ? State::done : State::blocked;
    }
    std::string condition;
    Control control;
};

// Plays a dialogue, after the player has closed any open popup.
class Talk : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override {
        isBrief = facts.size() > 1 && facts[1] == "brief";
        pause = facts.size() > 1 && facts[1] == "later" ? 1.5f : 0;
        return (talk = std::atoi(facts.at(0).c_str())) > 0;
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Talk>(*this); }
    void begin(PlayedLesson& lesson) override {
        begun = false;
        waited = 0;
        if (!isScreenCovered()) lesson.blockDoubleTap();  // a quick second tap would close what the dialogue is about
    }
    State check(PlayedLesson& lesson) override {
        if (!begun && (waited += Clock::realDt()) < pause) {
            lesson.blockDoubleTap();
            return State::waiting;
        }
        if (begun && CTalkTutorialManager::GetInst().IsTalk()) return State::done;
        if (!begun && (begun = !isScreenCovered())) CTalkTutorialManager::GetInst().StartTalk(talk, isBrief);
        return State::waiting;
    }
    bool isAboutToShow() const override { return begun && !CTalkTutorialManager::tapTarget(); }
    Object* tapTarget(const PlayedLesson&) const override { return CTalkTutorialManager::tapTarget(); }
    int talk = 0;
    bool isBrief = false, begun = false;
    float pause = 0, waited = 0;  // real seconds
};

auto& actions() {
    static std::map<std::string, std::function<void(const std::string&)>> all;
    return all;
}

// Runs a LessonAction.
class Do : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override {
        name = facts.at(0);
        if (facts.size() > 1) fact = facts[1];
        return actions().contains(name);
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Do>(*this); }
    void begin(PlayedLesson&) override { actions().at(name)(fact); }
    bool isInstant() const override { return true; }
    State check(PlayedLesson&) override { return State::done; }
    std::string name, fact;
};

const LessonAction open{"open", [](const std::string& window) { windows().OpenWindow(window); }};
const LessonAction close{"close", [](const std::string& window) { windows().ClouseWindow(window); }};

const ComponentClass<Point> point{"Point"};
const ComponentClass<Look> see{"Look"};
const ComponentClass<Say> say{"Say"};
const ComponentClass<Remark> remark{"Remark"};
const ComponentClass<Await> await{"Await"};
const ComponentClass<Talk> talk{"Talk"};
const ComponentClass<Do> act{"Do"};
}

LessonAction::LessonAction(std::string name, std::function<void(const std::string&)> does) {
    actions().emplace(std::move(name), std::move(does));
}

LessonCondition::LessonCondition(std::string name, std::function<bool()> holds) {
    conditions().emplace(std::move(name), std::move(holds));
}
