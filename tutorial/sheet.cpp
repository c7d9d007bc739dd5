#include "tutorial/sheet.h"

#include <charconv>
#include <map>
#include <optional>

#include "app/asset_bundle.h"
#include "app/frame_manager.h"
#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "battle/engine/frame_battle.h"
#include "data/tables.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/touch.h"
#include "engine/world.h"
#include "tutorial/npc_view.h"
#include "tutorial/talk.h"
#include "ui/exit_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr float patience = 0.5f;  // seconds out of reach, before the lesson looks for a way back and before it takes it

int numberIn(const std::string& fact, int otherwise = 0) {
    int number = otherwise;
    std::from_chars(fact.data(), fact.data() + fact.size(), number);
    return number;
}

// Something is on its way that may bring the control back, or shows what has come of a tap.
bool busy() {
    return windows().waiting() || frames().ChangingScene() || CSceneLoadingManager::GetInst().IsLoadingOpen() ||
           CExitManager::GetInst().GetCloseFlag();
}
bool noticeShows() { return CPopupManager::GetInst().popup() || CSceneLoadingManager::GetInst().IsLoadingOpen(); }

// Counts the taps on a control of the real screen. It stays there, for the next lesson too.
class TapCounter : public Component {
public:
    TapCounter() { answers("OnClick", &TapCounter::tapped); }
    int taps = 0;

private:
    void tapped() { ++taps; }
};

// A control of the real screen: "window,path", then a row where it stands in a list, and a path within that.
class Control {
public:
    Control() = default;
    Control(const std::vector<std::string>& facts, std::size_t first) {
        const auto fact = [&](std::size_t i) { return first + i < facts.size() ? facts[first + i] : std::string(); };
        window = fact(0);
        path = fact(1);
        row = fact(2);
        inRow = fact(3);
    }
    explicit operator bool() const { return !window.empty(); }

    Object* find() const {
        auto* found = window == "-" ? World::seen(path) : windowShows() ? inWindow() : nullptr;
        return found && !row.empty() ? inList(*found) : found;
    }
    bool windowShows() const {
        if (window == "-") return find() != nullptr;
        const auto* its = windows().find(window);
        return its && its->MemWin && its->MemWin->visible();
    }
    // The control, if a tap gets through to it.
    Object* inReach() const {
        auto* control = find();
        return control && Touch::reach(*control) ? control : nullptr;
    }

private:
    Object* inWindow() const {
        auto* found = windows().find(window)->MemWin->child(path);
        if (!found && !std::exchange(missed, true)) Log::error("a lesson looks for {} in {}", path, window);
        return found;
    }

    Object* inList(Object& at) const {
        auto* list = at.get<ScrollView>();
        if (!list && at.parent()) list = at.parent()->get<ScrollView>();
        if (!list) return nullptr;
        const auto entry = [&](int number) { return list->content().child(fmt::format("item index:{}", number)); };
        int number = numberIn(row);
        if (row == "free")
            for (auto* taken = entry(0); taken && taken->child("Check")->shown();) taken = entry(++number);
        const float room = list->down ? list->cell.y : list->cell.x;
        const auto line = static_cast<float>(number / std::max(list->perLine, 1));
        list->intoView(line * room, (line + 1) * room);
        auto* found = entry(number);
        return found && found->visible() ? found->child(inRow) : nullptr;
    }

    std::string window, path, row, inRow;
    mutable bool missed = false;
};

