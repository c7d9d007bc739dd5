#include "touch.h"

#include <algorithm>

#include "clock.h"
#include "draw_list.h"

namespace {
constexpr float dragThreshold = 12;   // pixels that a finger may move without dragging
constexpr float maxTapDistance = 30;  // pixels between the two taps of an impatient finger, at most
constexpr float holdSecs = 1, doubleClickSecs = 0.35f;

struct Event {
    enum Kind { down, move, up, wheel, cancel } kind;
    int finger = 0;
    vec2 at{0};
    float by = 0;
};
struct Finger {
    int number;
    vec2 from, at;
    double since;
    ObjectHandle owner;
    ObjectHandle dragged;   // the object that it drags
    bool hasMoved = false;  // too far for holding
    bool canClick = true;   // when it is lifted; false after a drag or a hold, or if no tap was meant
};
struct State {
    std::vector<Event> events;
    std::vector<Finger> fingers;
    ObjectHandle lastClicked;  // to detect double clicks
    double lastClickedAt = -1;
    std::optional<Finger> lastTap;  // the finger that clicked last
    float wheel = 0;
    std::function<void(Object&)> sound;
};
State& state() {
    static auto* state = new State;
    return *state;
}

// Converts a position on the screen to the object's own units.
vec2 toLocal(const DrawList::Item& item, vec2 at) {
    const auto m = item.camera->view() * item.object->world();
    const glm::mat2 flat{vec2(m[0]), vec2(m[1])};
    return glm::determinant(flat) == 0 ? vec2(1e9f) : glm::inverse(flat) * (at - vec2(m[3]));
}
bool contains(const DrawList& drawList, const DrawList::Item& item, vec2 at) {
    if (glm::any(glm::greaterThanEqual(glm::abs(toLocal(item, at)), item.object->size() / 2.f))) return false;
    const auto frame = drawList.visibleArea(item);
    return at.x >= frame.x && at.y >= frame.y && at.x < frame.z && at.y < frame.w;
}
const DrawList::Item* topmost(const DrawList& drawList, vec2 at) {
    for (auto item = drawList.items.rbegin(); item != drawList.items.rend(); ++item)
        if (item->touchable && contains(drawList, *item, at)) return &*item;
    return nullptr;
}
const DrawList::Item* itemOf(const DrawList& drawList, const Object* object) {
    for (auto& item : drawList.items)
        if (item.touchable && item.object == object) return &item;
    return nullptr;
}

void notifyPress(Object* object, bool down) {
    if (object && object->touch() && object->touch()->press) {
        const auto f = object->touch()->press;  // a copy: the handler may replace itself
        f(down);
    }
}

void click(Object& object) {
    auto& s = state();
    const auto handle = object.handle();
    const auto touch = *object.touch();
    Click done = Click::Ignored;
    object.call("OnClick");
    if (touch.click) done = touch.click(object);
    const bool isDouble = s.lastClicked == handle && Clock::realNow() - s.lastClickedAt < doubleClickSecs;
    if (isDouble && touch.doubleClick && handle.get()) done = touch.doubleClick(object);
    s.lastClicked = isDouble ? ObjectHandle{} : handle;
    s.lastClickedAt = Clock::realNow();
    if (done == Click::Done && !touch.quiet && s.sound) s.sound(object);
}

// Detects the second tap of an impatient finger. If another object has appeared under the finger since the first tap,
// such as a popup's button, it wasn't meant.
bool isImpatientTap(const Event& event, const Object* under) {
    const auto& last = state().lastTap;
    return last && event.finger != Touch::codeFinger && last->owner.get() != under &&
           Clock::realNow() - last->since < doubleClickSecs && glm::distance(last->at, event.at) < maxTapDistance;
}

// A widget that has yet to fade in covers what lies below, but takes no taps itself.
bool isInvisible(const DrawList::Item& item) { return item.alpha <= 0; }

// Returns the object that takes drags: the object itself, or a parent such as the list that contains it.
Object* findDragTarget(Object* object) {
    while (object && !(object->touch() && object->touch()->drag)) object = object->parent();
    return object;
}

// Stops a scrolling list under the finger. Returns true if it was so fast that no row can be meant.
bool stopFastList(const Event& event, Object* under) {
    const auto* above = event.finger != Touch::codeFinger ? findDragTarget(under) : nullptr;
    auto* list = above ? above->get<ScrollView>() : nullptr;
    return list && list->stop();
}

void moveFinger(Finger& finger, vec2 to) {
    const auto by = to - finger.at;
    auto* owner = finger.owner.get();
    if (!finger.hasMoved) {
        if (glm::distance(to, finger.from) < dragThreshold) return;
        finger.hasMoved = true;
        if (auto* dragged = findDragTarget(owner)) {
            finger.dragged = dragged->handle();
            finger.canClick = false;
            if (dragged != owner) {
                finger.owner = finger.dragged;
                notifyPress(owner, false);
                notifyPress(finger.owner.get(), true);
            }
        }
    }
    finger.at = to;
    auto* dragged = finger.dragged.get();
    if (!dragged || !dragged->touch()->drag) return;
    DrawList drawList;
    drawList.collect();
    const auto* item = itemOf(drawList, dragged);
    if (!item) return;
    // In the units of the object's parent
    const auto m = item->camera->view() * (dragged->parent() ? dragged->parent()->world() : glm::mat4(1));
    const glm::mat2 flat{vec2(m[0]), vec2(m[1])};
    if (glm::determinant(flat) == 0) return;
    const auto f = dragged->touch()->drag;
    f(glm::inverse(flat) * by);
}

// Returns whether the finger is still over its owner or a part of it, and not over a window that has opened since.
bool isOverOwner(const Finger& finger) {
    const auto* under = Touch::under(finger.at);
    while (under && under != finger.owner.get()) under = under->parent();
    return under;
}

void liftFinger(const Finger& finger) {
    auto* owner = finger.owner.get();
    if (!owner) return;
    const auto sharesOwner = [&](auto& other) { return other.owner == finger.owner; };
    if (std::ranges::none_of(state().fingers, sharesOwner)) notifyPress(owner, false);
    owner = finger.owner.get();
    if (!owner || !finger.canClick || !isOverOwner(finger)) return;
    if (finger.number != Touch::codeFinger) state().lastTap = finger;
    for (auto& other : state().fingers)  // two fingers on a button click once, so that nothing is paid twice
        if (other.owner == finger.owner) other.canClick = false;
    click(*owner);
}

void processEvent(const Event& event) {
    auto& s = state();
    DrawList drawList;
    if (event.kind == Event::down) {
        drawList.collect();
        const auto* item = topmost(drawList, event.at);
        auto* owner = item ? item->object : nullptr;
        const bool deliberate =
            !(item && isInvisible(*item)) && !stopFastList(event, owner) && !isImpatientTap(event, owner);
        if (!deliberate)
            owner = findDragTarget(owner);  // it can still scroll
        else if (auto* typing = TextInput::focused(); typing && &typing->object() != owner)
            typing->leave();
        const auto handle = owner ? owner->handle() : ObjectHandle{};
        s.fingers.push_back({event.finger, event.at, event.at, Clock::realNow(), handle, {}, false, deliberate});
        notifyPress(owner, true);
    } else if (event.kind == Event::wheel) {
        s.wheel += event.by;
        drawList.collect();
        const auto* item = topmost(drawList, event.at);
        for (auto* above = item ? item->object : nullptr; above; above = above->parent())
            if (above->touch() && above->touch()->wheel) return above->touch()->wheel(event.by);
    } else if (event.kind == Event::cancel) {
        for (auto& finger : std::exchange(s.fingers, {})) notifyPress(finger.owner.get(), false);
    } else {
        const auto finger =
            std::find_if(s.fingers.begin(), s.fingers.end(), [&](auto& one) { return one.number == event.finger; });
        if (finger == s.fingers.end()) return;
        if (event.kind == Event::move) return moveFinger(*finger, event.at);
        auto last = *finger;
        s.fingers.erase(finger);
        last.at = event.at;
        liftFinger(last);
    }
}
}

