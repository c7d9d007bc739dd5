#include "engine/animator.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/clock.h"
#include "engine/world.h"
#include "tests/problems.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
constexpr auto soldier = R"(
# A figure for tests
Idle    1s    State=0 loop
  Body  scale 0:1 0.5:1.2 1:1
  at 0.5s Breathe
Attack  0.8s  State=3 then Idle
  Body  move  0:0,0 0.4:40,8 0.8:0,0
  at 0s Sound "12,"
  at 0.2..0.4s Hit "0,3,5" times Hits
  at 0.6s Back 10 if Far=0
  at 0.6s Shot if Far=1
Damage  0.4s  State=7 then Idle
Victory 0.5s  State=11 loop
  at 0.5s Cheer
Move    0.5s  loop
Die     0.5s  State=9 stays
  at 0.5s Fallen
Open    0.5s
  Body  fade  0:0 0.5:1
)";

struct Fighter : Component {
    std::vector<std::string> calls;
    std::string clipOnHit;  // the clip that a hit starts
    void awake() override {
        answers("Hit", &Fighter::hit);
        answers("Back", &Fighter::back);
        for (auto name : {"Breathe", "Shot", "Cheer", "Fallen"}) answers(name, &Fighter::other);
        answers("Sound", &Fighter::sound);
    }
    void hit(std::string token) {
        calls.push_back("hit " + token);
        if (!clipOnHit.empty()) object().get<Animator>()->play(clipOnHit);
    }
    void back(int frames) { calls.push_back("back " + std::to_string(frames)); }
    void sound(std::string text) { calls.push_back("sound " + text); }
    void other() { calls.push_back(object().get<Animator>()->clip()); }
};

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        object.create("Body").place(5, 0);
        animator.clips(std::make_shared<Clips>(Clips::read(soldier)));
    }
    ~AnimatorTest() override { World::reset(); }
    std::vector<std::string> frame(float dt = 0.1f) {
        World::step(dt);
        return std::exchange(fighter.calls, {});
    }
    Object& object = (World::reset(), World::create("soldier"));
    Fighter& fighter = object.add<Fighter>();
    Animator& animator = object.add<Animator>();
};
}

TEST_F(AnimatorTest, EventsFireOnceAndInOrderInLongFrames) {
    animator.set("Hits", 3);
    animator.play("Attack");
    EXPECT_THAT(frame(5), ElementsAre("sound 12,"));  // the first frame shows the start of the clip
    EXPECT_EQ(animator.clip(), "Attack");
    EXPECT_THAT(frame(5), ElementsAre("hit 0,3,5", "hit 0,3,5", "hit 0,3,5", "back 10"));
    EXPECT_EQ(animator.progress(), 1);  // the second frame shows its end
    frame(0.1f);
    EXPECT_EQ(animator.clip(), "Idle");

    animator.set("Far", 1);
    animator.set("Hits", 1);
    animator.play("Attack");
    std::vector<std::string> all;
    for (int i = 0; i < 60; ++i)
        for (auto& one : frame(0.033f)) all.push_back(one);
    EXPECT_THAT(all, ElementsAre("sound 12,", "hit 0,3,5", "Attack", "Idle"));
}

TEST_F(AnimatorTest, LoopsFireTheirEventsInEachRound) {
    frame();
    EXPECT_THAT(frame(3.7f), ElementsAre("Idle", "Idle", "Idle", "Idle"));
    EXPECT_NEAR(animator.progress(), 3.7, 1e-4);
}

TEST_F(AnimatorTest, NumbersRequestStates) {
    const auto after = [&](int frames) {
        while (frames--) frame();
        return animator.clip();
    };
    animator.set("State", 11);
    EXPECT_EQ(after(20), "Victory");  // loops while the number has this value
    animator.set("State", 0);
    EXPECT_EQ(after(1), "Idle");
    animator.play("Victory");  // requested by name, it plays only one round
    EXPECT_EQ(after(4), "Victory");
    EXPECT_EQ(after(3), "Idle");

    animator.play("Attack");
    animator.set("State", 3);
    animator.set("State", 0);  // does not cut the attack short
    EXPECT_EQ(after(7), "Attack");
    EXPECT_EQ(after(4), "Idle");
    animator.set("State", 7);
    animator.set("State", 3);
    EXPECT_EQ(after(5), "Attack");
    EXPECT_EQ(animator.next(), "Idle");
    animator.set("State", 7);
    EXPECT_EQ(animator.next(), "Damage");
    EXPECT_EQ(after(6), "Damage");
    EXPECT_EQ(animator.next(), "Idle");

    animator.play("Move");
    EXPECT_EQ(after(20), "Move");
    animator.play("Die");
    animator.set("State", 0);
    EXPECT_EQ(after(20), "Die");
    EXPECT_EQ(animator.progress(), 1);
}

TEST_F(AnimatorTest, EventsCanStartAnotherClip) {
    fighter.clipOnHit = "Damage";
    animator.set("Hits", 5);
    animator.play("Attack");
    frame();
    EXPECT_THAT(frame(9), ElementsAre("hit 0,3,5"));
    EXPECT_EQ(animator.clip(), "Damage");
    EXPECT_EQ(animator.progress(), 0);
    frame(9);
    EXPECT_EQ(animator.progress(), 1);
}

