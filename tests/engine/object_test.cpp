#include "engine/object.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>
#include <zip.h>

#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/world.h"
#include "tests/problems.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {
// Creates built content with a single layout.
void content(const std::string& name, const std::string& layout) {
    const std::filesystem::path folder = testing::TempDir() + "object_test_" + std::to_string(getpid());
    std::filesystem::create_directories(folder);
    auto* zip = zip_open((folder / "builtin.assetbundle").c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_file_add(zip, (name + ".layout").c_str(), zip_source_buffer(zip, layout.data(), layout.size(), 0), 0);
    ASSERT_EQ(zip_close(zip), 0);
    Assets::setFolders(folder, folder);
    Assets::builtin();  // reads the whole file, so that it can be deleted
    std::filesystem::remove_all(folder);
}

std::vector<std::string> calledHooks;  // the hooks that have run, in order

// Records each hook that runs; `onHook` may do more within a hook.
struct HookRecorder : Component {
    std::string name;
    std::function<void(const std::string&)> onHook;
    explicit HookRecorder(std::string name, std::function<void(const std::string&)> onHook = {})
        : name(std::move(name)), onHook(std::move(onHook)) {}
    void record(const std::string& what) {
        calledHooks.push_back(name + " " + what);
        if (onHook) onHook(what);
    }
    void awake() override { record("awake"); }
    void start() override { record("start"); }
    void update() override { record("update"); }
    void lateUpdate() override { record("late"); }
    void wasShown() override { record("shown"); }
    void wasHidden() override { record("hidden"); }
    void destroyed() override { record("destroyed"); }
    std::unique_ptr<Component> clone() const override { return std::make_unique<HookRecorder>(name + "'", onHook); }
};

struct Fighter : Component {
    int hits = 0, last = 0;
    void awake() override {
        answers("Hit", &Fighter::hit);
        answers("Fall", &Fighter::fall);
    }
    void hit(int strength) {
        ++hits;
        last = strength;
    }
    void fall() { object().destroy(); }
};

struct Window : Holder {
    Ref<Object> tree;
    Object* top() const override { return tree.get(); }
    std::string holderName() const override { return "Window"; }
};

class ObjectTest : public testing::Test {
protected:
    void SetUp() override {
        World::reset();
        calledHooks.clear();
    }
    void TearDown() override { World::reset(); }
    std::vector<std::string> frame(float dt = 0.1f) {
        calledHooks.clear();
        World::step(dt);
        return std::exchange(calledHooks, {});
    }
    std::vector<std::string> logged;
    const Log::Listener listener = collectProblems(logged);
};
}

TEST_F(ObjectTest, HooksRunInOrderOfCreationOnceShown) {
    auto& a = World::create("a");
    a.add<HookRecorder>("a");
    a.create("b").add<HookRecorder>("b");
    auto& hidden = World::create("c");
    hidden.show(false);
    hidden.add<HookRecorder>("c");
    EXPECT_THAT(std::exchange(calledHooks, {}), ElementsAre("a awake", "a shown", "b awake", "b shown", "c awake"));
    EXPECT_THAT(frame(), ElementsAre("a start", "b start", "a update", "b update", "a late", "b late"));

    hidden.show();
    a.show(false);
    EXPECT_THAT(std::exchange(calledHooks, {}), ElementsAre("c shown", "a hidden", "b hidden"));
    EXPECT_THAT(frame(), ElementsAre("c start", "c update", "c late"));
}

TEST_F(ObjectTest, NewObjectsAreStartedBeforeTheyAreDrawn) {
    auto& late = World::create("late");
    late.show(false);
    late.add<HookRecorder>("late");
    World::create("opener").add<HookRecorder>("opener", [&](const std::string& what) {
        if (what != "update") return;
        late.show();
        World::create("new").add<HookRecorder>("new");
    });
    EXPECT_THAT(frame(), ElementsAre("opener start", "opener update", "late shown", "new awake", "new shown",
                                     "new start", "new update", "late start", "late late", "opener late", "new late"));
}

