#include "object.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "log.h"
#include "touch.h"
#include "world_state.h"

WorldState& WorldState::get() {
    static auto* state = new WorldState;  // never freed: static objects may use it while the program ends
    return *state;
}

Object* ObjectHandle::get() const {
    auto& slots = WorldState::get().slots;
    return generation && slot < slots.size() && slots[slot].generation == generation ? slots[slot].object : nullptr;
}

std::string Holder::holderName() const { return top() ? top()->path() : "?"; }
std::string Piece::holderName() const {
    return (object_.from() ? object_.from()->holderName() + "/" : "") + object_.path();
}

std::uint64_t detail::treeVersion() { return WorldState::get().treeVersion; }
void detail::logMissing(const Holder& from, const std::string& path) {
    auto* top = from.top();
    const char* reason = !top               ? "was used before the objects of its window existed"
                         : top->child(path) ? "lacks the component that the code expects there"
                                            : "doesn't exist";
    Log::warning("{}: the child \"{}\" {}", from.holderName(), path, reason);
}
Object& detail::dummyObject() { return WorldState::get().dummyObject(); }

Object::Object(std::string name) : name_(std::move(name)) {
    auto& world = WorldState::get();
    if (world.freeSlots.empty()) {
        handle_.slot = static_cast<std::uint32_t>(world.slots.size());
        world.slots.emplace_back();
    } else {
        handle_.slot = world.freeSlots.back();
        world.freeSlots.pop_back();
    }
    world.slots[handle_.slot].object = this;
    handle_.generation = ++world.slots[handle_.slot].generation;
}

Object::~Object() {
    auto& world = WorldState::get();
    if (destroyed_)
        std::erase(world.destroyed, this);
    else
        ++world.slots[handle_.slot].generation;
    world.slots[handle_.slot].object = nullptr;
    world.freeSlots.push_back(handle_.slot);
}

void Object::name(std::string name) {
    name_ = std::move(name);
    ++WorldState::get().treeVersion;
}

void Object::slot(std::string name, bool on) {
    std::erase(slots_, name);
    if (on) slots_.push_back(std::move(name));
    ++WorldState::get().treeVersion;
}

Object* Object::child(std::string_view path) {
    if (path.empty()) return destroyed_ ? nullptr : this;
    if (path[0] == '=') {
        for (auto& below : children_)
            if (!below->destroyed_) {
                if (std::find(below->slots_.begin(), below->slots_.end(), path) != below->slots_.end())
                    return below.get();
                if (auto* found = below->child(path)) return found;
            }
        return nullptr;
    }
    const auto slash = path.find('/');
    const auto first = path.substr(0, slash);
    for (auto& below : children_)
        if (!below->destroyed_ && below->name_ == first)
            if (auto* found = slash == path.npos ? below.get() : below->child(path.substr(slash + 1))) return found;
    return nullptr;
}

Object& Object::attach(std::unique_ptr<Object> child, std::vector<std::unique_ptr<Object>>& list) {
    auto& added = *child;
    added.parent_ = this;
    list.push_back(std::move(child));
    ++WorldState::get().treeVersion;
    return added;
}

Object& Object::create(std::string name) {
    auto made = std::make_unique<Object>(std::move(name));
    made->layer_ = layer_;
    return addChild(std::move(made));
}

Object& Object::addRowTemplate(std::string name) {
    return attach(std::make_unique<Object>(std::move(name)), rowTemplates_);
}

Object* Object::rowTemplate(std::string_view name) const {
    for (auto& one : rowTemplates_)
        if (name.empty() || one->name_ == name) return one.get();
    return nullptr;
}

std::unique_ptr<Object> Object::clone() const {
    auto made = std::make_unique<Object>(name_);
    made->place_ = place_;
    made->scale_ = scale_;
    made->turn_ = turn_;
    made->size_ = size_;
    made->alpha_ = alpha_;
    made->layer_ = layer_;
    made->shown_ = shown_;
    made->slots_ = slots_;
    if (touch_) {
        auto& touch = made->ensureTouchable();
        touch.enabled = touch_->enabled;
        touch.quiet = touch_->quiet;
    }
    for (auto& component : components_)
        if (auto copy = component->clone()) {
            copy->factory_ = component->factory_;
            made->adopt(std::move(copy));
        }
    for (auto& below : children_)
        if (!below->destroyed_) made->attach(below->clone(), made->children_);
    for (auto& below : rowTemplates_) made->attach(below->clone(), made->rowTemplates_);
    return made;
}

