#include "tutorial/played_lesson.h"

#include "app/asset_bundle.h"
#include "app/frame_manager.h"
#include "battle/engine/frame_battle.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "tutorial/sheet.h"
#include "ui/exit_manager.h"
#include "ui/window_manager.h"

namespace {
// Seconds without a control to tap until the lesson looks for an earlier step to go back to, and again until it does
// so.
constexpr float patience = 0.5f;
constexpr float doubleTap = 0.3f;

// Something is loading or being shown, after which the control may be there again.
bool busy() {
    return windows().waiting() || frames().ChangingScene() || CSceneLoadingManager::GetInst().IsLoadingOpen() ||
           CExitManager::GetInst().GetCloseFlag();
}

// The area of an object, in the coordinates of another object's children.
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

// Finds room for a text next to the control, preferably towards the middle of the screen. `half` is half the text's
// size.
vec3 beside(const Box& hole, vec2 half) {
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

int lineOf(const PlayedLesson::Step* step) { return std::atoi(step->object().name().c_str()); }
}

void PlayedLesson::begin(Object& sheet, int from, const std::vector<int>& talks) {
    for (auto& line : sheet.children()) {
        line->show(false);
        if (auto* step = line->get<Step>(); step && lineOf(step) >= from) steps.push_back(step);
    }
    for (int line = 0; const int talk : talks)
        if (++line >= from && talk) {
            auto& before = sheet.create(std::to_string(line));
            auto step = makeComponent("Talk");
            step->configure({std::to_string(talk)});
            before.adopt(std::move(step));
            steps.insert(std::ranges::lower_bound(steps, line, {}, lineOf), before.get<Step>());
        }
    for (auto& part : cover->children()) part->onClick([this] { heard(); });
    skip->onClick([] { lessons().skip(); });
    guide.TouchEventObj().onClick([this] { heard(); });
    if (auto* shows = CLoadAssetBundle::GetInstance().LoadEffect("sfx-ui@clickplease02")) shows->copy(*hand);
    go(0);
}

int PlayedLesson::line() const { return now ? lineOf(now) : 0; }
bool PlayedLesson::strayed() const {
    return now && !now->settles() && outOfReach >= patience && !windows().MemOpenList.empty();
}

void PlayedLesson::standOff(Object* control) { guide.rise(control && boxOf(*control, *cover).middle().y < -40); }

void PlayedLesson::pointAt(Object* control, bool all) {
    cover->show(control != nullptr);
    hint->show(control && all);
    hand->show(control && !all);
    bubble->show(control && now->object().get<Label>());
    skip->show(control && !IFrameBattle::now());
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
    const vec2 middle = hole.middle(), edge = hole.high - middle;
    const bool whole = edge.x > 600;  // the control fills the screen
    for (int i = 0; const vec2 side : {vec2(-1, 1), {-1, -1}, {1, -1}, {1, 1}}) {
        auto& corner = *cover->child(fmt::format("Corner{}", i++));
        corner.place(vec3(middle + side * (edge - corner.size() / 2.f), 0));
        corner.show(!whole);
    }

    // The hand must not cover any text. Its finger ends at the control's edge, or on the picture of a tall card. If the
    // control fills the screen, the hand is shown beside the middle, where there is most to see.
    const float reach = edge.y < 200 ? edge.y : -60;
    const bool fromAbove = middle.y - reach < -290;  // there is no room for the hand below
    const vec2 tip = middle + (whole ? vec2(290, -20) : vec2(0, (reach - 8) * (fromAbove ? 1.f : -1.f)));
    hand->place(tip.x, tip.y);
    hand->turn(fromAbove ? 180.f : 0.f);

    const vec2 half = bubble->size() / 2.f, shorter(50), longer(50, 100);
    const Box withHand{glm::min(hole.low, tip - (fromAbove ? shorter : longer)),
                       glm::max(hole.high, tip + (fromAbove ? longer : shorter))};
    bubble->place(beside(all ? hole : withHand, half));
    const float further = half.y + 22;
    const vec3 by = bubble->place();
    hint->place(by.x, std::clamp(by.y + (by.y > middle.y ? further : -further), -335.f, 335.f));

    const auto inCorner = [](vec2 high) { return high.x > 450 && high.y > 270; };
    const bool taken = (!whole && inCorner(hole.high)) || (bubble->visible() && inCorner(vec2(by) + half));
    const vec3 there = skip->place();
    skip->place(std::copysign(there.x, taken ? -1.f : 1.f), there.y);
}

void PlayedLesson::remind() {
    bubble->show(now->object().get<Label>());
    bubble->place(0, 230);
}

Object* PlayedLesson::inReach(const Control& control) {
    cover->touchable(false);
    guard->touchable(false);  // it only blocks double taps, and must not make the control count as covered
    auto* found = control.inReach();
    guard->touchable(true);
    cover->touchable(true);
    return found;
}

void PlayedLesson::heard() {
    if (now) now->heard();
}

void PlayedLesson::keepGuard() {
    guards = doubleTap;
    guard->show();
}

void PlayedLesson::update() {
    if (!now) return;
    guard->show((guards -= Clock::realDt()) > 0);
    const auto state = now->look(*this);
    if (state == Now::done) return next();
    if (state == Now::waits) {
        outOfReach = 0;
        return;
    }
    outOfReach = busy() || IFrameBattle::now() ? 0 : outOfReach + Clock::realDt();
    if (outOfReach < patience) return;
    const auto back = nearestInReach();
    if (std::exchange(wayBack, back) != back) {  // the way back has changed: wait once more
        outOfReach = 0;
        return;
    }
    if (!back && (!windows().MemOpenList.empty() || noticeShows())) return;
    back && ++again[*back] <= 1 ? go(*back) : over(false);
}

// A window that opened in this frame has its layout only now. Its step is checked here, so that the screen doesn't
// flicker.
void PlayedLesson::lateUpdate() {
    const auto nothingShows = [this] { return now && !cover->shown() && !guide.shown(); };
    while (nothingShows() && now->look(*this) == Now::done) next();
    // The screen stays dark while a response to the last tap, a dialogue or a new scene is about to appear. Battles
    // remain visible.
    asked = asked && CSceneLoadingManager::GetInst().IsLoadingOpen();
    const bool soon = asked || (frames().ChangingScene() && !now->settles()) || now->comes();
    hush->show(nothingShows() && soon && !IFrameBattle::now());
}

std::optional<int> PlayedLesson::nearestInReach() {
    for (int step = current - 1; step >= 0 && !steps[step]->settles(); --step) {
        cover->touchable(false);
        const bool found = steps[step]->bringsBack();
        cover->touchable(true);
        if (found) return step;
    }
    return {};
}

void PlayedLesson::next() {
    asked = !now->settles();
    go(current + 1);
    if (now && asked) keepGuard();
}

void PlayedLesson::go(int step) {
    leave();
    current = step;
    outOfReach = 0;
    wayBack = {};
    if (current >= std::ssize(steps)) return over(true);
    now = steps[current];
    if (const auto* own = now->object().get<Label>()) write(own->text());
    now->begin(*this);
    if (now && now->passes()) go(current + 1);
}

// Shows a text in the bubble, and makes the bubble as large as the text.
void PlayedLesson::write(const std::string& own) {
    text->text(own);
    text->size(400, 0);
    const vec2 size = glm::ceil(text->printed()) + vec2(8, 0);
    text->size(size.x, size.y);
    bubble->size(size + vec2(36, 28));
}

void PlayedLesson::leave() {
    if (!now) return;
    pointAt(nullptr, false);
    std::exchange(now, nullptr)->end(*this);
}

void PlayedLesson::over(bool done) {
    leave();
    lessons().over(done);
}

void PlayedLesson::destroyed() {
    if (lessons().played.get() == &object()) lessons().over(false);
}
