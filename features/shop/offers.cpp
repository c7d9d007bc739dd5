#include "data/tables.h"
#include "features/quest/event_manager.h"

// The offers of a tab, which depend on the events that are running.
std::vector<CMainShopData*> ShopTables::GetShopData(std::int32_t tab) const {
    const auto* sale = events().GetEventData(EVENT_TYPE::SHOP);
    return GetShopData(tab, sale ? sale->code() : 1, events().CheckEvent(EVENT_TYPE::GOLDENWEEK));
}