// Where an object lies, in the units of another one's children.
struct Box {
    vec2 low, high;
    vec2 middle() const { return (low + high) / 2.f; }
};
Box boxOf(const Object& what, const Object& within) {
    const auto *from = Camera::of(what), *to = Camera::of(within);
    if (!from || !to) return {};
    const auto lies = glm::inverse(to->view() * within.world()) * from->view() * what.world();
    Box box{vec2(1e9f), vec2(-1e9f)};
    for (vec2 corner : {vec2(-1, -1), {1, -1}, {-1, 1}, {1, 1}}) {
        const vec2 at(lies * glm::vec4(corner * what.size() / 2.f, 0, 1));
        box = {glm::min(box.low, at), glm::max(box.high, at)};
    }
    return box;
}
}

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
        virtual Object* awaited(const PlayedLesson&) const { return nullptr; }
        virtual void heard() {}  // something of the lesson itself was touched
    };

    void begin(Object& sheet, int from, const std::vector<int>& talks) {
        for (auto& line : sheet.children()) {
            line->show(false);
            if (auto* step = line->get<Step>(); step && numberIn(line->name()) >= from) steps.push_back(step);
        }
        const auto lineOf = [](auto* step) { return numberIn(step->object().name()); };
        for (int line = 0; const int talk : talks)
            if (++line >= from && talk)
                steps.insert(std::ranges::lower_bound(steps, line, {}, lineOf), talkBefore(sheet, line, talk));
        for (auto& part : cover->children()) part->onClick([this] { heard(); });
        for (auto* part : {"Guide/BG", "Guide/Text_Bg"}) at(part)->onClick([this] { heard(); });
        if (auto* shows = CLoadAssetBundle::GetInstance().LoadEffect("sfx-ui@clickplease02")) shows->copy(*hand);
        go(0);
    }

    int line() const { return now ? numberIn(now->object().name()) : 0; }
    Object* awaited() const { return now ? now->awaited(*this) : nullptr; }

    // What steps do with the screen
    CTutorialNPCView guide = at("Guide");
    Object& over() const { return *cover->child("Over"); }

    // She keeps off this control.
    void standOff(Object* control) { guide.rise(control && boxOf(*control, *cover).middle().y < -40); }

    // Covers everything but this control, and with `all` the control too. Nothing: all is free.
    void pointAt(Object* control, bool all) {
        cover->show(control != nullptr);
        hint->show(all);
        hand->show(control && !all);
        bubble->show(control && now->object().get<Label>());
        if (!control) return;
        const auto hole = boxOf(*control, *cover);
        constexpr float far = 4000;
        const auto lay = [&](const char* part, vec2 low, vec2 high) {
            auto& one = *cover->child(part);
            one.place((low.x + high.x) / 2, (low.y + high.y) / 2);
            one.size(high - low);
        };
        lay("Left", {-far, -far}, {hole.low.x, far});
        lay("Right", {hole.high.x, -far}, {far, far});
        lay("Above", {hole.low.x, hole.high.y}, {hole.high.x, far});
        lay("Below", {hole.low.x, -far}, {hole.high.x, hole.low.y});
        lay("Over", hole.low, hole.high);
        over().show(all);
        const vec2 middle = hole.middle();
        const bool fromAbove = middle.y < -260;  // where the screen ends below the hand
        hand->place(middle.x, middle.y);
        hand->turn(fromAbove ? 180.f : 0.f);

        const vec2 half = bubble->size() / 2.f, shorter(50), longer(50, 100);
        const Box withHand{glm::min(hole.low, middle - (fromAbove ? shorter : longer)),
                           glm::max(hole.high, middle + (fromAbove ? longer : shorter))};
        bubble->place(beside(all ? hole : withHand, half));
        const float further = half.y + 22;
        const vec3 by = bubble->place();
        hint->place(by.x, std::clamp(by.y + (by.y > middle.y ? further : -further), -335.f, 335.f));
    }

    // Says it by the way, while the player is free.
    void remind() {
        bubble->show(now->object().get<Label>());
        bubble->place(0, 230);
    }

    // The control, where nothing but the lesson itself lies on it.
    Object* inReach(const Control& control) {
        cover->touchable(false);
        auto* found = control.inReach();
        cover->touchable(true);
        return found;
    }

