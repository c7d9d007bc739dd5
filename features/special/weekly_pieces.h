#pragma once
#include "data/weekly_hours.h"
#include "features/dungeon/stage_cards.h"
#include "ui/price.h"

// Layout "include weekly_clock": whether a weekly dungeon is open, and when that changes.
class WeeklyClock : public Piece {
public:
    WeeklyClock(Ref<Object> object) { put(std::move(object)); }
    void draw(const WeeklyHours::State& state);

private:
    Ref<Label> status = at("Status/Label"), time = at("Time");
    Ref<Picture> gauge = at("Gauge/Bar");
};

// Layout "include weekly_entry": a button that enters an open weekly dungeon or opens a closed one, and its price.
class WeeklyEntry : public Piece {
public:
    WeeklyEntry(Ref<Object> object) { put(std::move(object)); }
    void draw(int dungeon);

private:
    Ref<Object> enter = at("01_Enter"), open = at("02_Open");
    Price keys = at("01_Enter/Price"), tickets = at("02_Open/Price");
};

// Layout "include weekly_details": the selected weekly dungeon's hours, rule, monsters and finds, and the button that
// enters it.
class WeeklyDetails : public Piece {
public:
    WeeklyDetails(Ref<Object> object) { put(std::move(object)); }
    void Init(std::function<void()> paid = {});  // `paid`: see CWeekDungeonMngr::enterOrOpen
    void fill();
    void draw();  // called every frame

private:
    Ref<Label> name = at("Name/Label"), rule = at("Rule");
    Pieces<Ref<Label>, 4> hours{at("Hours/0{}_Label"), 1};
    StageCards monsters = at("Monsters"), items = at("Finds");
    WeeklyClock clock = at("Clock");
    WeeklyEntry entry = at("Btn_Enter");
};

// A dungeon's hours on a day, 1 (Monday) to 7: "10:00 ~ 12:00, 20:00 ~ 22:00". `format` formats each span. Empty: the
// dungeon stays closed that day.
std::string hoursOn(const CDailyDungeon& row, int day, std::string_view format = "{:02}:00 ~ {:02}:00");
std::string nameOf(const CDailyDungeon& row);
