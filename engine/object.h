#pragma once
#include <functional>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "routine.h"
#include "value.h"

using glm::vec2;
using glm::vec3;

class Object;
class Component;
struct Touchable;
template <class T>
class Ref;

// The result of a click handler. Done is followed by the click sound. Ignored means that there was nothing to do, or
// that the handler has played a sound itself.
enum class Click { Done, Ignored };

// A click handler: a lambda that may take the clicked object, and returns nothing or a Click.
class OnClick {
public:
    OnClick() = default;
    template <class F>
    requires(!std::same_as<std::remove_cvref_t<F>, OnClick> && !std::same_as<std::remove_cvref_t<F>, std::nullptr_t>)
        OnClick(F f) {
        run_ = [f = std::move(f)](Object& from) mutable {
            auto call = [&] {
                if constexpr (std::invocable<F&, Object&>)
                    return f(from);
                else
                    return f();
            };
            if constexpr (std::same_as<decltype(call()), Click>)
                return call();
            else
                return call(), Click::Done;
        };
    }
    explicit operator bool() const { return bool(run_); }
    Click operator()(Object& from) const { return run_(from); }

private:
    std::function<Click(Object&)> run_;
};

// A weak handle to an object. get() returns null once the object is destroyed, even if its memory has been reused.
struct ObjectHandle {
    std::uint32_t slot = 0, generation = 0;
    Object* get() const;
    bool operator==(const ObjectHandle&) const = default;
};

// Base of everything that looks for widgets below an object: components, windows and pieces of windows.
class Holder {
public:
    virtual ~Holder() = default;
    Ref<Object> at(std::string_view path) const;
    virtual Object* top() const = 0;         // the object where paths start; null as long as there is none
    virtual std::string holderName() const;  // for the log
};

// Whether a change affects the object alone, or also everything below it.
enum class Depth { one, tree };
// Which coordinates of an object stay the same when it gets a new parent.
enum class Keep { local, world };

// A node of the scene tree: a name, a place, a size, children, and components that give it a look and a behaviour.
// After destroy() it counts as gone, though its memory is only freed at the end of the frame.
class Object {
public:
    explicit Object(std::string name);
    ~Object();
    Object(const Object&) = delete;

    // Tree
    const std::string& name() const { return name_; }
    void name(std::string name);
    Object* parent() const { return parent_; }
    const auto& children() const { return children_; }  // with destroyed ones, until the frame ends
    Object* child(std::string_view path);               // "Body/Title"; "": the object itself; "=label1": a slot
    void slot(std::string name, bool on = true);        // a second name, "=label1": child() finds it at any depth
    Object& create(std::string name);                   // becomes the last child
    Object& copy(Object& parent) const;                 // adds a deep copy to the parent, in its centre and unscaled
    Object* rowTemplate(std::string_view name = "") const;  // a template for list rows, outside of the shown tree
    Object& addRowTemplate(std::string name);
    void moveTo(Object& parent, Keep keep = Keep::local);
    void toFront();           // becomes the last of its siblings, which is drawn on top
    void keepAcrossScenes();  // the whole tree that it belongs to survives scene loads
    void destroy(float after = 0);
    bool isDestroyed() const { return destroyed_; }
    std::string path() const;
    ObjectHandle handle() const { return handle_; }

    // Show and hide
    void show(bool on = true);
    bool shown() const { return shown_; }      // true even if a parent is hidden
    bool visible() const { return visible_; }  // shown, as are all its parents

    // Place, relative to the parent's centre, y up
    vec3 place() const { return place_; }
    void place(vec3 place);
    void place(float x, float y) { this->place({x, y, place_.z}); }
    vec3 scale() const { return scale_; }
    void scale(vec3 scale);
    void scale(float all) { scale(vec3(all)); }
    glm::quat turn() const { return turn_; }
    void turn(glm::quat turn);
    void turn(float degrees);  // in the plane of the screen, anticlockwise
    vec3 worldPlace() const;
    void worldPlace(vec3 place);
    const glm::mat4& world() const;  // transforms local to world coordinates
    vec2 size() const { return size_; }
    void size(vec2 size);
    void size(float w, float h) { size(vec2(w, h)); }