Object& Object::copy(Object& parent) const {
    auto made = clone();
    made->place_ = vec3(0);
    made->scale_ = vec3(1);
    made->turn_ = {1, 0, 0, 0};
    return parent.addChild(std::move(made));
}

Object& Object::addChild(std::unique_ptr<Object> child) {
    auto& added = attach(std::move(child), children_);
    if (awake_ && !destroyed_) added.wake();
    added.refreshVisible();
    return added;
}

void Object::wake() {
    awake_ = true;
    const auto own = components_.size();  // those added by awake() are woken by adopt()
    for (std::size_t i = 0; i < own && !destroyed_; ++i) {
        WorldState::get().components.push_back(components_[i].get());
        components_[i]->awake();
    }
    for (std::size_t i = 0; i < children_.size() && !destroyed_; ++i)
        if (!children_[i]->awake_) children_[i]->wake();
}

void Object::adopt(std::unique_ptr<Component> component) {
    auto& added = *component;
    added.object_ = this;
    components_.push_back(std::move(component));
    ++WorldState::get().treeVersion;
    if (!awake_) return;
    if (destroyed_) {
        added.destroyed_ = true;
        return;
    }
    WorldState::get().components.push_back(&added);
    added.awake();
    if (visible_) added.wasShown();
}

void Object::moveTo(Object& parent, Keep keep) {
    if (!parent_) return;
    if (parent.destroyed_) return destroy();
    const auto world = this->world();
    auto& siblings = parent_->children_;
    const auto here = std::find_if(siblings.begin(), siblings.end(), [&](auto& one) { return one.get() == this; });
    auto self = std::move(*here);
    siblings.erase(here);
    parent.attach(std::move(self), parent.children_);
    if (keep == Keep::world && std::abs(glm::determinant(parent.world() * world)) > 0) {
        const auto local = glm::inverse(parent.world()) * world;
        place_ = vec3(local[3]);
        scale_ = {glm::length(vec3(local[0])), glm::length(vec3(local[1])), glm::length(vec3(local[2]))};
        if (glm::determinant(local) < 0) scale_.x = -scale_.x;
        turn_ =
            glm::quat_cast(glm::mat3(vec3(local[0]) / scale_.x, vec3(local[1]) / scale_.y, vec3(local[2]) / scale_.z));
    }
    invalidateWorld();
    if (parent.awake_ && !awake_) wake();
    refreshVisible();
}

void Object::toFront() {
    if (!parent_) return;
    auto& siblings = parent_->children_;
    const auto here = std::find_if(siblings.begin(), siblings.end(), [&](auto& one) { return one.get() == this; });
    std::rotate(here, here + 1, siblings.end());
}

void Object::keepAcrossScenes() {
    Object* top = this;
    auto& root = World::root();
    while (top->parent_ && top->parent_ != &root) top = top->parent_;
    top->kept_ = true;
}

void Object::destroy(float after) {
    auto& world = WorldState::get();
    if (after > 0) {
        world.delayedDestroys.push_back({handle_, Clock::now() + after});
        return;
    }
    if (destroyed_ || !parent_) return;
    markDestroyed();
    ++world.treeVersion;
    world.destroyed.push_back(this);
}

void Object::markDestroyed() {
    destroyed_ = true;
    visible_ = false;
    ++WorldState::get().slots[handle_.slot].generation;
    for (auto& below : children_)
        if (!below->destroyed_) below->markDestroyed();
}

std::string Object::path() const { return parent_ && parent_->parent_ ? parent_->path() + "/" + name_ : name_; }

void Object::show(bool on) {
    if (shown_ == on) return;
    shown_ = on;
    refreshVisible();
}

void Object::refreshVisible() {
    const bool visible = shown_ && !destroyed_ && awake_ && (!parent_ || parent_->visible_);
    if (visible == visible_) return;
    visible_ = visible;
    if (!visible) WorldState::get().endRoutines(*this);
    // A hook may show or hide the object again, which ends this loop.
    for (std::size_t i = 0; i < components_.size() && visible_ == visible && !destroyed_; ++i)
        visible ? components_[i]->wasShown() : components_[i]->wasHidden();
    for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->refreshVisible();
}

