#include "features/lobby/key_counter.h"
#include "features/shop/shop_tabs.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
// The lobby's currencies: keys with their timer, gold, crystals and honor. The plus buttons lead to the shop, or for
// honor to a list of the other currencies.
class CLobbyUI_StatusWin : public INGUIWin {
    KeyCounter MemKeys;
    Ref<Label> MemGoldText = at("Gold/Text");
    Ref<Label> MemCashText = at("Cash/Text");
    Ref<Label> MemHonorText = at("Honor/Text");

    void Init() override {
        using enum Common::ShopTapName;
        MemKeys = KeyCounter(*at("Key"));
        for (auto [plus, tab] : {std::pair("Key/Plus", eKey), {"Gold/Plus", eGold}, {"Cash/Plus", eCarat}})
            at(plus)->onClick([tab = tab] { windows().OpenWindow("CGUIShopNormalUI", tab); });
        at("Honor/Plus")->onClick(opens("CGUILobby_money_popup"));
    }

    void Open() override { Update(); }

    void Update() override {
        MemKeys.showKeys();
        MemGoldText->text(grouped(player().Gold));
        MemCashText->text(grouped(player().Cash()));
        MemHonorText->text(grouped(player().Honor));
    }
};

const WindowClass<CLobbyUI_StatusWin> known{"CLobbyUI_StatusWin"};
}
