#include "features/formation/formation_rules.h"

#include "app/define.h"
#include "player/soldier_data_manager.h"

using enum Common::eFormationState;

namespace FormationRules {
namespace {
template <class Test>
Places where(const Formation& formation, Test test) {
    Places places;
    for (std::size_t place = 0; place < formation.size(); ++place) places[place] = test(formation[place]);
    return places;
}

Places taken(const Formation& formation) {
    return where(formation, [](auto pk) { return pk > 0; });
}

Places namesakes(const Formation& formation, std::int64_t of) {
    const auto& roster = CSoldierDataManager::GetInst().MemSoldierData;
    const auto name = [&](std::int64_t pk) { return roster.get(pk)->MemMercenaryBase->MemName.localized(); };
    if (!roster.contains(of)) return {};
    return where(formation, [&](auto pk) { return roster.contains(pk) && name(pk) == name(of); });
}
}

Common::eFormationState ChackState(const Formation& formation, int limit, Selection selection) {
    if (!selection.listed) return selection.place >= 0 ? SlotChange : None;
    if (namesakes(formation, selection.listed).any()) return ChangeType;
    return std::cmp_less(taken(formation).count(), limit) ? Select : MaxSelect;
}

Places targets(const Formation& formation, int limit, Selection selection) {
    switch (ChackState(formation, limit, selection)) {
        case None: return {};
        case ChangeType: return namesakes(formation, selection.listed);
        case MaxSelect: return taken(formation);
        default: return Places().set();
    }
}

bool moveSelection(Formation& formation, int limit, Selection selection, int place) {
    if (place == selection.place || !targets(formation, limit, selection)[place]) return false;
    if (!selection.listed) {
        std::swap(formation[place], formation[selection.place]);
        return true;
    }
    const auto before = std::exchange(formation[place], selection.listed);
    if (const auto free = std::ranges::find(formation, 0); before == Define::FRIEND && free != formation.end())
        *free = Define::FRIEND;
    return true;
}

FullLines fullLines(const Formation& formation) {
    static constexpr struct {
        int kind;
        Places places;  // the lowest bit is place 0
    } lines[] = {{0, 0b000'000'111}, {0, 0b000'111'000}, {0, 0b111'000'000}, {1, 0b001'001'001},
                 {1, 0b010'010'010}, {1, 0b100'100'100}, {2, 0b100'010'001}, {2, 0b001'010'100}};
    const auto standing = taken(formation);
    FullLines full;
    for (auto& line : lines)
        if ((standing & line.places) == line.places) {
            full.kinds.set(line.kind);
            full.places |= line.places;
        }
    return full;
}
}
