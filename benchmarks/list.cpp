#include <benchmark/benchmark.h>

#include "engine/world.h"
#include "ui/rows.h"

namespace {
struct Bar : Row {
    Ref<Label> name = at("Name");
    Ref<Label> info = at("Info");
    Ref<Picture> icon = at("Icon");
};

struct ListScreen : Holder {
    Object& list;
    ScrollView& scroll;
    Rows<Bar> rows = at("");

    ListScreen() : list((World::reset(), World::create("List"))), scroll(list.add<ScrollView>()) {
        scroll.cell = {600, 90};
        list.size(600, 450);
        auto& bar = list.addRowTemplate("Bar");
        for (auto* label : {"Name", "Info"}) bar.create(label).add<Label>();
        for (auto* picture : {"Icon", "Rim", "Star"}) bar.create(picture).add<Picture>();
    }
    Object* top() const override { return &list; }

    void open(int count) {
        rows.Init(count, [](Bar& bar, int i) {
            bar.name->text("Entry ", i);
            bar.info->text("Lv.", i % 60);
            bar.icon->cell(i % 400);
        });
    }
};

void open(benchmark::State& state) {
    ListScreen screen;
    for (auto _ : state) {
        screen.open(static_cast<int>(state.range(0)));
        World::step(0);
    }
}
BENCHMARK(open)->Name("list/open")->Arg(100)->Arg(10000);

// Frames in which the player drags the list by a third of a row, back and forth.
void drag(benchmark::State& state) {
    ListScreen screen;
    screen.open(10000);
    float step = 30;
    for (auto _ : state) {
        if (screen.scroll.offset() + step < 0 || screen.scroll.offset() + step > 800000) step = -step;
        screen.scroll.offset(screen.scroll.offset() + step);
        World::step(0);
    }
}
BENCHMARK(drag)->Name("list/drag");

// The reference for list/drag: each frame fills all visible rows.
void fill(benchmark::State& state) {
    ListScreen screen;
    screen.open(10000);
    for (auto _ : state) {
        screen.rows.ReSelectDataSavePos(10000);
        World::step(0);
    }
}
BENCHMARK(fill)->Name("list/fill");
}
