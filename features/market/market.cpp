#include "features/market/market.h"

#include "app/scene_loading_manager.h"
#include "data/limits.h"
#include "engine/web.h"
#include "features/item/inventory/equip_popup_obj.h"
#include "features/item/inventory_mngr.h"
#include "features/market/calls.h"
#include "features/market/popups.h"
#include "features/market/requests.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace Market {
namespace {
// Blocks touches until the market has responded, then calls goOn if the call has succeeded.
Done covered(std::function<void()> goOn) {
    CSceneLoadingManager::GetInst().OpenBackLoading();
    return [goOn = std::move(goOn)](bool ok) {
        CSceneLoadingManager::GetInst().CloseRunLoading();
        if (ok) goOn();
    };
}

template <class Popup>
Popup* openPopup(const char* name, const char* layout, int camera) {
    windows().OpenWindowFromPrefabs(name, layout, camera, Common::eSide::Center, Common::eWinType::Popup, false);
    return windows().find<Popup>(name);
}

void ItemBazzoDepositOkBtn(const ItemPtr& item) {
    CPopupManager::GetInst().ClosePopup();
    inventory().PopupClose(CEquipPopupObj::picked);
    windows().ClouseWindow("CGUIBazzoDepositPopup");
    BazzoDepositSend(*item, covered([pk = item->ItemPk] { inventory().ItemSale_Bazzo(pk); }));
}
}

void withAccount(std::function<void()> goOn) {
    if (server().m_bazzoHasAccount == 1) return goOn();
    CSceneLoadingManager::GetInst().OpenBackLoading();
    BazzoCheckLogin([goOn](bool known, const std::string& code) {
        CSceneLoadingManager::GetInst().CloseRunLoading();
        if (known)
            goOn();
        else if (!code.empty())
            offerLogin(code);
    });
}

void offerLogin(const std::string& code, std::function<void(bool)> chosen) {
    auto* popup = openPopup<CGUIBazzoPopup>("CGUIBazzoPopup", "BazzoPopup", 5);
    if (!popup) return;
    const auto choice = [code, chosen](bool opened) {
        return [code, chosen, opened] {
            windows().ClouseWindow("CGUIBazzoPopup");
            if (chosen) chosen(opened);
            if (opened) Web::browse(loginPage(code));
        };
    };
    popup->SetData(choice(true), choice(false));
}

void openItems() {
    withAccount([] {
        windows().OpenWindowFromPrefabs("CGUIBazzoItem", "BazzoItemUI", 7, Common::eSide::Center,
                                        Common::eWinType::Window, false);
    });
}

void offerDeposit(ItemPtr item) {
    withAccount([item] {
        if (auto* popup = openPopup<CGUIBazzoDepositPopup>("CGUIBazzoDepositPopup", "BazzoDepositPopup", 4))
            popup->SetData(Limits::depositPoints, [item] { ItemBazzoDepositOkBtn(item); });
    });
}

void handInPoints() {
    if (CPlayerManager::GetInst().MemVP <= 0) return void(notice(854, 96553));  // there are no points to hand in
    withAccount([] { SendVelmora_Reward(); });
}

void reportAchievement(std::int64_t code, std::function<void()> goOn) {
    if (server().m_bazzoHasAccount != 1) return goOn();
    BazzoRewardVP(code, covered(std::move(goOn)));
}
}
