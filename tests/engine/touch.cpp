#include "engine/touch.h"

#include <SDL.h>

#include "engine/clock.h"
#include "engine/typing.h"
#include "tests/engine/canvas.h"

namespace {
struct Touches : Canvas {
    std::string events;  // what the handlers of a test have appended; ♪ is the click sound
    Touches() {
        Touch::sound([this](Object&) { events += "♪"; });
    }
    ~Touches() override { Touch::sound({}); }

    auto append(std::string word) {
        return [this, word] { events += word; };
    }
    static void down(vec2 place) {
        Touch::down(0, pixel(place));
        frames(1);
    }
    static void move(vec2 place) {
        Touch::move(0, pixel(place));
        frames(1);
    }
    static void up(vec2 place) {
        Touch::up(0, pixel(place));
        frames(1);
    }
    static void tap(vec2 place) {
        down(place);
        up(place);
    }
    static void drag(vec2 from, vec2 to, int rest = 0) {
        down(from);
        for (int i = 1; i <= 4; ++i) move(glm::mix(from, to, i / 4.f));
        frames(rest);
        up(to);
    }
};
using Grids = Canvas;
using Inputs = Touches;

// A list that shows 200 units of its 1000, with a button in it.
struct Scrolling : Touches {
    ScrollView& list = (show("List list 200x200 down\n  Content\n    A 200x200"), at<ScrollView>("List"));
    Scrolling() {
        list.extent(1000);
        at("A").onClick(append("A"));
    }
};
}

TEST_F(Touches, PressedButtonsShrinkButCoversDoNot) {
    show("Button picture 100x100 -100,0 white\nCover picture 2000x400 1000,0 white");
    for (auto* name : {"Button", "Cover"}) at(name).onClick([] {});
    down({-100, 0});
    EXPECT_EQ(colourAt({-149, 0}), "000000");
    move({-100, 100});  // lifted here, the finger clicks nothing
    EXPECT_EQ(colourAt({-149, 0}), "FFFFFF");
    up({-100, 100});
    down({100, 0});
    EXPECT_EQ(colourAt({1, 0}), "FFFFFF");
}

TEST_F(Touches, ReachTheTopmostObject) {
    const struct {
        const char *layout, *events;
    } cases[] = {
        {"A 99x99\nB 99x99", "B♪"},
        {"A 99x99 order 1\nB 99x99", "A♪"},
        {"A 99x99\nB 99x99 60,0", "A♪"},
        {"A 99x99\nB 99x99 hidden", "A♪"},
        {"A 99x99\nB 99x99 quiet", "B"},
        {"A 99x99\nB 99x99\nDecoration picture 99x99 card", "B♪"},
        {"A 99x99\nB 99x99\nCover 400x400 touch", ""},
        {"A 99x99\nB touch", "A♪"},
        {"A 99x99\nP 20x20 30,0 clip\n  B 99x99", "A♪"},
        {"A 99x99\nP 60,0 scale 2\n  B 99x99", "B♪"},
    };
    for (auto& one : cases) {
        show(one.layout);
        for (auto* name : {"A", "B"}) at(name).onClick(append(name));
        events.clear();
        tap({});
        EXPECT_EQ(events, one.events) << one.layout;
    }
}