private:
    static Step* talkBefore(Object& sheet, int line, int talk);

    // Where a text of this half size has room next to the control, rather towards the middle of the screen.
    static vec3 beside(const Box& hole, vec2 half) {
        constexpr vec2 screen{630, 350};
        const auto away = half + vec2(20);
        const auto room = screen - half;
        const auto middle = glm::clamp(hole.middle(), -room, room);
        const vec2 below{middle.x, hole.low.y - away.y}, above{middle.x, hole.high.y + away.y};
        const vec2 left{hole.low.x - away.x, middle.y}, right{hole.high.x + away.x, middle.y};
        const bool high = hole.middle().y > 0, easterly = hole.middle().x > 0;
        const vec2 places[] = {high ? below : above, easterly ? left : right, high ? above : below,
                               easterly ? right : left};
        for (auto& place : places)
            if (place == glm::clamp(place, -room, room)) return vec3(place, 0);
        return vec3(glm::clamp(places[0], -room, room), 0);
    }

    void heard() {
        if (now) now->heard();
    }

    void update() override {
        if (!now) return;
        const auto state = now->look(*this);
        if (state == Now::done) return go(current + 1);
        if (state == Now::waits) {
            outOfReach = 0;
            return;
        }
        outOfReach = busy() || IFrameBattle::now() ? 0 : outOfReach + Clock::realDt();
        if (outOfReach < patience) return;
        const auto back = nearestInReach();
        if (std::exchange(wayBack, back) != back) {  // something has just come or gone
            outOfReach = 0;
            return;
        }
        if (!back && (!windows().MemOpenList.empty() || noticeShows())) return;
        back && ++again[*back] <= 1 ? go(*back) : over(false);
    }

    std::optional<int> nearestInReach() {
        for (int step = current - 1; step >= 0 && !steps[step]->settles(); --step) {
            cover->touchable(false);
            const bool found = steps[step]->bringsBack();
            cover->touchable(true);
            if (found) return step;
        }
        return {};
    }

    void go(int step) {
        leave();
        current = step;
        outOfReach = 0;
        wayBack = {};
        if (current >= std::ssize(steps)) return over(true);
        now = steps[current];
        if (const auto* own = now->object().get<Label>()) write(own->text());
        now->begin(*this);
    }

    // The bubble is as large as its text.
    void write(const std::string& own) {
        text->text(own);
        text->size(400, 0);
        const vec2 size = glm::ceil(text->printed()) + vec2(8, 0);
        text->size(size.x, size.y);
        bubble->size(size + vec2(36, 28));
    }

    void leave() {
        if (!now) return;
        pointAt(nullptr, false);
        std::exchange(now, nullptr)->end(*this);
    }

    void over(bool done) {
        leave();
        lessons().over(done);
    }

    void destroyed() override {
        if (lessons().played.get() == &object()) lessons().over(false);
    }

    Ref<Object> cover = at("Cover"), hint = at("Hint"), hand = at("Hand"), bubble = at("Bubble");
    Ref<Label> text = at("Bubble/Label");
    std::vector<Step*> steps;
    Step* now = nullptr;
    int current = 0;
    float outOfReach = 0;
    std::optional<int> wayBack;
    std::map<int, int> again;  // how often the lesson came back to a step
};

namespace {
using Now = PlayedLesson::Now;

// The player taps a control.
class Point : public PlayedLesson::Step {
protected:
    bool configure(const std::vector<std::string>& facts) override {
        control = Control(facts, 0);
        return facts.size() >= 2;
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Point>(*this); }

    void begin(PlayedLesson& lesson) override {
        counter = {};
        look(lesson);
    }

