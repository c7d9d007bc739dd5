#pragma once
#include "data/shop_tables.h"
#include "engine/prefs.h"
#include "features/special/burning_crusade_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"

struct CTutorialList;

// Lends the player what a quest needs: soldiers, items, money, siege engines and progress in the crusade. The
// destructor brings the player's own things back.
class PretendedState {
public:
    // Added to the ids of the quest's soldiers and items, so that they differ from all real ones.
    static constexpr std::int64_t idOffset = std::int64_t(1) << 62;

    explicit PretendedState(const CTutorialList& quest);
    ~PretendedState();
    PretendedState(const PretendedState&) = delete;

    void suspend(bool on);  // true: the player's own things are back until suspend(false)

    // The amount of this currency that the player has left after the quest's request.
    static std::int32_t remaining(const CTutorialList& quest, Common::ShopCostType money);

private:
    // The state that isn't in use: the player's own things, or the lent ones while `suspended` is set
    bool suspended = false;
    CSoldierDataManager soldiers = roster();
    CItemInventoryDataMgr items = ownItems();
    CTownUnitManager engines = CTownUnitManager::GetInst();
    CBurningCrusadeManager crusadeState = crusade();
    CPlayerData purse = player();
    const Prefs::TemporaryChanges device;
};