TEST_F(Touches, ClicksAreDistinguishedFromOtherTouches) {
    const struct {
        const char* why;
        std::function<void(Object&)> play;
        const char* events;
    } cases[] = {
        {"a tap", [](Object&) { tap({}); }, "<>c♪"},
        {"a tap with a trembling finger",
         [&](Object& a) {
             a.onDrag([&](vec2) { events += "d"; });
             drag({}, {8, 0});
         },
         "<>c♪"},
        {"a tap with two fingers",
         [](Object&) {
             Touch::down(1, pixel({20, 0}));
             tap({});
             Touch::up(1, pixel({20, 0}));
             frames(1);
         },
         "<<c♪>"},
        {"a drag",
         [&](Object& a) {
             a.onDrag([&](vec2) { events += "d"; });
             down({});
             move({30, 0});
             up({30, 0});
         },
         "<d>"},
        {"the finger is lifted beside the object",
         [](Object&) {
             drag({}, {150, 0});
         },
         "<>"},
        {"a hold while the game speed is 0",
         [&](Object& a) {
             Clock::speed(0);
             a.onHold(append("h"));
             drag({}, {}, 70);
         },
         "<h>"},
        {"a touch that is too short for a hold",
         [&](Object& a) {
             a.onHold(append("h"));
             drag({}, {}, 20);
         },
         "<>c♪"},
        {"a double click",
         [&](Object& a) {
             a.onDoubleClick(append("2"));
             tap({});
             tap({});
         },
         "<>c♪<>c2♪"},
        {"two slow clicks",
         [&](Object& a) {
             a.onDoubleClick(append("2"));
             tap({});
             frames(20);
             tap({});
         },
         "<>c♪<>c♪"},
        {"a tap after the handler was replaced",
         [&](Object& a) {
             a.onClick(append("n"));
             tap({});
         },
         "<>n♪"},
        {"a handler that returns Ignored",
         [](Object& a) {
             a.onClick([] { return Click::Ignored; });
             tap({});
         },
         "<>"},
        {"the parent isn't touchable",
         [](Object& a) {
             a.parent()->touchable(false);
             tap({});
         },
         ""},
        {"the object is hidden under the finger",
         [](Object& a) {
             down({});
             a.show(false);
             up({});
         },
         "<>"},
        {"the finger is lifted on a button within the object",
         [](Object& a) {
             a.child("B")->onClick([] {});
             drag({25, 40}, {33, 40});
         },
         "<>c♪"},
        {"a window opens under the finger",
         [](Object&) {
             down({});
             at("Window").show();
             up({});
         },
         "<>"},
        {"the object is destroyed under the finger",
         [](Object& a) {
             down({});
             a.destroy();
             up({});
         },
         "<"},
        {"the object is destroyed by its click",
         [](Object& a) {
             a.onClick([&a] { a.destroy(); });
             tap({});
             tap({});
         },
         "<>♪"},
        {"the player leaves the game during the touch",
         [](Object&) {
             down({});
             World::pause(true);
             World::pause(false);
             up({});
         },
         "<>"},
    };
    for (auto& one : cases) {
        show("A 100x100\n  B 20x20 40,40\nWindow 400x400 touch hidden");
        at("A").onClick(append("c"));
        at("A").onPress([this](bool on) { events += on ? "<" : ">"; });
        events.clear();
        one.play(at("A"));
        EXPECT_EQ(events, one.events) << one.why;
    }
}

TEST_F(Touches, InvisibleWidgetsIgnoreTaps) {
    show("Below 99x99\nLate 99x99 fade 0..1 0.3s after 1s");
    for (auto* name : {"Below", "Late"}) at(name).onClick(append(name));
    tap({});
    EXPECT_EQ(events, "");
    frames(40);
    tap({});
    EXPECT_EQ(events, "Late♪");
}

TEST_F(Touches, SecondTapsIgnoreWhatHasJustAppeared) {
    show("A 99x99\nB 99x99");
    at("A").onClick(append("A"));
    at("B").onClick([this] {
        events += "B";
        at("B").show(false);
    });
    tap({});
    tap({});
    Touch::down(1, pixel({20, 10}));  // on a touchscreen, the second tap may come from another finger, beside the first
    Touch::up(1, pixel({20, 10}));
    frames(1);
    EXPECT_EQ(events, "B♪");
    frames(20);
    tap({});
    EXPECT_EQ(events, "B♪A♪");

    at("B").show();
    frames(20);
    // The same if each frame takes long
    for (int i = 0; i < 2; ++i) {
        Touch::down(0, pixel({}));
        Touch::up(0, pixel({}));
        World::advance(0.6f);
    }
    EXPECT_EQ(events, "B♪A♪B♪");
}

TEST_F(Touches, DragsAreMeasuredInTheUnitsOfTheParent) {
    show("P scale 2\n  A 100x100");
    vec2 way{0};
    at("A").onDrag([&](vec2 by) { way += by; });
    drag({}, {80, 40});
    EXPECT_EQ(way, vec2(40, 20));
}