    // Look
    float alpha() const { return alpha_; }  // also applies to everything below it
    void alpha(float alpha) { alpha_ = alpha; }
    int layer() const { return layer_; }
    void layer(std::string_view name, Depth depth = Depth::tree);  // each camera chooses which layers it shows
    void layer(int number, Depth depth = Depth::tree);             // a number from another object's layer()

    // Components
    template <class T>
    T* get() const {  // on this object
        for (auto& c : components_)
            if (auto* found = dynamic_cast<T*>(c.get())) return found;
        return nullptr;
    }
    template <class T>
    T* find() const {  // on this object, or the first one below it
        if (auto* found = get<T>()) return found;
        for (auto& below : children_)
            if (auto* found = below->isDestroyed() ? nullptr : below->find<T>()) return found;
        return nullptr;
    }
    template <class T, class... Args>
    T& add(Args&&... args) {
        auto made = std::make_unique<T>(std::forward<Args>(args)...);
        auto& component = *made;
        adopt(std::move(made));
        return component;
    }
    void adopt(std::unique_ptr<Component> component);
    const std::vector<std::unique_ptr<Component>>& components() const { return components_; }
    void call(std::string_view operation, const Value& value = {});  // on each component that registered it

    // Touch. A new handler replaces the old one; an empty one removes it. Before a click handler, the operation
    // "OnClick" of the object's components is called.
    void onClick(OnClick f);
    void onDoubleClick(OnClick f);
    void onPress(std::function<void(bool)> f);  // true: down; false: up
    void onHold(std::function<void()> f);       // held for a second
    void onDrag(std::function<void(vec2)> f);   // distance since the last call, in the parent's units
    const OnClick& click() const;
    void touchable(bool on);     // false: touches pass through it and everything below
    void quiet(bool on = true);  // no click sound
    Touchable* touch() const { return touch_.get(); }

    // Routines end when the object is hidden or destroyed; one started on a hidden object begins when it is shown.
    Running start(Routine routine);

private:
    friend class WorldState;
    Object& attach(std::unique_ptr<Object> child, std::vector<std::unique_ptr<Object>>& list);
    Object& addChild(std::unique_ptr<Object> child);
    std::unique_ptr<Object> clone() const;
    void wake();
    void markDestroyed();
    void invalidateWorld();
    void refreshVisible();
    Touchable& ensureTouchable();

    std::string name_;
    std::vector<std::string> slots_;
    Object* parent_ = nullptr;
    std::vector<std::unique_ptr<Object>> children_, rowTemplates_;
    std::vector<std::unique_ptr<Component>> components_;
    std::unique_ptr<Touchable> touch_;
    ObjectHandle handle_;
    vec3 place_{0}, scale_{1};
    glm::quat turn_{1, 0, 0, 0};
    vec2 size_{0};
    float alpha_ = 1;
    int layer_ = 0;
    bool shown_ = true, visible_ = false, destroyed_ = false, kept_ = false, awake_ = false;
    mutable bool worldOutdated_ = true;
    mutable glm::mat4 world_{1};
};

// Gives an object a look or a behaviour. World::step calls start() and the updates while the object is visible.
class Component : public Holder {
public:
    Object& object() const { return *object_; }
    Object* top() const override { return object_; }

    // Shortcuts to the object
    void show(bool on = true) { object_->show(on); }
    bool shown() const { return object_->shown(); }
    void onClick(OnClick f) { object_->onClick(std::move(f)); }
    void touchable(bool on) { object_->touchable(on); }
    void alpha(float alpha) { object_->alpha(alpha); }
    void size(float w, float h) { object_->size(w, h); }
    vec2 size() const { return object_->size(); }
    Running start(Routine routine) { return object_->start(std::move(routine)); }

