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
using Now = PlayedLesson::Now;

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

    Now look(PlayedLesson& lesson) override {
        if (counter && counter->taps != before) return Now::done;
        auto* found = lesson.inReach(control);
        lesson.pointAt(found, false);
        if (!found) return lesson.guard->shown() ? Now::waits : Now::lost;
        if (!counter || &counter->object() != found) {
            auto* known = found->get<TapCounter>();
            counter = known ? known : &found->add<TapCounter>();
            before = counter->taps;
            counter->guard = lesson.guard.get();
        }
        return Now::waits;
    }

    bool bringsBack() override { return control.inReach() != nullptr; }
    Object* awaited(const PlayedLesson&) const override {
        auto* found = control.inReach();
        return counter && found == &counter->object() ? found : nullptr;
    }

    Control control;
    Ref<TapCounter> counter;
    int before = 0;
};

// Shows the player a control, until they tap anywhere.
class Look : public Point {
    std::unique_ptr<Component> clone() const override { return std::make_unique<Look>(*this); }
    void begin(PlayedLesson&) override { seen = false; }
    Now look(PlayedLesson& lesson) override {
        if (seen) return Now::done;
        auto* found = control.find();
        if (found && (!found->visible() || noticeShows() || announced(lesson, *found))) found = nullptr;
        lesson.pointAt(found, true);
        return found ? Now::waits : Now::lost;
    }
    void heard() override { seen = true; }
    bool bringsBack() override { return false; }
    Object* awaited(const PlayedLesson& lesson) const override {
        return lesson.over().visible() ? &lesson.over() : nullptr;
    }

    // Returns true if something covers this button, such as the popup that announces a new week.
    bool announced(PlayedLesson& lesson, const Object& button) const {
        return button.touch() && button.touch()->takes() && !lesson.inReach(control);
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
        read = speaks = touched = false;
        std::string said = isText ? CStringManager::GetInst().GetLsmString(line) : "";
        if (const auto* row = isText ? nullptr : tables().MemTutorialData.find(line)) said = row->Text.now();
        read = said.empty();
        if (read) Log::error("the guide has no line {}", line);
        lesson.guide.ViewNPC(std::move(said));
    }

    Now look(PlayedLesson& lesson) override {
        if (read) return Now::done;
        if (speaks && control && !control.windowShows()) return Now::done;
        lesson.guide.touchable(false);
        const bool due = !noticeShows() && (!control || lesson.inReach(control));
        lesson.guide.touchable(true);
        if (due != speaks) {
            lesson.standOff(control ? control.find() : nullptr);
            lesson.guide.HideNPC(speaks = due);
        }
        lesson.guide.ProgressTxt();
        touched = touched && speaks;
        if (std::exchange(touched, false) && (lesson.guide.CanNext() || brief())) read = true;
        return speaks || !control ? Now::waits : Now::lost;
    }

    void end(PlayedLesson& lesson) override { lesson.guide.HideNPC(false); }
    void heard() override { touched = true; }
    Object* awaited(const PlayedLesson& lesson) const override {
        return speaks ? &lesson.guide.TouchEventObj() : nullptr;
    }

    virtual bool brief() const { return false; }  // one tap is enough, even if the line isn't complete

    int line = 0;
    Control control;
    bool isText = false, speaks = false, touched = false, read = false;
};

class Remark : public Say {
    std::unique_ptr<Component> clone() const override { return std::make_unique<Remark>(*this); }
    bool brief() const override { return true; }
};

auto& signs() {
    static std::map<std::string, std::function<bool()>> all;
    return all;
}

// Waits until an object is visible or a LessonSign holds. Meanwhile the player is free to do anything.
class Await : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override {
        sign = facts.at(0);
        control = Control(facts, 0);
        return facts.size() >= 2 || signs().contains(sign);
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Await>(*this); }
    void begin(PlayedLesson& lesson) override { lesson.remind(); }
    bool settles() const override { return true; }
    Now look(PlayedLesson&) override {
        if (const auto known = signs().find(sign); known != signs().end())
            return known->second() ? Now::done : Now::lost;
        const auto* found = control.find();
        return found && found->visible() ? Now::done : Now::lost;
    }
    std::string sign;
    Control control;
};

// Plays a dialogue, after the player has closed any open popup.
class Talk : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override {
        brief = facts.size() > 1 && facts[1] == "brief";
        pause = facts.size() > 1 && facts[1] == "later" ? 1.5f : 0;
        return (talk = std::atoi(facts.at(0).c_str())) > 0;
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Talk>(*this); }
    void begin(PlayedLesson& lesson) override {
        begun = false;
        waited = 0;
        if (!noticeShows()) lesson.keepGuard();  // a quick second tap would close what the dialogue is about
    }
    Now look(PlayedLesson& lesson) override {
        if (!begun && (waited += Clock::realDt()) < pause) {
            lesson.keepGuard();
            return Now::waits;
        }
        if (begun && CTalkTutorialManager::GetInst().IsTalk()) return Now::done;
        if (!begun && (begun = !noticeShows())) CTalkTutorialManager::GetInst().StartTalk(talk, brief);
        return Now::waits;
    }
    bool comes() const override { return begun && !CTalkTutorialManager::touched(); }
    Object* awaited(const PlayedLesson&) const override { return CTalkTutorialManager::touched(); }
    int talk = 0;
    bool brief = false, begun = false;
    float pause = 0, waited = 0;  // real seconds
};

auto& deeds() {
    static std::map<std::string, std::function<void(const std::string&)>> all;
    return all;
}

// Runs a LessonDeed.
class Do : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override {
        name = facts.at(0);
        if (facts.size() > 1) fact = facts[1];
        return deeds().contains(name);
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Do>(*this); }
    void begin(PlayedLesson&) override { deeds().at(name)(fact); }
    bool passes() const override { return true; }
    Now look(PlayedLesson&) override { return Now::done; }
    std::string name, fact;
};

const LessonDeed open{"open", [](const std::string& window) { windows().OpenWindow(window); }};
const LessonDeed close{"close", [](const std::string& window) { windows().ClouseWindow(window); }};

const ComponentClass<Point> point{"Point"};
const ComponentClass<Look> see{"Look"};
const ComponentClass<Say> say{"Say"};
const ComponentClass<Remark> remark{"Remark"};
const ComponentClass<Await> await{"Await"};
const ComponentClass<Talk> talk{"Talk"};
const ComponentClass<Do> act{"Do"};
}

LessonDeed::LessonDeed(std::string name, std::function<void(const std::string&)> does) {
    deeds().emplace(std::move(name), std::move(does));
}

LessonSign::LessonSign(std::string name, std::function<bool()> holds) {
    signs().emplace(std::move(name), std::move(holds));
}