TEST_F(Scrolling, DraggingARowMovesTheListWithoutAClick) {
    drag({0, -50}, {0, 50}, 30);
    frames(30);
    EXPECT_NEAR(list.offset(), 100, 0.1);
    EXPECT_NEAR(at("Content").place().y, 100, 0.1);
    EXPECT_EQ(events, "");
    tap({0, 50});
    EXPECT_EQ(events, "A♪");
}

TEST_F(Scrolling, FollowsAFingerRightAfterATapOnARow) {
    tap({0, -50});
    Touch::replaced(list.object());
    events.clear();
    drag({0, -50}, {0, 50}, 30);
    EXPECT_GT(list.offset(), 50);
    EXPECT_EQ(events, "");
}

TEST_F(Scrolling, HasMomentumAndStopsAtTheEnds) {
    drag({0, -50}, {0, 50});
    frames(90);
    EXPECT_GT(list.offset(), 150);
    for (auto [way, end] : {std::pair(-90.f, 0.f), {90.f, 800.f}}) {
        for (int i = 0; i < 9; ++i) drag({0, -way}, {0, way});
        frames(90);
        EXPECT_EQ(list.offset(), end);
    }
}

TEST_F(Scrolling, StopsWhenTouchedAndClicksOnlyIfItWasSlow) {
    for (auto [rolls, row] : {std::pair(0, ""), {15, "A♪"}}) {
        list.toStart();
        drag({0, -25}, {0, 25});
        frames(rolls);
        const float before = list.offset();
        tap({0, 90});
        frames(30);
        EXPECT_EQ(list.offset(), before);
        EXPECT_EQ(events, row);
    }
}

TEST_F(Scrolling, DoesNotFollowTheFingerAfterAHold) {
    at("A").onHold(append("h"));
    down({});
    frames(70);
    move({0, 50});
    up({0, 50});
    EXPECT_EQ(list.offset(), 0);
    EXPECT_EQ(events, "h");
}

TEST_F(Scrolling, FollowsAFingerWhileAnotherTaps) {
    down({0, -90});
    for (float y = -80; y <= 80; y += 10) {
        move({0, y});
        if (y == 0) Touch::down(1, pixel({0, 90}));
        if (y == 20) Touch::up(1, pixel({0, 90}));
    }
    EXPECT_NEAR(list.offset(), 170, 1);
    EXPECT_EQ(events, "");
}

TEST_F(Scrolling, MomentumIsTheSameForManySmallMoves) {
    float thrown[2];
    for (int pieces : {1, 16}) {
        list.offset(0);
        down({0, -50});
        for (int i = 1; i <= 4 * pieces; ++i) {
            Touch::move(0, pixel({0, -50 + 25.f * i / pieces}));
            if (i % pieces == 0) frames(1);
        }
        up({0, 50});
        frames(90);
        thrown[pieces > 1] = list.offset();
    }
    EXPECT_EQ(thrown[0], thrown[1]);
}

TEST_F(Scrolling, WorksByWheelAndByCode) {
    Touch::turnWheel(pixel({}), -2);
    frames(30);
    EXPECT_EQ(list.offset(), 180);
    list.intoView(200, 300);
    EXPECT_EQ(list.offset(), 180);
    list.intoView(500, 600);
    EXPECT_EQ(list.offset(), 400);
    list.intoView(100, 200);
    EXPECT_EQ(list.offset(), 100);
    Clock::speed(0);
    list.springTo(5000);
    frames(60);
    EXPECT_EQ(list.offset(), 800);
}

TEST_F(Grids, ArrangeTheirShownChildren) {
    const struct {
        const char *facts, *places;
    } cases[] = {
        {"across", "-10,0 0,0 10,0 "},      {"down", "0,20 0,0 0,-20 "},
        {"across 2", "-5,10 5,10 -5,-10 "}, {"down 2", "-5,10 -5,-10 5,10 "},
        {"across left", "0,0 10,0 20,0 "},  {"100x100 across 2 left", "-45,40 -35,40 -45,20 "},
    };
    for (auto& one : cases) {
        show(fmt::format("G grid cell 10x20 {}\n  A\n  Hidden hidden\n  B\n  Gone\n  C", one.facts));
        at("Gone").destroy();
        at<Grid>("G").arrange();
        std::string places;
        for (auto* name : {"A", "B", "C"})
            places += fmt::format("{},{} ", int(at(name).place().x), int(at(name).place().y));
        EXPECT_EQ(places, one.places) << one.facts;
    }
}