    // Takes the arguments from a layout: "tab" and "tab_chosen" of "+UIImagesIcon=tab,tab_chosen". Returns false if
    // they are invalid.
    virtual bool configure(const std::vector<std::string>& /*facts*/) { return false; }

    // Registers an operation that clips and the platform can call by its name.
    template <class C, class... Args>
    void answers(std::string name, void (C::*operation)(Args...)) {
        static_assert(sizeof...(Args) <= 1, "an operation called by name takes one value at most");
        operations_.emplace_back(std::move(name), [this, operation]([[maybe_unused]] const Value& value) {
            auto* self = static_cast<C*>(this);
            if constexpr (sizeof...(Args) == 0)
                (self->*operation)();
            else if constexpr ((std::same_as<std::remove_cvref_t<Args>, Value> && ...))
                (self->*operation)(value);
            else
                (self->*operation)(value.get<std::remove_cvref_t<Args>>()...);
        });
    }

protected:
    Component() = default;
    Component(const Component&) {}  // a copy has no object yet
    Component& operator=(const Component&) = delete;

    virtual void awake() {}  // called within copy() or add()
    virtual void start() {}  // before the first frame in which it is shown
    // The next three are called in every frame. If a component doesn't override them, they are called only once.
    virtual void update() { skipUpdate_ = true; }
    virtual void animate() { skipAnimate_ = true; }  // between update and lateUpdate, after routines and tweens
    virtual void lateUpdate() { skipLateUpdate_ = true; }
    virtual void wasShown() {}
    virtual void wasHidden() {}
    virtual void paused(bool) {}  // true: the player leaves the game; false: comes back
    virtual void destroyed() {}
    // Returns the component for a copy of the object, or null if the copy needs none. By default, components from a
    // layout are created anew, without their arguments, and those that code has added are left out.
    virtual std::unique_ptr<Component> clone() const { return factory_ ? newInstance() : nullptr; }

private:
    friend class Object;
    friend class WorldState;
    template <class T>
    friend struct ComponentClass;
    friend std::unique_ptr<Component> makeComponent(std::string_view name);
    std::unique_ptr<Component> newInstance() const;

    Object* object_ = nullptr;
    std::unique_ptr<Component> (*factory_)() = nullptr;
    std::vector<std::pair<std::string, std::function<void(const Value&)>>> operations_;
    bool started_ = false, skipUpdate_ = false, skipAnimate_ = false, skipLateUpdate_ = false, destroyed_ = false;
};

// Components by name: "+StartMain" on a layout line adds one to that object.
std::unique_ptr<Component> makeComponent(std::string_view name);  // null if the name is unknown
void registerComponent(std::string name, std::unique_ptr<Component> (*make)());
template <class T>
struct ComponentClass {
    explicit ComponentClass(std::string name) {
        registerComponent(std::move(name), []() -> std::unique_ptr<Component> { return std::make_unique<T>(); });
    }
};

namespace detail {
// For tests: collects the path of each new Ref
inline std::vector<std::pair<const Holder*, std::string>>* recordedPaths = nullptr;
}

// A reference to an object or component, which is looked up by its path on first use, and again after the tree was
// rebuilt. If it is missing, that is logged once, and using it has no effect; `if (flare)` tests an optional one. A Ref
// can also hold an object that exists already, and becomes null when that is destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(const Holder* from, std::string path) : from_(from), path_(std::move(path)) {
        if (detail::recordedPaths) detail::recordedPaths->emplace_back(from_, path_);
    }
    Ref(T* held) { hold(held); }
    template <class Other>
    requires(!std::same_as<T, Other>) Ref(const Ref<Other>& other) : from_(other.from_), path_(other.path_) {
        if (!from_)
            if (auto* held = other.get()) hold(cast(held));
    }

    T* get() const;  // null if missing
    T* operator->() const;
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return get() != nullptr; }
    const std::string& path() const { return path_; }
    const Holder* from() const { return from_; }