void Touch::down(int finger, vec2 at) { state().events.push_back({Event::down, finger, at}); }
void Touch::move(int finger, vec2 at) {
    auto& events = state().events;
    if (events.empty() || events.back().kind != Event::move || events.back().finger != finger)
        events.push_back({Event::move, finger, at});
    events.back().at = at;  // merges the many moves of a fast mouse in a frame, to get the right speed
}
void Touch::up(int finger, vec2 at) { state().events.push_back({Event::up, finger, at}); }
void Touch::turnWheel(vec2 at, float by) { state().events.push_back({Event::wheel, 0, at, by}); }
void Touch::cancel() { state().events.push_back({Event::cancel}); }

void Touch::replaced(const Object& tree) {
    auto& last = state().lastTap;
    for (const auto* above = last ? last->owner.get() : nullptr; above; above = above->parent())
        if (above == &tree) last->owner = {};
}

std::vector<vec2> Touch::points() {
    std::vector<vec2> all;
    for (auto& finger : state().fingers) all.push_back(finger.at);
    return all;
}
float Touch::wheel() { return state().wheel; }

Object* Touch::under(vec2 at) {
    DrawList drawList;
    drawList.collect();
    const auto* item = topmost(drawList, at);
    return item ? item->object : nullptr;
}

Object* Touch::held() {
    for (auto& finger : state().fingers)
        if (auto* owner = finger.owner.get(); owner && finger.canClick && owner->click() && isOverOwner(finger))
            return owner;
    return nullptr;
}

