#include "world.h"

#include <algorithm>
#include <cmath>

#include "assets.h"
#include "log.h"
#include "touch.h"
#include "world_state.h"

namespace {
WorldState& state() { return WorldState::get(); }
}

int WorldState::layer(std::string_view name) {
    const auto found = layers.find(name);
    if (found != layers.end()) return found->second;
    const int next = std::min(static_cast<int>(layers.size()), 31);
    layers.emplace(name, next);
    return next;
}

// Returns a dummy outside of the scene, which takes the place of widgets that a layout lacks.
Object& WorldState::dummyObject() {
    if (!dummy) dummy = std::make_unique<Object>("nowhere");
    return *dummy;
}

void WorldState::endRoutines(const Object& owner) {
    for (auto& one : routines)
        if (one.owner == owner.handle()) one.state->stopped = true;
}

void WorldState::run(World::Phase phase) {
    auto& list = phases[static_cast<int>(phase)];
    for (std::size_t i = 0; i < list.size(); ++i) list[i]();
}

void WorldState::start(Component& component) {
    if (component.started_ || !component.object_->visible()) return;
    component.started_ = true;
    component.start();
}

// Hooks may add components during these loops, but nothing removes any.
void WorldState::startComponents() {
    for (std::size_t i = 0; i < components.size(); ++i) start(*components[i]);
}

void WorldState::updateComponents() {
    for (std::size_t i = 0; i < components.size(); ++i) {
        auto& component = *components[i];
        start(component);
        if (!component.skipUpdate_ && component.object_->visible()) component.update();
    }
}

void WorldState::animateComponents() {
    for (std::size_t i = 0; i < components.size(); ++i)
        if (auto& one = *components[i]; !one.skipAnimate_ && one.started_ && one.object_->visible()) one.animate();
}

void WorldState::lateUpdateComponents() {
    for (std::size_t i = 0; i < components.size(); ++i)
        if (auto& one = *components[i]; !one.skipLateUpdate_ && one.started_ && one.object_->visible())
            one.lateUpdate();
}

void WorldState::runRoutines() {
    for (std::size_t i = 0; i < routines.size(); ++i) {
        const auto state = routines[i].state;
        auto* owner = routines[i].owner.get();
        if (!owner) state->stopped = true;
        if (state->stopped || state->done || !owner->visible()) continue;
        if (state->condition && !state->condition()) continue;
        if (state->stopped) continue;  // the condition may have stopped it
        state->condition = nullptr;
        state->handle.resume();
    }
    // These are freed last, since the destructor of something that a routine holds may start or stop others.
    std::vector<Started> ended;
    for (auto& one : routines)
        if (one.state->stopped || one.state->done) ended.push_back(std::move(one));
    std::erase_if(routines, [](auto& one) { return !one.state; });
}

// Removes the destroyed objects from the tree, notifies their components, and frees them.
void WorldState::freeDestroyed() {
    std::vector<std::unique_ptr<Object>> removed;
    for (auto* object : std::exchange(destroyed, {})) {
        if (object->parent_->destroyed_) continue;  // is freed with its parent
        for (auto* list : {&object->parent_->children_, &object->parent_->rowTemplates_}) {
            const auto here = std::find_if(list->begin(), list->end(), [&](auto& one) { return one.get() == object; });
            if (here == list->end()) continue;
            removed.push_back(std::move(*here));
            list->erase(here);
        }
    }
    std::function<void(Object&)> notify = [&](Object& object) {
        for (std::size_t i = 0; i < object.children_.size(); ++i) notify(*object.children_[i]);
        for (std::size_t i = 0; i < object.components_.size(); ++i) {
            auto& component = *object.components_[i];
            if (!std::exchange(component.destroyed_, true) && object.awake_) component.destroyed();
        }
    };
    for (auto& one : removed) notify(*one);
    std::erase_if(components, [](auto* one) { return one->destroyed_; });
}

void WorldState::wakeRoot() { root->awake_ = root->visible_ = true; }

void WorldState::pause(bool on) {
    for (std::size_t i = 0; i < components.size(); ++i)
        if (!components[i]->object().isDestroyed()) components[i]->paused(on);
}