TEST_F(AnimatorTest, StopsAtSpeedZeroDisabledOrHidden) {
    animator.play("Attack");
    animator.speed(0);
    EXPECT_THAT(frame(), IsEmpty());
    animator.speed(1);
    animator.enabled = false;
    EXPECT_THAT(frame(), IsEmpty());
    animator.enabled = true;
    Clock::speed(0);
    EXPECT_THAT(frame(), IsEmpty());
    EXPECT_EQ(animator.progress(), 0);
    Clock::speed(1);
    frame();
    frame();
    object.show(false);
    EXPECT_THAT(frame(9), IsEmpty());
    object.show();
    EXPECT_EQ(animator.clip(), "Idle");  // when shown again, a figure starts from its first state
}

TEST_F(AnimatorTest, MovementsAddToTheObjectsOwnPlace) {
    auto& body = *object.child("Body");
    animator.play("Attack");
    frame(0.1f);
    frame(0.4f);
    EXPECT_NEAR(glm::distance(body.place(), vec3(45, 8, 0)), 0, 1e-3);
    body.place(100, 0);  // moved by other code
    frame(0.0001f);
    EXPECT_NEAR(body.place().x, 140, 0.1);
    for (int i = 0; i < 8; ++i) frame();
    EXPECT_EQ(body.place(), vec3(100, 0, 0));
    body.destroy();
    frame();
}

TEST_F(AnimatorTest, BlendsOnlyFromPosesThatWereVisible) {
    auto& body = *object.child("Body");
    for (bool enabled : {true, false}) {
        animator.enabled = enabled;
        animator.play("Open");
        frame(0.01f);
        EXPECT_EQ(body.alpha(), 0) << "the body must be invisible from the first frame of a clip that fades it in";
        animator.enabled = true;
        animator.play("Idle");
        frame(0.01f);
        EXPECT_GT(body.alpha(), 0);
        EXPECT_LT(body.alpha(), 1);
        object.show(false);
        object.show();
    }
}

Routine makeFigure(Object& in) {
    in.create("Figure").create("Body");
    in.child("Figure")->add<Animator>().clips(
        std::make_shared<Clips>(Clips::read("Open 0.5s\n  Body fade 0:0 0.5:1\n")));
    co_return;
}
TEST_F(AnimatorTest, NewFiguresAreFirstSeenAtTheStartOfTheirClip) {
    object.start(makeFigure(object));
    frame();
    EXPECT_EQ(object.child("Figure/Body")->alpha(), 0);
}

TEST_F(AnimatorTest, UnknownStatesAreLoggedOnce) {
    std::vector<std::string> logged;
    const auto listener = collectProblems(logged);
    animator.play("Dance");
    animator.play("Dance");
    EXPECT_EQ(logged.size(), 1u);
    EXPECT_EQ(animator.clip(), "Idle");
    Animator none;
    none.play("Idle");
    EXPECT_EQ(none.progress(), 1);  // otherwise, code that waits for the end of the clip would wait forever
}

TEST(ClipsTest, InvalidLinesAreReportedWithTheirReason) {
    const std::pair<const char*, const char*> cases[] = {
        {"Idle", "a state needs a length, like \"0.5s\""},
        {"Idle 0s", "a state must last at least 0.001 seconds"},
        {"Idle 1s\nIdle 1s", "the state Idle is defined twice"},
        {"Idle 1s then Run", "Idle continues with the state Run, which doesn't exist"},
        {"Idle 1s\n  Body move 0:1,2 2:0", "\"2\" is no time from 0 to 1 seconds"},
        {"Idle 1s\n  Body move 0.5:1 0.5:2", "the times must increase"},
        {"Idle 1s\n  Body move 0.5:1,x", "\"1,x\" is no valid value for this property"},
        {"Idle 1s\n  Body tint 0:red", "\"red\" is no valid value for this property"},
        {"Idle 1s\n  Body jump 0:1", "a child can move, turn, scale, fade or tint"},
        {"Idle 1s\n  at 0.5s", "an event needs a time and an operation"},
        {"Idle 1s\n  at 0.5s Hit \"1,2", "a closing quotation mark is missing"},
        {"", "the file defines no state"},
    };
    for (auto& [text, reason] : cases) {
        const auto clips = Clips::read(text);
        ASSERT_FALSE(clips.faults.empty()) << text;
        EXPECT_EQ(clips.faults[0].reason, reason) << text;
    }
}

TEST_F(AnimatorTest, EventsCanPassNumbersOfTheirFigure) {
    animator.clips(std::make_shared<Clips>(Clips::read("Strike 1s\n at 0s Hit \"{Blow},3,1\"\n at 0s Back {Blow}")));
    animator.set("Blow", 12);
    EXPECT_THAT(frame(), ElementsAre("hit 12,3,1", "back 12"));
}

TEST_F(AnimatorTest, ConditionalLinesReplaceTheLineAbove) {
    animator.clips(std::make_shared<Clips>(Clips::read("Strike 1s\n Body move 0:1\n Body move 0:2 if Far=1")));
    for (const int far : {0, 1}) {
        animator.set("Far", far);
        frame();
        EXPECT_EQ(object.child("Body")->place().x, 6 + far);
    }
}

TEST_F(AnimatorTest, ApartLoopsStartAtDifferentPoints) {
    const auto clips = std::make_shared<Clips>(Clips::read("Idle 1s loop apart"));
    std::set<int> tenths;
    for (int i = 0; i < 5; ++i) {
        Animator one;
        one.clips(clips);
        tenths.insert(static_cast<int>(10 * one.progress()));
    }
    EXPECT_EQ(tenths.size(), 5u);
}