TEST_F(ObjectTest, DestroyedObjectsKeepTheirMemoryForTheFrame) {
    auto& parent = World::create("parent");
    auto& child = parent.create("child");
    const Ref<Object> held = &child;
    int after = 0;
    child.add<HookRecorder>("child", [&](const std::string& what) {
        if (what != "update") return;
        parent.destroy();
        after = static_cast<int>(child.name().size());  // its memory is still valid
        child.show(false);
        child.create("late").add<HookRecorder>("late");
        child.add<HookRecorder>("more");
    });
    child.create("below").add<HookRecorder>("below");
    EXPECT_THAT(frame(),
                ElementsAre("child start", "below start", "child update", "below destroyed", "child destroyed"));
    EXPECT_EQ(after, 5);
    EXPECT_FALSE(held);
    EXPECT_EQ(World::find("parent"), nullptr);
    EXPECT_THAT(frame(), IsEmpty());
}

TEST_F(ObjectTest, RowsCanBeDestroyedAndRebuiltInOneCall) {
    Window window;
    window.tree = &World::create("Window");
    const Ref<Object> row = window.at("Grid/Row");
    auto& grid = window.tree->create("Grid");
    auto& old = grid.create("Row");
    EXPECT_EQ(row.get(), &old);
    old.destroy();
    EXPECT_FALSE(row);
    auto& next = grid.create("Row");
    EXPECT_EQ(row.get(), &next);
    frame();
    EXPECT_EQ(row.get(), &next);
    EXPECT_EQ(grid.children().size(), 1u);
}

TEST_F(ObjectTest, HooksCanDestroyOthersAndHideThemselves) {
    auto& other = World::create("other");
    other.add<HookRecorder>("other");
    auto& first = World::create("first");
    first.add<HookRecorder>("first", [&](const std::string& what) {
        if (what == "destroyed") other.destroy();
    });
    first.destroy();
    EXPECT_THAT(frame(), testing::Contains("first destroyed"));
    EXPECT_THAT(frame(), ElementsAre("other destroyed"));

    auto& shy = World::create("shy");
    shy.show(false);
    shy.add<HookRecorder>("shy", [&](const std::string& what) {
        if (what == "shown") shy.show(false);
    });
    shy.add<HookRecorder>("second");
    shy.show();
    EXPECT_FALSE(shy.visible());
    EXPECT_THAT(frame(), IsEmpty());
}

TEST_F(ObjectTest, MissingChildrenAreLoggedOnceAndHarmless) {
    Window window;
    const Ref<Object> early = window.at("Body/Title");
    EXPECT_FALSE(early);
    EXPECT_THAT(logged, IsEmpty());  // only asking whether it exists logs nothing
    window.tree = &World::create("Window");
    const Ref<Fighter> fighter = window.at("Body/Fighter");
    for (int i = 0; i < 3; ++i) {
        early->show(false);
        early->toFront();
        early->moveTo(*window.tree);
        early->destroy();
        fighter->hit(1);
    }
    EXPECT_THAT(logged, ElementsAre("Window: the child \"Body/Title\" doesn't exist",
                                    "Window: the child \"Body/Fighter\" doesn't exist"));
    EXPECT_THAT(window.tree->children(), IsEmpty());

    window.tree->create("Body").create("Title");
    EXPECT_TRUE(early);  // found as soon as it exists
    frame();
}