void WorldState::loadScenes() {
    const auto wanted = std::exchange(requestedScenes, {});
    for (auto [scene, add] : wanted) {
        if (!add) {
            light = {};
            for (auto& top : root->children_)
                if (!top->kept_) top->destroy();
        }
        if (scene < 0 || scene >= std::ssize(scenes)) {
            Log::error("there is no scene {}: World::scenes() has got a list of {} scenes", scene, scenes.size());
            continue;
        }
        // Each load creates the scene's top objects again, except for those that were kept from an earlier load.
        std::vector<Object*> added;
        if (auto* layout = Assets::builtin<Object>("scenes/" + scenes[scene]))
            for (auto& top : layout->children())
                if (auto* same = root->child(top->name()); !same || !same->kept_)
                    added.push_back(&root->attach(top->clone(), root->children_));
        for (auto* top : added) {  // only now, so that they find each other
            top->wake();
            top->refreshVisible();
        }
    }
}

namespace World {
void step(float realDt, float missed) {
    auto& world = state();
    root();
    Clock::tick(std::exchange(world.resumed, false) ? std::min(realDt, 1 / 30.f) : realDt, missed);
    std::vector<std::function<void()>> posted;
    {
        std::lock_guard lock(world.postedMutex);
        posted.swap(world.posted);
    }
    for (auto& f : posted) f();
    if (!world.requestedScenes.empty()) world.loadScenes();
    world.run(Phase::early);
    Touch::step();
    world.startComponents();
    world.updateComponents();
    world.runRoutines();
    world.run(Phase::motion);
    world.startComponents();  // new objects need their start() and first pose before they are drawn
    world.animateComponents();
    world.startComponents();
    world.lateUpdateComponents();
    Keys::step();
    for (std::size_t i = 0; i < world.delayedDestroys.size(); ++i)
        if (world.delayedDestroys[i].at <= Clock::now())
            if (auto* object = world.delayedDestroys[i].object.get()) object->destroy();
    std::erase_if(world.delayedDestroys, [](auto& one) { return !one.object.get(); });
    if (!world.destroyed.empty()) world.freeDestroyed();
    world.run(Phase::late);
}

void advance(float seconds, float waited) {
    constexpr float maxFrame = 0.1f, maxCatchUp = 0.3f, minSleep = 10;
    if (seconds > minSleep && !state().resumed) {
        pause(true);
        pause(false);
    }
    const float missed = state().resumed ? 0 : std::max(seconds - waited - maxCatchUp, 0.f);
    seconds -= missed;
    const int steps = state().resumed ? 1 : std::max(static_cast<int>(std::ceil(seconds / maxFrame)), 1);
    for (int i = 0; i < steps; ++i) step(seconds / static_cast<float>(steps), i ? 0 : missed);
}

Object& root() {
    auto& world = state();
    if (!world.root) {
        world.root = std::make_unique<Object>("");
        world.wakeRoot();
    }
    return *world.root;
}

Object* find(std::string_view path) {
    if (auto* found = root().child(path)) return found;
    std::function<Object*(Object&)> search = [&](Object& in) -> Object* {
        for (auto& child : in.children()) {
            if (child->isDestroyed()) continue;
            if (auto* found = child->child(path)) return found;
            if (auto* found = search(*child)) return found;
        }
        return nullptr;
    };
    return search(root());
}

Object* findVisible(std::string_view path) {
    std::function<Object*(Object&)> search = [&](Object& in) -> Object* {
        const auto& children = in.children();
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (!(*child)->isDestroyed() && (*child)->visible())
                if (auto* found = search(**child)) return found;
        auto* found = in.child(path);
        return found && found->visible() ? found : nullptr;
    };
    return search(root());
}

Object& create(std::string name) { return root().create(std::move(name)); }
void scenes(std::vector<std::string> names) { state().scenes = std::move(names); }
void load(int scene, bool add) { state().requestedScenes.push_back({scene, add}); }
bool loading() { return !state().requestedScenes.empty(); }

void light(Colour colour) { state().light = colour; }
Colour light() { return state().light; }

void pause(bool on) {
    Touch::cancel();
    state().resumed = !on;
    state().pause(on);
}

void quit() { state().quit = true; }
bool quitting() { return state().quit; }

void post(std::function<void()> f) {
    std::lock_guard lock(state().postedMutex);
    state().posted.push_back(std::move(f));
}
void everyFrame(Phase phase, std::function<void()> f) {
    state().phases[static_cast<int>(phase)].push_back(std::move(f));
}

void reset() {
    auto& world = state();
    world.routines.clear();
    world.components.clear();
    world.delayedDestroys.clear();
    world.requestedScenes.clear();
    {
        std::lock_guard lock(world.postedMutex);
        world.posted.clear();
    }
    world.destroyed.clear();
    world.quit = world.resumed = false;
    world.light = {};
    world.root.reset();
    world.dummy.reset();
    Clock::reset();
    Touch::reset();
}
}
