#pragma once
#include "engine/singleton.h"
#include "engine/widgets.h"
#include "features/lobby/key_counter.h"
#include "features/shop/shop_tabs.h"

// The strip of currencies and buttons that a full window may have, as its child "TopBar". This class updates the strip
// of the window on top.
class CTopBarManager : public CSingleton<CTopBarManager> {
public:
    void SetTopBar(Object* window);  // does nothing if the window has no "TopBar"
    void SetClear();

    // Called when an amount has changed.
    void KeyUpdate();
    void SiegeKeyUpdate();
    void GuildBattleKeyUpdate();
    void GoldUpdate();
    void CashUpdate();
    void HonorUpdate();
    void GallonUpdate();
    void WeekTicketUpdate();
    void ArenaMoneyUpdate();
    void SiegeMoneyUpdate();
    void AurelMoneyUpdate();
    void SetMailNew();

private:
    static Click MoveShopDelgate(Common::ShopTapName tab);
    static void ChatDelegate();
    static void MailBoxDelegate();

    KeyCounter MemKeys, MemSiegeKeys;
    Ref<Label> MemGuildBattleKeyText, MemGoldText, MemCashText, MemHonorText, MemGallonText, MemWeekTicketText,
        MemArenaMoneyText, MemSiegeMoneyText, MemAurelMoneyText;
    Ref<Object> MemMailNew;
};
