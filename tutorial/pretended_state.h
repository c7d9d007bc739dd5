#pragma once
#include "data/shop_tables.h"
#include "engine/prefs.h"
#include "features/special/burning_crusade_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"

struct CTutorialList;

// Lends the player what a quest is about, in place of all that they own. The real things come back when it goes.
class PretendedState {
public:
    // Added to what the quest calls its soldiers and items, so that nothing speaks for a real one.
    static constexpr std::int64_t keys = std::int64_t(1) << 62;

    explicit PretendedState(const CTutorialList& quest);
    ~PretendedState();
    PretendedState(const PretendedState&) = delete;

    void aside(bool on);  // the real things are in place as long as that

    // How much the player has of it once the quest's answer has come.
    static std::int32_t left(const CTutorialList& quest, Common::ShopCostType money);

private:
    // What is not in place: the real things, or the lent ones
    bool isAside = false;
    CSoldierDataManager soldiers = roster();
    CItemInventoryDataMgr items = store();
    CTownUnitManager engines = CTownUnitManager::GetInst();
    CBurningCrusadeManager week = crusade();
    CPlayerData purse = player();
    const Prefs::Unkept device;
};
