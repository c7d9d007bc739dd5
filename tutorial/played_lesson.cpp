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
// Seconds. If there is no control to tap for so long, the lesson looks for an earlier step, and after the same time
// again it goes back to that step.
constexpr float returnDelay = 0.5f;
constexpr float doubleTapTime = 0.3f;

// Something is loading or being shown, after which the control may be there again.
bool isBusy() {
    return windows().waiting() || frames().ChangingScene() || CSceneLoadingManager::GetInst().IsLoadingOpen() ||
           CExitManager::GetInst().GetCloseFlag();
}

// The area of an object, in the coordinates of another object's children.
struct Box {
    vec2 low, high;
    vec2 middle() const { return (low + high) / 2.f; }
};
Box boxOf(const Object& object, const Object& within) {
    const auto *from = Camera::of(object), *to = Camera::of(within);
    if (!from || !to) return {};
    const auto lies = glm::inverse(to->view() * within.world()) * from->view() * object.world();
    Box box{vec2(1e9f), vec2(-1e9f)};
    for (vec2 corner : {vec2(-1, -1), {1, -1}, {-1, 1}, {1, 1}}) {
        const vec2 at(lies * glm::vec4(corner * object.size() / 2.f, 0, 1));
        box = {glm::min(box.low, at), glm::max(box.high, at)};
    }
    return box;
}

// Finds room for a text next to the control, preferably towards the middle of the screen. `half` is half the text's
// size.
vec3 placeBeside(const Box& hole, vec2 half) {
    constexpr vec2 screen{630, 350};
    const auto away = half + vec2(20);
    const auto room = screen - half;
    const auto middle = glm::clamp(hole.middle(), -room, room);
    const vec2 below{middle.x, hole.low.y - away.y}, above{middle.x, hole.high.y + away.y};
    const vec2 left{hole.low.x - away.x, middle.y}, right{hole.high.x + away.x, middle.y};
    const bool upperHalf = hole.middle().y > 0, rightHalf = hole.middle().x > 0;
    const vec2 places[] = {upperHalf ? below : above, rightHalf ? left : right, upperHalf ? above : below,
                           rightHalf ? right : left};
    for (auto& place : places)
        if (place == glm::clamp(place, -room, room)) return vec3(place, 0);
    return vec3(glm::clamp(places[0], -room, room), 0);
}

bool fillsScreen(const Box& hole) { return hole.high.x - hole.middle().x > 600; }

// Lays the cover around a hole with round corners. If the hole fills the screen, its corners aren't rounded.
void placeCover(Object& cover, const Box& hole) {
    constexpr float far = 4000;
    const auto stretch = [&](const char* part, vec2 low, vec2 high) {
        auto& one = *cover.child(part);
        one.place((low.x + high.x) / 2, (low.y + high.y) / 2);
        one.size(high - low);
    };
    stretch("Left", {-far, -far}, {hole.low.x, far});
    stretch("Right", {hole.high.x, -far}, {far, far});
    stretch("Above", {hole.low.x, hole.high.y}, {hole.high.x, far});
    stretch("Below", {hole.low.x, -far}, {hole.high.x, hole.low.y});
    stretch("Over", hole.low, hole.high);
    const vec2 middle = hole.middle(), edge = hole.high - middle;
    for (int i = 0; const vec2 side : {vec2(-1, 1), {-1, -1}, {1, -1}, {1, 1}}) {
        auto& corner = *cover.child(fmt::format("Corner{}", i++));
        corner.place(vec3(middle + side * (edge - corner.size() / 2.f), 0));
        corner.show(!fillsScreen(hole));
    }
}

// Lets the hand point at a control, without covering any text. Its finger ends at the control's edge, or on the picture
// of a tall card. If the control fills the screen, the hand is shown beside the middle, where there is most to see.
// Returns the area of both.
Box placeHand(Object& hand, const Box& control) {
    const vec2 middle = control.middle(), edge = control.high - middle;
    const float reach = edge.y < 200 ? edge.y : -60;
    const bool fromAbove = middle.y - reach < -290;  // there is no room for the hand below
    const vec2 tip = middle + (fillsScreen(control) ? vec2(290, -20) : vec2(0, (reach - 8) * (fromAbove ? 1.f : -1.f)));
    hand.place(tip.x, tip.y);
    hand.turn(fromAbove ? 180.f : 0.f);
    const vec2 shorter(50), longer(50, 100);
    return {glm::min(control.low, tip - (fromAbove ? shorter : longer)),
            glm::max(control.high, tip + (fromAbove ? longer : shorter))};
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
    for (auto& part : cover->children()) part->onClick([this] { coverTapped(); });
    skip->onClick([] { lessons().skip(); });
    guide.TouchEventObj().onClick([this] { coverTapped(); });
    if (auto* effect = CLoadAssetBundle::GetInstance().LoadEffect("sfx-ui@clickplease02")) effect->copy(*hand);
    go(0);
}

int PlayedLesson::line() const { return currentStep ? lineOf(currentStep) : 0; }
bool PlayedLesson::playerLeft() const {
    return currentStep && !currentStep->isCheckpoint() && outOfReach >= returnDelay && !windows().MemOpenList.empty();
}

void PlayedLesson::moveGuideAwayFrom(Object* control) {
    guide.placeHigh(control && boxOf(*control, *cover).middle().y < -40);
}