void Object::invalidateWorld() {
    if (worldOutdated_) return;
    worldOutdated_ = true;
    for (auto& below : children_) below->invalidateWorld();
}

void Object::place(vec3 place) {
    if (place_ == place) return;
    place_ = place;
    invalidateWorld();
}
void Object::scale(vec3 scale) {
    if (scale_ == scale) return;
    scale_ = scale;
    invalidateWorld();
}
void Object::turn(glm::quat turn) {
    if (turn_ == turn) return;
    turn_ = turn;
    invalidateWorld();
}
void Object::turn(float degrees) { turn(glm::angleAxis(glm::radians(degrees), vec3(0, 0, 1))); }
void Object::size(vec2 size) { size_ = size; }

const glm::mat4& Object::world() const {
    if (worldOutdated_) {
        const auto local = glm::scale(glm::translate(glm::mat4(1), place_) * glm::mat4_cast(turn_), scale_);
        world_ = parent_ ? parent_->world() * local : local;
        worldOutdated_ = false;
    }
    return world_;
}
vec3 Object::worldPlace() const { return vec3(world()[3]); }
void Object::worldPlace(vec3 place) {
    if (parent_ && glm::determinant(parent_->world()) == 0) return;  // a parent with scale 0 has no inverse
    this->place(parent_ ? vec3(glm::inverse(parent_->world()) * glm::vec4(place, 1)) : place);
}
void Object::layer(std::string_view name, Depth depth) { layer(WorldState::get().layer(name), depth); }
void Object::layer(int number, Depth depth) {
    std::function<void(Object&)> set = [&](Object& object) {
        object.layer_ = number;
        if (depth == Depth::tree)
            for (auto& below : object.children_) set(*below);
    };
    set(*this);
}

void Object::call(std::string_view operation, const Value& value) {
    for (std::size_t i = 0; i < components_.size() && !destroyed_; ++i)
        for (std::size_t k = 0; k < components_[i]->operations_.size(); ++k)
            if (components_[i]->operations_[k].first == operation) components_[i]->operations_[k].second(value);
}

Touchable& Object::ensureTouchable() {
    if (!touch_) touch_ = std::make_unique<Touchable>();
    return *touch_;
}
void Object::onClick(OnClick f) { ensureTouchable().click = std::move(f); }
void Object::onDoubleClick(OnClick f) { ensureTouchable().doubleClick = std::move(f); }
void Object::onPress(std::function<void(bool)> f) { ensureTouchable().press = std::move(f); }
void Object::onHold(std::function<void()> f) { ensureTouchable().hold = std::move(f); }
void Object::onDrag(std::function<void(vec2)> f) { ensureTouchable().drag = std::move(f); }
void Object::touchable(bool on) { ensureTouchable().enabled = on; }
void Object::quiet(bool on) { ensureTouchable().quiet = on; }
const OnClick& Object::click() const {
    static const OnClick none;
    return touch_ ? touch_->click : none;
}

Running Object::start(Routine routine) {
    Running running(routine.state);
    WorldState::get().routines.push_back({handle_, std::move(routine.state)});
    return running;
}

namespace {
auto& makers() {
    static std::map<std::string, std::unique_ptr<Component> (*)(), std::less<>> all;
    return all;
}
}
void registerComponent(std::string name, std::unique_ptr<Component> (*make)()) { makers()[std::move(name)] = make; }
std::unique_ptr<Component> makeComponent(std::string_view name) {
    const auto found = makers().find(name);
    if (found == makers().end()) return nullptr;
    auto made = found->second();
    made->factory_ = found->second;
    return made;
}
std::unique_ptr<Component> Component::newInstance() const {
    auto made = factory_();
    made->factory_ = factory_;
    return made;
}

void Routine::promise_type::unhandled_exception() {
    try {
        throw;
    } catch (const std::exception& e) {
        Log::error("a routine was ended by an exception: {}", e.what());
    } catch (...) {
        Log::error("a routine was ended by an unknown exception");
    }
    if (state) state->done = true;
}