    Now look(PlayedLesson& lesson) override {
        if (counter && counter->taps != before) return Now::done;
        auto* found = lesson.inReach(control);
        lesson.pointAt(found, false);
        if (!found) return Now::lost;
        if (!counter || &counter->object() != found) {
            auto* known = found->get<TapCounter>();
            counter = known ? known : &found->add<TapCounter>();
            before = counter->taps;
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

// The player looks at a control, and taps anywhere.
class Look : public Point {
    std::unique_ptr<Component> clone() const override { return std::make_unique<Look>(*this); }
    void begin(PlayedLesson&) override { seen = false; }
    Now look(PlayedLesson& lesson) override {
        if (seen) return Now::done;
        auto* found = control.find();
        if (found && (!found->visible() || noticeShows())) found = nullptr;
        lesson.pointAt(found, true);
        return found ? Now::waits : Now::lost;
    }
    void heard() override { seen = true; }
    bool bringsBack() override { return false; }
    Object* awaited(const PlayedLesson& lesson) const override {
        return lesson.over().visible() ? &lesson.over() : nullptr;
    }
    bool seen = false;
};

// The guide says a line. Where it names a control, she waits for it, and goes when its screen goes.
class Say : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override {
        isText = facts.at(0).starts_with('#');
        line = numberIn(facts[0].substr(isText));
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
        if (std::exchange(touched, false) && lesson.guide.CanNext()) read = true;
        return speaks || !control ? Now::waits : Now::lost;
    }

    void end(PlayedLesson& lesson) override { lesson.guide.HideNPC(false); }
    void heard() override { touched = true; }
    Object* awaited(const PlayedLesson& lesson) const override {
        return speaks ? &lesson.guide.TouchEventObj() : nullptr;
    }

    int line = 0;
    Control control;
    bool isText = false, speaks = false, touched = false, read = false;
};

auto& signs() {
    static std::map<std::string, std::function<bool()>> all;
    return all;
}

// The lesson waits, and the player is free, until something shows.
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

// People talk, as soon as the player has read what else there is.
class Talk : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override { return (talk = numberIn(facts.at(0))) > 0; }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Talk>(*this); }
    void begin(PlayedLesson&) override { begun = false; }
    Now look(PlayedLesson&) override {
        if (begun) return CTalkTutorialManager::GetInst().IsTalk() ? Now::done : Now::waits;
        if ((begun = !noticeShows())) CTalkTutorialManager::GetInst().StartTalk(talk);
        return Now::waits;
    }
    Object* awaited(const PlayedLesson&) const override { return CTalkTutorialManager::touched(); }
    int talk = 0;
    bool begun = false;
};

auto& deeds() {
    static std::map<std::string, std::function<void(const std::string&)>> all;
    return all;
}

// The lesson itself does something.
class Do : public PlayedLesson::Step {
    bool configure(const std::vector<std::string>& facts) override {
        name = facts.at(0);
        if (facts.size() > 1) fact = facts[1];
        return deeds().contains(name);
    }
    std::unique_ptr<Component> clone() const override { return std::make_unique<Do>(*this); }
    void begin(PlayedLesson&) override { deeds().at(name)(fact); }
    Now look(PlayedLesson&) override { return Now::done; }
    std::string name, fact;
};

}

PlayedLesson::Step* PlayedLesson::talkBefore(Object& sheet, int line, int talk) {
    auto& step = sheet.create(std::to_string(line)).add<Talk>();
    static_cast<Component&>(step).configure({std::to_string(talk)});
    return &step;
}

namespace {
const LessonDeed open{"open", [](const std::string& window) { windows().OpenWindow(window); }};
const LessonDeed close{"close", [](const std::string& window) { windows().ClouseWindow(window); }};

const ComponentClass<Point> point{"Point"};
const ComponentClass<Look> see{"Look"};
const ComponentClass<Say> say{"Say"};
const ComponentClass<Await> await{"Await"};
const ComponentClass<Talk> talk{"Talk"};
const ComponentClass<Do> act{"Do"};

const Listener sceneEnds{News::sceneLeft, [] { lessons().stop(); }};
const Listener linkEnds{News::linkIsLost, [] { lessons().stop(); }};
const Listener oneRuns{News::doesTutorialRun, [](bool& one) { one |= lessons().runs(); }};
}

LessonDeed::LessonDeed(std::string name, std::function<void(const std::string&)> does) {
    deeds().emplace(std::move(name), std::move(does));
}

LessonSign::LessonSign(std::string name, std::function<bool()> holds) {
    signs().emplace(std::move(name), std::move(holds));
}

bool CLessons::play(const std::string& sheet, By by, Ended whenOver, int from, const std::vector<int>& talks) {
    if (runs() && by == By::itself) return false;
    stop();
    auto* lesson = INGUIWinMgr::GetAnchorObject("lesson", 0);
    auto* steps = lesson ? INGUIWinMgr::GetAnchorObject(sheet, 0) : nullptr;
    if (!steps) {
        if (lesson) lesson->destroy();
        Log::error("there is no lesson {}", sheet);
        return false;
    }
    steps->moveTo(*lesson);
    MemSheet = sheet;
    ended = std::move(whenOver);
    played = lesson;
    lesson->add<PlayedLesson>().begin(*steps, from, talks);
    return true;
}

void CLessons::stop() {
    if (runs()) over(false);
}

void CLessons::over(bool done) {
    const auto lesson = std::exchange(played, {});
    if (lesson) lesson->destroy();
    MemSheet.clear();
    MemDone = done;
    if (const auto tell = std::exchange(ended, {})) tell(done);
}

int CLessons::line() const { return played ? played->get<PlayedLesson>()->line() : 0; }
Object* CLessons::awaited() const { return played ? played->get<PlayedLesson>()->awaited() : nullptr; }