void PlayedLesson::pointAt(Object* control, bool coverControl) {
    cover->show(control != nullptr);
    hint->show(control && coverControl);
    hand->show(control && !coverControl);
    bubble->show(control && currentStep->object().get<Label>());
    skip->show(control && !IFrameBattle::current());
    if (!control) return;
    const auto hole = boxOf(*control, *cover);
    placeCover(*cover, hole);
    controlCover().show(coverControl);
    const auto withHand = placeHand(*hand, hole);

    const vec2 half = bubble->size() / 2.f;
    bubble->place(placeBeside(coverControl ? hole : withHand, half));
    const float further = half.y + 22;
    const vec3 bubblePlace = bubble->place();
    hint->place(bubblePlace.x,
                std::clamp(bubblePlace.y + (bubblePlace.y > hole.middle().y ? further : -further), -335.f, 335.f));

    // "Skip" is in the top right corner, or in the top left one if that is taken.
    const auto inCorner = [](vec2 high) { return high.x > 450 && high.y > 270; };
    const bool cornerTaken =
        (!fillsScreen(hole) && inCorner(hole.high)) || (bubble->visible() && inCorner(vec2(bubblePlace) + half));
    const vec3 skipPlace = skip->place();
    skip->place(std::copysign(skipPlace.x, cornerTaken ? -1.f : 1.f), skipPlace.y);
}

void PlayedLesson::showText() {
    bubble->show(currentStep->object().get<Label>());
    bubble->place(330, 230);  // beside the text of a held skill
}

Object* PlayedLesson::findTappable(const Control& control) {
    cover->touchable(false);
    guard->touchable(false);  // it only blocks double taps, and must not make the control count as covered
    auto* found = control.findTappable();
    guard->touchable(true);
    cover->touchable(true);
    return found;
}

void PlayedLesson::coverTapped() {
    if (currentStep) currentStep->coverTapped();
}

void PlayedLesson::blockDoubleTap() {
    guardTime = doubleTapTime;
    guard->show();
}

void PlayedLesson::update() {
    if (!currentStep) return;
    guard->show((guardTime -= Clock::realDt()) > 0);
    const auto state = currentStep->check(*this);
    if (state == State::done) return next();
    if (state == State::waiting) {
        outOfReach = 0;
        return;
    }
    outOfReach = isBusy() || IFrameBattle::current() ? 0 : outOfReach + Clock::realDt();
    if (outOfReach < returnDelay) return;
    const auto back = findStepToReturnTo();
    if (std::exchange(returnStep, back) != back) {  // another step was chosen: wait once more
        outOfReach = 0;
        return;
    }
    if (!back && (!windows().MemOpenList.empty() || isScreenCovered())) return;
    back && ++returnCounts[*back] <= 1 ? go(*back) : finish(false);
}

// A window that opened in this frame has its layout only now. Its step is checked here, so that the screen doesn't
// flicker.
void PlayedLesson::lateUpdate() {
    const auto isBlank = [this] { return currentStep && !cover->shown() && !guide.shown(); };
    while (isBlank() && currentStep->check(*this) == State::done) next();
    // The screen stays dark while a response to the last tap, a dialogue or a new scene is about to appear. Battles
    // remain visible.
    awaitsResponse = awaitsResponse && CSceneLoadingManager::GetInst().IsLoadingOpen();
    const bool soon =
        awaitsResponse || (frames().ChangingScene() && !currentStep->isCheckpoint()) || currentStep->isAboutToShow();
    hush->show(isBlank() && soon && !IFrameBattle::current());
}

std::optional<int> PlayedLesson::findStepToReturnTo() {
    for (int step = currentIndex - 1; step >= 0 && !steps[step]->isCheckpoint(); --step) {
        cover->touchable(false);
        const bool found = steps[step]->canReturnHere();
        cover->touchable(true);
        if (found) return step;
    }
    return {};
}

void PlayedLesson::next() {
    awaitsResponse = !currentStep->isCheckpoint();
    go(currentIndex + 1);
    if (currentStep && awaitsResponse) blockDoubleTap();
}

void PlayedLesson::go(int step) {
    leave();
    currentIndex = step;
    outOfReach = 0;
    returnStep = {};
    if (currentIndex >= std::ssize(steps)) return finish(true);
    currentStep = steps[currentIndex];
    if (const auto* own = currentStep->object().get<Label>()) setBubbleText(own->text());
    currentStep->begin(*this);
    if (currentStep && currentStep->isInstant()) go(currentIndex + 1);
}

// Shows a text in the bubble, and makes the bubble as large as the text.
void PlayedLesson::setBubbleText(const std::string& own) {
    text->text(own);
    text->size(400, 0);
    const vec2 size = glm::ceil(text->textSize()) + vec2(8, 0);
    text->size(size.x, size.y);
    bubble->size(size + vec2(36, 28));
}

void PlayedLesson::leave() {
    if (!currentStep) return;
    pointAt(nullptr, false);
    std::exchange(currentStep, nullptr)->end(*this);
}

void PlayedLesson::finish(bool done) {
    leave();
    lessons().finish(done);
}

void PlayedLesson::destroyed() {
    if (lessons().played.get() == &object()) lessons().finish(false);
}