TEST_F(ObjectTest, CopiesStartInTheCentreWithoutHandlers) {
    Object pattern("Row");
    pattern.place(30, 40);
    pattern.scale(2);
    pattern.create("Name").place(5, 6);
    pattern.create("Hidden").show(false);
    pattern.add<HookRecorder>("row");
    pattern.onClick([] {});
    EXPECT_THAT(calledHooks, IsEmpty());  // no hook of a template runs

    auto& list = World::create("List");
    auto& row = pattern.copy(list);
    EXPECT_THAT(std::exchange(calledHooks, {}), ElementsAre("row' awake", "row' shown"));
    EXPECT_EQ(row.place(), vec3(0));
    EXPECT_EQ(row.scale(), vec3(1));
    EXPECT_EQ(row.child("Name")->place(), vec3(5, 6, 0));
    EXPECT_FALSE(row.child("Hidden")->shown());
    EXPECT_FALSE(row.click());

    list.addRowTemplate("Bar").create("Label");
    EXPECT_EQ(list.child("Bar"), nullptr);  // a template isn't part of the shown tree
    auto& copy = list.copy(World::root());
    ASSERT_TRUE(copy.rowTemplate("Bar"));
    EXPECT_TRUE(copy.rowTemplate()->copy(copy).child("Label"));
}

TEST_F(ObjectTest, MoveToKeepsTheLocalOrTheWorldPlace) {
    auto& a = World::create("a");
    a.place(100, 0);
    a.scale(2);
    auto& b = World::create("b");
    b.place(0, 50);
    b.turn(90);
    auto& child = a.create("child");
    child.place(10, 0);
    child.moveTo(b, Keep::world);
    EXPECT_NEAR(glm::distance(child.worldPlace(), vec3(120, 0, 0)), 0, 1e-3);
    EXPECT_NEAR(child.scale().x, 2, 1e-5);
    child.place(10, 0);
    child.moveTo(a);
    EXPECT_NEAR(glm::distance(child.worldPlace(), vec3(120, 0, 0)), 0, 1e-3);
    a.scale(0);
    child.moveTo(b, Keep::world);  // a parent with scale 0 gives it no world place to keep
    EXPECT_FALSE(std::isnan(child.worldPlace().x));
}

TEST_F(ObjectTest, KeptObjectsSurviveSceneLoadsWithoutDuplicates) {
    content("scenes/test", "Main\n  Child\nScreen 3,4\n");
    World::scenes({"test"});
    World::load(0);
    EXPECT_TRUE(World::loading());
    frame();
    EXPECT_FALSE(World::loading());
    const Ref<Object> kept = World::find("Main"), screen = World::find("Screen");
    EXPECT_EQ(screen->place(), vec3(3, 4, 0));
    kept->child("Child")->keepAcrossScenes();
    World::load(0);
    frame();
    EXPECT_TRUE(kept);
    EXPECT_FALSE(screen);
    EXPECT_TRUE(World::find("Screen"));
    EXPECT_EQ(World::root().children().size(), 2u);
    World::load(0, true);
    World::load(7);
    frame();
    EXPECT_THAT(logged, ElementsAre(HasSubstr("scene 7")));
}

TEST_F(ObjectTest, OperationsAreCalledByName) {
    auto& object = World::create("fighter");
    auto& fighter = object.add<Fighter>();
    object.call("Hit", 3);
    object.call("Nothing", 3);
    EXPECT_EQ(fighter.hits, 1);
    EXPECT_EQ(fighter.last, 3);
    object.call("Fall");
    object.call("Hit", 4);
    EXPECT_EQ(fighter.hits, 1);
    frame();
}

TEST_F(ObjectTest, DelaysAreCaughtUpInShortFrames) {
    struct Watch : Component {
        std::vector<float> frames;
        int away = 0;
        void update() override { frames.push_back(Clock::realDt()); }
        void paused(bool on) override { away += on; }
    };
    auto& watch = World::create("Watch").add<Watch>();
    const auto pass = [&](float seconds, float waited = 0) {
        watch.frames.clear();
        const double before = Clock::realNow();
        World::advance(seconds, waited);
        return Clock::realNow() - before;
    };
    EXPECT_NEAR(pass(0.02f), 0.02, 1e-4);
    EXPECT_EQ(watch.frames.size(), 1);
    EXPECT_NEAR(pass(0.29f), 0.29, 1e-4);
    EXPECT_LE(std::ranges::max(watch.frames), 0.1f);
    EXPECT_NEAR(pass(5), 0.3, 1e-4);       // a frame that took long to draw
    EXPECT_NEAR(pass(1, 0.95f), 1, 1e-4);  // the window was only covered
    EXPECT_EQ(watch.away, 0);
    EXPECT_LE(pass(3600), 0.1);  // the machine slept
    EXPECT_EQ(watch.away, 1);
    World::pause(true);  // the player leaves the game, and comes back
    World::pause(false);
    EXPECT_LE(pass(3600), 0.1);
    EXPECT_EQ(watch.away, 2);
}

