#include "features/special/weekly_pieces.h"

#include <set>

#include "features/dungeon/entry.h"
#include "features/special/week_dungeon_mngr.h"
#include "ui/other_converter.h"

void WeeklyClock::draw(const WeeklyHours::State& state) {
    status->text(state.status ? "[B5FF62]" : "", GetString(state.status ? 3101 : 3100));
    time->text(state.until == DateTime{} ? "" : COtherConverter::WaitTimetoString(state.until));
    gauge->fill(state.fractionLeft);
}

void WeeklyEntry::draw(int dungeon) {
    const auto& row = weekly().rowOf(dungeon);
    const bool isOpen = weekly().CheckOpenWeek(dungeon) != 0;
    enter->show(isOpen);
    open->show(!isOpen);
    keys.set(Price::keys, Entry::keyCost(static_cast<std::uint32_t>(row.MapID)));
    tickets.set(Price::tickets, fmt::format("-{}", row.OpenCost));
}

void WeeklyDetails::Init(std::function<void()> paid) {
    entry.onClick([paid = std::move(paid)] { weekly().enterOrOpen(weekly().MemSelectIdx, paid); });
    entry.object().quiet();
}

// The days are listed in the order of the table.
void WeeklyDetails::fill() {
    const auto& row = weekly().rowOf(weekly().MemSelectIdx);
    name->text(nameOf(row));
    for (int line = 0; line < hours.size(); ++line) hours[line]->text("");
    std::set<int> listedDays;
    for (const auto day : row.eDay)
        if (const auto spans = hoursOn(row, day, "[{:02}:00 ~ {:02}:00]");
            !spans.empty() && std::cmp_less(listedDays.size(), hours.size()) && listedDays.insert(day).second)
            hours[static_cast<int>(listedDays.size()) - 1]->text(GetString(3079 + day), " ", spans);

    static const DungeonBase unknown{};
    const auto* stage = tables().GetDungeonBaseData(static_cast<std::uint32_t>(row.MapID));
    rule->text((stage ? *stage : unknown).Story.localized());
    monsters.showMonsters(stage ? *stage : unknown);
    items.showItems(stage ? *stage : unknown);
    draw();
}

void WeeklyDetails::draw() {
    clock.draw(weekly().stateOf(weekly().MemSelectIdx));
    entry.draw(weekly().MemSelectIdx);
}

std::string hoursOn(const CDailyDungeon& row, int day, std::string_view format) {
    std::string all;
    for (std::size_t i = 0; i < row.eDay.size(); ++i)
        if (day >= 1 && day <= 7 && row.eDay[i] == day)
            all += (all.empty() ? "" : ", ") + fmt::format(fmt::runtime(format), row.OpenTime[i], row.CloseTime[i]);
    return all;
}

std::string nameOf(const CDailyDungeon& row) {
    const auto* stage = tables().GetDungeonBaseData(static_cast<std::uint32_t>(row.MapID));
    return stage ? std::string(stage->DungeonName.localized()) : "";
}