private:
    template <class Other>
    friend class Ref;
    static T* cast(Object* object) {
        if constexpr (std::same_as<T, Object>)
            return object;
        else
            return object ? object->template get<T>() : nullptr;
    }
    template <class C>
    static T* cast(C* component) {
        return cast(&component->object());
    }
    void hold(T* held) const {
        found_ = held;
        if constexpr (std::same_as<T, Object>)
            handle_ = held ? held->handle() : ObjectHandle{};
        else
            handle_ = held ? held->object().handle() : ObjectHandle{};
    }

    const Holder* from_ = nullptr;
    std::string path_;
    mutable T* found_ = nullptr;
    mutable ObjectHandle handle_;
    mutable std::uint64_t missedAt_ = 0;  // treeVersion() at the last failed search
    mutable bool missingLogged_ = false;
};

namespace detail {
std::uint64_t treeVersion();  // grows with every change after which a missing child might exist
void logMissing(const Holder& from, const std::string& path);
Object& dummyObject();  // takes the place of missing widgets
}

template <class T>
T* Ref<T>::get() const {
    if (found_ && handle_.get()) return found_;
    found_ = nullptr;
    if (!from_ || missedAt_ == detail::treeVersion()) return nullptr;
    Object* top = from_->top();
    hold(cast(top ? top->child(path_) : nullptr));
    if (!found_) missedAt_ = detail::treeVersion();
    return found_;
}

template <class T>
T* Ref<T>::operator->() const {
    if (T* found = get()) return found;
    if (from_ && !missingLogged_) {
        missingLogged_ = true;
        detail::logMissing(*from_, path_);
    }
    auto& dummy = detail::dummyObject();
    if constexpr (std::same_as<T, Object>)
        return &dummy;
    else {
        static T* standIn = nullptr;
        static ObjectHandle owner;
        if (owner != dummy.handle()) {
            standIn = &dummy.add<T>();
            owner = dummy.handle();
        }
        return standIn;
    }
}

inline Ref<Object> Holder::at(std::string_view path) const { return {this, std::string(path)}; }

// A part of a window with widgets of its own: `struct Help : Piece { Ref<Label> MemName = at("Name_Text"); };`
class Piece : public Holder {
public:
    Piece() = default;
    Piece(const Piece&) = delete;
    Object* top() const override { return object_.get(); }
    std::string holderName() const override;
    void put(Ref<Object> object) { object_ = std::move(object); }

    Object& object() const { return *object_; }
    explicit operator bool() const { return bool(object_); }
    void show(bool on = true) { object_->show(on); }
    bool shown() const { return object_->shown(); }
    void onClick(OnClick f) { object_->onClick(std::move(f)); }
    void touchable(bool on) { object_->touchable(on); }

private:
    Ref<Object> object_;
};

// Parts of the same structure, with a number in their paths: `Pieces<Help, 3> MemHelp = at("Grid/{}_Help");` A second
// argument sets the first number.
template <class T, int N>
class Pieces {
public:
    Pieces(const Ref<Object>& path, int first = 0) {
        const auto mark = path.path().find("{}");
        for (int i = 0; i < N; ++i) {
            auto one = path.path();
            if (mark != one.npos) one.replace(mark, 2, std::to_string(first + i));
            if constexpr (std::derived_from<T, Piece>)
                all_[i].put({path.from(), one});
            else
                all_[i] = Ref<Object>(path.from(), one);
        }
    }
    T& operator[](int i) { return all_[i]; }
    const T& operator[](int i) const { return all_[i]; }
    static constexpr int size() { return N; }
    T* begin() { return all_; }
    T* end() { return all_ + N; }

private:
    T all_[N];
};