TEST_F(Inputs, TakeOneLineOfTextWhileFocused) {
    show("Name input 200x50 \"Your name\" limit 4\nWord input 200x50 0,100 secret");
    auto& name = at<TextInput>("Name");
    name.onSubmit([&] { events += name.value(); });
    for (int i = 0; i < 2; ++i) {
        name.leave();
        frames(35);  // the cursor shows at once, whenever the field is tapped
        tap({});
        ASSERT_EQ(TextInput::focused(), &name);
        EXPECT_EQ(at<Label>("Name").text(), "|");
    }
    name.type("勇者\nabc");
    EXPECT_EQ(name.value(), "勇者ab");
    for (int i = 0; i < 3; ++i) name.erase();
    name.submit();
    EXPECT_EQ(events, "♪♪勇");
    EXPECT_EQ(at<Label>("Name").text(), "勇");
    name.value("a🔥🔥");
    EXPECT_EQ(name.value(), "a🔥") << "an emoji must count as two letters";
    name.value("");
    name.type("5\u00A0€");
    EXPECT_EQ(name.value(), "5 €");
    name.value("");
    EXPECT_EQ(at<Label>("Name").text(), "Your name");

    tap({0, 100});
    TextInput::focused()->type("ひみつ");
    tap({0, -150});
    EXPECT_EQ(TextInput::focused(), nullptr) << "a tap beside the input must take its focus away";
    EXPECT_EQ(at<Label>("Word").text(), "•••");

    for (auto leave : {+[] { at("Name").show(false); }, +[] { at("Name").destroy(); }}) {
        at("Name").show();
        tap({});
        leave();
        EXPECT_EQ(TextInput::focused(), nullptr);
    }
}

TEST_F(Inputs, KeepUnfinishedTextWhenFocusIsLost) {
    show("Name input 200x50 0,0\nWord input 200x50 0,100");
    tap({});
    Typing::compose("さくら");
    tap({0, 100});
    EXPECT_EQ(at<TextInput>("Name").value(), "さくら");
    Typing::write("さくら");  // some input methods send it again
    EXPECT_EQ(at<TextInput>("Word").value(), "");
    Typing::compose("k");
    tap({});
    frames(30);
    Typing::write("k");  // later, the same text is new input
    EXPECT_EQ(at<TextInput>("Name").value(), "さくらk");
}

// This input method composes in a window of its own, and the game sees the keys that it uses.
TEST_F(Inputs, LeaveKeysToInputMethodsWithTheirOwnWindow) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("XMODIFIERS", "@im=uim", 1);
    ASSERT_TRUE(Screen::open({.width = 400, .height = 400}));
    show("Name input 200x50");
    auto& name = at<TextInput>("Name");
    name.onSubmit([&] { events += name.value(); });
    name.focus();
    const auto key = [](SDL_Keycode code, const char* text = "") {
        SDL_Event event{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code}}};
        SDL_PushEvent(&event);
        Screen::events();
        if (*text) Typing::write(text);  // sdl2-compat refuses text events from SDL_PushEvent
    };
    key(SDLK_a, "a");
    for (auto code : {SDLK_k, SDLK_a, SDLK_BACKSPACE, SDLK_h, SDLK_i}) key(code);
    key(SDLK_RETURN, "火");
    EXPECT_EQ(events + name.value(), "a火");
    key(SDLK_RETURN);
    EXPECT_EQ(events, "a火");

    SDL_setenv("XMODIFIERS", "@im=ibus", 1);
    name.focus();
    for (auto code : {SDLK_q, SDLK_BACKSPACE, SDLK_RETURN}) key(code);  // as after a dead key, q gives no text
    EXPECT_EQ(events, "a火a");
}