TEST_F(ObjectTest, DelayedDestroyUsesGameTime) {
    const Ref<Object> spark = &World::create("spark");
    spark->destroy(0.25f);
    Clock::speed(0);
    frame(5);
    EXPECT_TRUE(spark);
    Clock::speed(1);
    frame();
    frame();
    EXPECT_TRUE(spark);
    frame();
    EXPECT_FALSE(spark);
}

namespace {
Routine waits(std::vector<std::string>* done, bool* open) {
    done->push_back("begun");
    co_await seconds(0.2f);
    done->push_back("game time");
    co_await realSeconds(0.2f);
    done->push_back("real time");
    co_await until([open] { return *open; });
    done->push_back("opened");
    // std::function allocates memory for such a large lambda. g++ 12 must not free it twice: see `until`.
    co_await until{[done, large = std::array<int, 8>{3}] { return std::ssize(*done) > large[0]; }};
    co_await nextFrame();
    done->push_back("over");
}
Routine fails() {
    co_await nextFrame();
    throw std::runtime_error("no such soldier");
}
// Destroys its own object. The Guard, which is freed with the routine, hides another object.
Routine endsItself(Object* self, Object* other) {
    struct Guard {
        Object* other;
        ~Guard() { other->show(false); }
    } guard{other};
    self->destroy();
    co_await nextFrame();
    ADD_FAILURE() << "a routine must not continue after its object is destroyed";
}
}

TEST_F(ObjectTest, RoutinesWaitInGameTimeAndRealTime) {
    std::vector<std::string> done;
    bool open = false;
    auto& object = World::create("object");
    const auto running = object.start(waits(&done, &open));
    frame();
    Clock::speed(0);
    for (int i = 0; i < 5; ++i) frame();
    EXPECT_THAT(done, ElementsAre("begun"));
    Clock::speed(1);
    frame();
    frame();
    EXPECT_THAT(done, ElementsAre("begun", "game time"));
    Clock::speed(0);
    frame();
    frame();
    EXPECT_THAT(done, ElementsAre("begun", "game time", "real time"));
    frame();
    open = true;
    EXPECT_FALSE(running.done());
    frame();
    frame();
    EXPECT_EQ(done.back(), "over");
    EXPECT_TRUE(running.done());
}

TEST_F(ObjectTest, RoutinesEndWhenStoppedHiddenOrDestroyed) {
    std::vector<std::string> done;
    bool open = true;
    auto& object = World::create("object");
    auto stopped = object.start(waits(&done, &open));
    frame();
    stopped.stop();
    EXPECT_TRUE(stopped.done());
    auto hidden = object.start(waits(&done, &open));
    frame();
    object.show(false);
    EXPECT_TRUE(hidden.done());
    auto waiting = object.start(waits(&done, &open));  // begins when the object is shown
    frame();
    EXPECT_EQ(done.size(), 2u);
    object.show();
    frame();
    EXPECT_EQ(done.size(), 3u);
    object.destroy();
    frame(9);
    EXPECT_TRUE(waiting.done());
    EXPECT_EQ(done.size(), 3u);

    auto &self = World::create("self"), &other = World::create("other");
    other.start(waits(&done, &open));
    self.start(endsItself(&self, &other));
    frame();
    frame();
    EXPECT_FALSE(other.shown());
    other.show();
    other.start(fails());
    frame();
    frame();
    EXPECT_THAT(logged, ElementsAre(HasSubstr("no such soldier")));
}