std::optional<vec2> Touch::reach(Object& object) {
    DrawList drawList;
    drawList.collect();
    const auto* item = itemOf(drawList, &object);
    if (!item || isInvisible(*item)) return {};
    const auto m = item->camera->view() * object.world();
    // Tries several points, since something small may cover the centre, like a button on a row.
    for (vec2 part : {vec2(0), {0.4f, 0}, {-0.4f, 0}, {0, 0.4f}, {0, -0.4f}, {0.4f, 0.4f}, {-0.4f, -0.4f}}) {
        const vec2 at(m * glm::vec4(part * object.size(), 0, 1));
        const auto* top = topmost(drawList, at);
        if (top && top->object == &object) return at;
    }
    return {};
}

bool Touch::tap(Object& object) {
    const auto at = reach(object);
    if (!at) return false;
    down(codeFinger, *at);
    up(codeFinger, *at);
    return true;
}

void Touch::sound(std::function<void(Object&)> f) { state().sound = std::move(f); }

void Touch::step() {
    auto& s = state();
    s.wheel = 0;
    for (auto& event : std::exchange(s.events, {})) processEvent(event);
    for (std::size_t i = 0; i < s.fingers.size(); ++i) {
        auto& finger = s.fingers[i];
        auto* owner = finger.owner.get();
        if (!owner || !finger.canClick || finger.hasMoved || !owner->touch() || !owner->touch()->hold) continue;
        if (Clock::realNow() - finger.since < holdSecs) continue;
        finger.canClick = false;
        finger.hasMoved = true;  // keeps it from dragging a list, which would scroll below what opens now
        const auto f = owner->touch()->hold;
        f();
    }
}

void Touch::reset() {
    auto& s = state();
    s.events.clear();
    s.fingers.clear();
    s.lastClicked = {};
    s.lastClickedAt = -1;
    s.lastTap.reset();
    s.wheel = 0;
}

namespace {
std::vector<Keys::Key>& keys() {
    static auto* keys = new std::vector<Keys::Key>;
    return *keys;
}
}
bool Keys::pressed(Key key) { return std::find(keys().begin(), keys().end(), key) != keys().end(); }
void Keys::press(Key key) { keys().push_back(key); }
void Keys::step() { keys().clear(); }
