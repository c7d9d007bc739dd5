#include "features/item/inventory/inven_char_scroll_ui.h"

#include "features/item/inventory/slot_purchase.h"
#include "features/item/inventory_mngr.h"
#include "features/social/friend_manager.h"
#include "net/notice.h"
#include "player/soldier_data_manager.h"

namespace {
constexpr int maxPlacesForPurchase = 148;  // players with more places than this can't buy any more

const WindowClass<CGUIInvenCharScrollUI> known{"CGUIInvenCharScrollUI"};
}

void CGUIInvenCharScrollUI::Init() {
    sortBox.Init([](bool) { inventory().SoldiersUpdate(); });
}

void CGUIInvenCharScrollUI::Open() {
    const bool visit = inventory().MemFriend;
    sortBox.reset();
    MemDrop->show(!visit);
    if (!visit) inventory().SetSoldierInven();
    inventory().MemSelectID(visit ? friends().MemFriendPK : roster().MemLeaderServerID);
    MemScroll.Init(cells(), [this](CNGUIInvenSoldier_Bar& row, int i) {
        const auto& soldiers = inventory().MemSoldierDataList;
        row.SetData(
            i < std::ssize(soldiers) ? soldiers[i] : nullptr, [this, &row] { ScrollBtn(row); }, inventory().MemFriend);
    });
}

void CGUIInvenCharScrollUI::HideWindow(bool hide) {
    if (!hide && !inventory().MemFriend) inventory().SoldiersUpdate();
}

int CGUIInvenCharScrollUI::cells() const {
    return inventory().MemFriend ? static_cast<int>(inventory().MemSoldierDataList.size())
                                 : SlotPurchase::soldiers.cells(list->perLine);
}

void CGUIInvenCharScrollUI::ScrollBtn(const CNGUIInvenSoldier_Bar& row) {
    if (row.toBuy) {
        if (SlotPurchase::soldiers.places() > maxPlacesForPurchase)
            notice(854, 3147);
        else
            SlotPurchase::soldiers.offer();
    } else if (row.MemSoldierData && row.MemSoldierData->MemServerId != inventory().MemSelectID()) {
        inventory().MemSelectID(row.MemSoldierData->MemServerId);
        UpdateScroll();
    }
}
