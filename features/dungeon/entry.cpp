#include "features/dungeon/entry.h"

#include "data/entry_keys.h"
#include "features/quest/event_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"

namespace {
int keysOf(std::uint32_t stage) {
    return entryKeys(stage, [](auto event) { return events().CheckEvent(event); });
}
}

bool Entry::checkRewardSpace() {
    if (std::cmp_greater_equal(ownItems().MemItemDataList.size(), ownItems().ItemInvenCount))
        navi().PopupOpen(Common::eNaviPopUpType::itemfull);
    else if (roster().CheckMaxCount())
        navi().NaviPopupOpen(Common::eNaviWinType::eSoldierInven);
    else
        return true;
    return false;
}

bool Entry::checkKeys(std::uint32_t stage) {
    if (player().KeyValue >= keysOf(stage)) return true;
    navi().PopupOpen(Common::eNaviPopUpType::Key);
    return false;
}

bool Entry::ChackDungeonEnter(std::uint32_t stage) { return checkRewardSpace() && checkKeys(stage); }

bool Entry::isFree(std::uint32_t stage) { return keysOf(stage) == 0; }

std::string Entry::keyCost(std::uint32_t stage) {
    const int keys = keysOf(stage);
    return keys ? "-" + std::to_string(keys) : GetString(817);
}
