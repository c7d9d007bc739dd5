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
// Blocks touches until the market has responded. Calls `then` if the call has succeeded.
Done blockTouches(std::function<void()> then) {
    CSceneLoadingManager::GetInst().OpenBackLoading();
    return [then = std::move(then)](bool ok) {
        CSceneLoadingManager::GetInst().CloseRunLoading();
        if (ok) then();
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
    BazzoDepositSend(*item, blockTouches([pk = item->ItemPk] { inventory().ItemSale_Bazzo(pk); }));
}
}

void withAccount(std::function<void()> then) {
    if (server().m_bazzoHasAccount == 1) return then();
    CSceneLoadingManager::GetInst().OpenBackLoading();
    BazzoCheckLogin([then](bool hasAccount, const std::string& code) {
        CSceneLoadingManager::GetInst().CloseRunLoading();
        if (hasAccount)
            then();
        else if (!code.empty())
            offerLogin(code);
    });
}

void offerLogin(const std::string& code, std::function<void(bool)> onChoice) {
    auto* popup = openPopup<CGUIBazzoPopup>("CGUIBazzoPopup", "BazzoPopup", 5);
    if (!popup) return;
    const auto choice = [code, onChoice](bool opened) {
        return [code, onChoice, opened] {
            windows().ClouseWindow("CGUIBazzoPopup");
            if (onChoice) onChoice(opened);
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

void reportAchievement(std::int64_t code, std::function<void()> then) {
    if (server().m_bazzoHasAccount != 1) return then();
    BazzoRewardVP(code, blockTouches(std::move(then)));
}
}
