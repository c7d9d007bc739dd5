#include "engine/tween.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/clock.h"
#include "engine/world.h"

using testing::ElementsAre;
using testing::FloatNear;

namespace {
class TweenTest : public testing::Test {
protected:
    ~TweenTest() override { World::reset(); }
    void frames(int n, float dt = 0.1f) {
        while (n--) World::step(dt);
    }
    Object& object = (World::reset(), World::create("object"));
};
}

TEST_F(TweenTest, EndsExactlyAtItsTargetAndCallsThen) {
    std::vector<vec3> ends;
    tween(object).move({30, 0, 0}, 0.3f).then([&] {
        ends.push_back(object.place());
        tween(object).move({0, 7, 0}, 0.2f).then([&] { ends.push_back(object.place()); });
    });
    frames(1);
    EXPECT_THAT(object.place().x, FloatNear(10, 1e-3f));
    frames(9);
    EXPECT_THAT(ends, ElementsAre(vec3(30, 0, 0), vec3(0, 7, 0)));
}

TEST_F(TweenTest, SupportsDelayEasingAndRealTime) {
    tween(object).move({10, 0, 0}, 1).ease(quadOut).after(0.5f);
    tween(object).fade(0, 1).real();
    frames(5);
    EXPECT_EQ(object.place().x, 0);
    frames(5);
    EXPECT_THAT(object.place().x, FloatNear(7.5f, 0.01f));
    Clock::speed(0);
    const auto place = object.place();
    object.alpha(1);
    tween(object).fade(0.5f, 0.2f).real();
    frames(3);
    EXPECT_EQ(object.place(), place);
    EXPECT_EQ(object.alpha(), 0.5f);
}

TEST_F(TweenTest, ReplacesItsKindOnlyWhenItBegins) {
    std::vector<std::string> done;
    const auto record = [&](std::string what) { return [&done, what] { done.push_back(what); }; };
    tween(object).fade(0, 0.2f).then(record("replaced"));
    tween(object).move({5, 0, 0}, 0.2f).then(record("moved"));
    tween(object).fade(0.5f, 0.1f).then(record("shown"));
    tween(object).fade(0, 0.1f).after(0.5f).then(record("gone"));
    frames(3);
    EXPECT_THAT(done, ElementsAre("shown", "moved"));
    frames(5);
    EXPECT_THAT(done, ElementsAre("shown", "moved", "gone"));

    float gold = 0, honour = 0;  // two counters on one object: a tween only replaces one with the same lambda
    for (float to : {5.f, 9.f}) {
        tween(object).value(0, to, 0.2f, [&](float n) { gold = n; });
        tween(object).value(0, to * 2, 0.2f, [&](float n) { honour = n; });
    }
    frames(3);
    EXPECT_EQ(gold, 9);
    EXPECT_EQ(honour, 18);
}

TEST_F(TweenTest, ThenIsNotCalledAfterAStopOrADestroy) {
    int followed = 0;
    const auto count = [&] { ++followed; };
    tween(object).move({1, 0, 0}, 0.1f).then(count);
    stopTweens(object);
    auto& doomed = World::create("doomed");
    tween(doomed).move({1, 0, 0}, 0.1f).then(count);
    doomed.destroy();
    auto& self = World::create("self");
    tween(self).value(0, 1, 0.1f, [&](float) { self.destroy(); }).then(count);
    auto& stopping = World::create("stopping");
    tween(stopping).value(0, 1, 0.1f, [&](float) { stopTweens(stopping); }).then(count);
    frames(5);
    EXPECT_EQ(followed, 0);
    auto& hidden = World::create("hidden");
    hidden.show(false);
    tween(hidden).move({1, 0, 0}, 0.1f).then(count);
    frames(3);
    EXPECT_EQ(followed, 0);
    hidden.show();
    frames(3);
    EXPECT_EQ(followed, 1);
}

TEST_F(TweenTest, JoltsReturnTheObjectToItsExactPlace) {
    const vec3 home{0.1f, -7.3f, 1e-3f};
    object.place(home);
    float furthest = 0;
    for (int hit = 0; hit < 20; ++hit) {  // many hits in a row: each interrupts the jolt of the last one
        if (hit % 2)
            tween(object).punch({1, 0.5f, 0}, 0.4f);
        else
            tween(object).shake({0.5f, 0.5f, 0.5f}, 0.4f);
        World::step(0.033f);
        World::step(0.033f);
        furthest = std::max(furthest, glm::distance(object.place(), home));
    }
    EXPECT_GT(furthest, 0.1f);
    frames(5);
    EXPECT_EQ(object.place(), home);

    tween(object).shake({1, 1, 1}, 0.4f);
    frames(1);
    stopTweens(object);
    EXPECT_EQ(object.place(), home);

    tween(object).move({50, 0, 0}, 0.3f);  // a shake doesn't change where a movement ends
    tween(object).shake({1, 1, 1}, 0.6f);
    frames(8);
    EXPECT_EQ(object.place(), vec3(50, 0, 0));
}

TEST_F(TweenTest, StoredMotionsRunInRealTimeBothWays) {
    Object pattern("row");
    auto& stored = pattern.create("bar").add<Motion>();
    pattern.child("bar")->place(100, 20);
    stored.from = {0, -30, 0};
    stored.secs = 0.3f;
    auto& row = pattern.copy(object);
    auto& motion = *row.find<Motion>();
    auto& bar = motion.object();
    int ends = 0;
    motion.onEnd([&] { ++ends; });
    Clock::speed(0);
    EXPECT_EQ(bar.place(), vec3(100, -10, 0));
    frames(1);
    EXPECT_THAT(bar.place().y, FloatNear(0, 1e-3f));
    frames(3);
    EXPECT_EQ(bar.place(), vec3(100, 20, 0));
    EXPECT_EQ(ends, 1);
    frames(3);
    EXPECT_EQ(ends, 1);

    bar.place(0, 0);  // as if a grid had rearranged it
    motion.back();
    frames(1);
    motion.forward();  // from the current position
    frames(1);
    EXPECT_EQ(bar.place(), vec3(0));
    EXPECT_FALSE(motion.running());
    motion.back();
    frames(4);
    EXPECT_EQ(bar.place(), vec3(0, -30, 0));

    auto& wheel = World::create("wheel").add<Motion>();
    wheel.kind = Motion::Kind::turn;
    wheel.to = vec3(360);
    wheel.secs = 1;
    wheel.loop = true;
    wheel.delay = 0.5f;
    wheel.forward();
    frames(15 + 25);
    EXPECT_TRUE(wheel.running());
    EXPECT_THAT(glm::degrees(glm::angle(wheel.object().turn())), FloatNear(180, 1));

    auto& swing = World::create("swing").add<Motion>();
    swing.to = vec3(80, 0, 0);
    swing.secs = 1;
    swing.sway = true;
    swing.forward();
    for (const float place : {40, 80, 40, 0, 40}) {
        frames(25);
        EXPECT_THAT(swing.object().place().x, FloatNear(place, 3));
    }
}
