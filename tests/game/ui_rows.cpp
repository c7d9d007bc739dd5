#include "ui/rows.h"

#include <gtest/gtest.h>

#include "battle/engine/battle_manager.h"
#include "engine/random.h"
#include "engine/touch.h"
#include "engine/world.h"

namespace {
struct Bar : Row {
    Ref<Label> text = at("Text");
};

struct TestList : Holder {
    Object& list = World::create("List");
    ScrollView& scroll = list.add<ScrollView>();
    Rows<Bar> rows = at("");
    std::vector<int> entries;

    TestList(bool down, int perLine) {
        scroll.down = down;
        scroll.perLine = perLine;
        scroll.cell = {50, 40};
        list.size(200, 170);
        list.addRowTemplate("Bar").create("Text").add<Label>();
        rows.Init(0, [this](Bar& bar, int i) { bar.text->text(std::to_string(entries.at(i))); });
    }
    Object* top() const override { return &list; }

    // Checks that the player sees every entry in its place, none missing and none twice.
    void check(const std::string& when) {
        const float view = scroll.down ? 170 : 200, cell = scroll.down ? 40 : 50;
        const float before = (scroll.down ? scroll.content().place().y : -scroll.content().place().x);
        std::map<int, vec3> shown;
        for (auto& row : scroll.content().children()) {
            if (row->isDestroyed() || !row->shown()) continue;
            const int entry = std::stoi(row->child("Text")->get<Label>()->text());
            ASSERT_TRUE(shown.emplace(entry, row->place()).second) << when << ": an entry shows twice";
        }
        ASSERT_LE(shown.size(), (view / cell + 2) * scroll.perLine) << when << ": too many rows exist";
        for (int i = 0; i < std::ssize(entries); ++i) {
            const float from = i / scroll.perLine * cell - before, to = from + cell;
            if (to < 0.1f || from > view - 0.1f) continue;
            ASSERT_TRUE(shown.contains(entries[i])) << when << ": entry " << i << " is missing";
            const vec3 at = shown[entries[i]] + scroll.content().place();
            const float middle = (from + to) / 2;
            ASSERT_NEAR(scroll.down ? 85 - at.y : at.x + 100, middle, 0.1f)
                << when << ": entry " << i << " is in the wrong place";
        }
    }
};
}

// After any drag, jump or change of length, the list shows the right entries.
TEST(Rows, ShowTheEntriesOfTheList) {
    Random::seed(5);
    for (auto [down, perLine] : {std::pair(true, 1), {false, 1}, {true, 4}, {false, 3}}) {
        World::reset();
        TestList screen(down, perLine);
        int next = 0;
        for (int step = 0; step < 2000; ++step) {
            auto& entries = screen.entries;
            const int action = Random::integer(0, 8);
            if (action == 0) {
                screen.list.touch()->drag({Random::real(-300, 300), Random::real(-300, 300)});
            } else if (action == 1) {
                screen.scroll.offset(Random::real(0, 3000));
            } else if (action == 2) {
                for (int i = Random::integer(0, 30); i > 0; --i) entries.push_back(next++);
                screen.rows.ReSelectDataSavePos(std::ssize(entries));
            } else if (action == 3) {
                entries.resize(Random::integer(0, static_cast<int>(entries.size()) + 1));
                screen.rows.ReSelectDataSavePos(std::ssize(entries));
            } else if (action == 4 && !entries.empty()) {
                const int to = Random::integer(0, std::ssize(entries));
                screen.rows.show(to);
                ASSERT_TRUE(screen.rows.row(to));
            } else if (action == 5 && Random::integer(0, 5) == 0) {
                entries.resize(entries.size() / Random::integer(1, 4));
                screen.rows.ReSelectData(std::ssize(entries));
                ASSERT_EQ(screen.scroll.offset(), 0);
            } else if (action == 6) {
                entries.resize(std::max(0, static_cast<int>(entries.size()) - 1));
                for (auto& entry : entries) entry = next++;  // every row must be filled again
                screen.rows.ReSelectDataSavePos2(std::ssize(entries));
            } else if (action == 7 && Random::integer(0, 20) == 0) {
                entries.clear();
                screen.rows.RemoveAll();
            }
            World::step(1 / 30.f);
            screen.check(fmt::format("in step {}, after action {}, with {} entries", step, action, entries.size()));
            if (testing::Test::HasFatalFailure()) return;
        }
    }
    World::reset();
}

TEST(Rows, FillingARowMayChangeTheList) {
    World::reset();
    TestList screen(true, 1);
    screen.entries = {1, 2, 3, 4, 5, 6, 7, 8};
    screen.rows.Init(8, [&](Bar& bar, int i) {
        bar.text->text(screen.entries[i]);
        if (screen.entries.size() == 8) {
            screen.entries = {1, 2};
            screen.rows.ReSelectDataSavePos(2);
        }
    });
    screen.check("after the list became shorter while it was filled");
    World::reset();
}

// The view holds four rows and a quarter.
TEST(Rows, MoveOnlyWhenThereIsMoreToSee) {
    const struct {
        int count;
        bool grid, lesson, moves;
    } cases[] = {{4, false, false, false}, {5, false, false, true}, {50, false, true, true},
                 {16, true, false, false}, {17, true, false, true}, {50, true, true, false}};
    for (auto [count, grid, lesson, moves] : cases) {
        World::reset();
        TestList screen(true, grid ? 4 : 1);
        GridRows<Bar> cells = screen.at("");
        (grid ? cells : screen.rows).Init(count, [](Bar&, int) {});
        battle().firstBattle = lesson;  // grids don't move during a lesson
        screen.list.touch()->drag({0, 20});
        screen.list.touch()->wheel(-1);
        World::step(1 / 30.f);
        EXPECT_EQ(screen.scroll.offset() != 0, moves)
            << "a list must move only if there is more to see; it has " << count << " entries";
    }
    battle().firstBattle = false;
    World::reset();
}

TEST(Rows, StopWithAnEntryInTheMiddleOfTheView) {
    World::reset();
    TestList screen(true, 1);
    screen.entries.resize(20);
    screen.rows.ReSelectData(20);
    screen.scroll.centreLine(7);
    EXPECT_EQ(screen.scroll.centreLine(), 7);
    for (const float by : {15.f, 5.f, -30.f, 90.f, 400.f, -900.f}) {
        screen.list.touch()->drag({0, by});
        for (int i = 0; i < 90; ++i) World::step(1 / 30.f);
        const float middle = (static_cast<float>(screen.scroll.centreLine()) + 0.5f) * 40 - 170 / 2.f;
        EXPECT_NEAR(screen.scroll.offset(), std::clamp(middle, 0.f, screen.scroll.maxOffset()), 0.6f)
            << "wrong position after a drag by " << by;
    }
    World::reset();
}

TEST(Rows, KeepTheirPositionUnlessTheListIsTooShort) {
    World::reset();
    TestList screen(true, 1);
    screen.entries.resize(20);
    screen.rows.ReSelectData(20);
    screen.scroll.offset(50);
    screen.rows.ReSelectDataSavePos(7);
    EXPECT_EQ(screen.scroll.offset(), 50);
    screen.rows.ReSelectDataSavePos2(6);
    EXPECT_EQ(screen.scroll.offset(), 50);
    screen.rows.ReSelectDataSavePos(6);
    EXPECT_EQ(screen.scroll.offset(), 0);
    World::reset();
}
