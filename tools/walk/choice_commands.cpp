// The commands of a walk that look at the screen to choose what to tap.
#include "engine/touch.h"
#include "engine/widgets.h"
#include "features/item/inventory_mngr.h"
#include "tools/walk/walker.h"
#include "ui/window_manager.h"

namespace Walk {
namespace {
Object* findVisible(const char* window, const std::string& path) {
    auto* there = windows().find(window);
    auto* object = there && there->top() ? there->top()->child(path) : nullptr;
    return object && object->visible() ? object : nullptr;
}

// Returns whether a list entry has no mark and at most three stars. Such an entry is an open stage that isn't won yet,
// or a soldier or item that the player can spare.
bool isSpare(Object& one) {
    constexpr const char* marks[] = {"Cover", "Check",        "Lock",      "Leader",
                                     "Entry", "Soldier_Icon", "ClearIcon", "ClearTxt"};
    const auto hasMark = [&](auto* mark) {
        auto* object = one.child(mark);
        return object && object->shown();
    };
    if (std::ranges::any_of(marks, hasMark)) return false;
    auto* stars = one.child("Stars");
    const auto size = stars ? stars->find<Label>()->text().size() : 0;
    return !stars || (size > 0 && size <= std::string_view("★★★").size());
}

void pick(Walker& walker, const Words& words) {
    const auto list = [&] { return findVisible(words[0].c_str(), words[1]); };
    walker.waitFor(words[1], list);
    for (int left = words.size() > 2 ? std::stoi(words[2]) : 1; left > 0 && list(); --left) {
        const auto tapSpare = [](auto& one) { return one->visible() && isSpare(*one) && Touch::tap(*one); };
        if (std::ranges::none_of(list()->children(), tapSpare)) return;
        walker.wait(0.2f);
    }
}

// Soldiers with empty slots put on the best items from the inventory.
void dress(Walker& walker, const Words& words) {
    constexpr auto soldierWindow = "CGUIInvenCharScrollUI", itemWindow = "CGUIInvenEquipUI";
    const auto tap = [&](const char* window, const std::string& path) { execute(walker, {"tap", window, path}); };
    for (int soldier = 0; soldier < std::stoi(words[0]); ++soldier) {
        tap(soldierWindow, fmt::format("Soldier_Scroll/Scrollview/Grid/item index:{}", soldier));
        for (int part = 0; part < 3; ++part) {
            if (inventory().selectedSoldierItems()[part]) continue;
            tap(itemWindow, fmt::format("InvenEquip/EqiupInfo/Tabs/EqiupTap_{}", part + 1));
            const auto& items = inventory().MemItemDataList;
            const auto best = std::ranges::find_if(items, [](auto& item) { return item->BaseItem->LimitEnchant > 0; });
            if (best == items.end()) continue;
            tap(itemWindow, fmt::format("InvenEquip/EqiupInfo/Scrollview/Grid/item index:{}", best - items.begin()));
            tap(itemWindow, "InvenEquip/ItemPopups/EquipPopup_1/Btn_Equip");
            walker.wait(0.3f);
        }
    }
}

constexpr Command choices[] = {
    {"pick WINDOW LIST [COUNT]", "taps list entries without a mark: the next stage, or soldiers and items to spare", 2,
     pick},
    {"dress COUNT", "in the inventory, fills the empty item slots of the first soldiers with the best items", 1, dress},
};
}

std::span<const Command> choiceCommands() { return choices; }
}
