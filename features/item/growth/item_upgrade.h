#pragma once
#include "features/item/growth/item_promotion.h"
#include "features/item/growth/item_strengthen.h"
#include "features/item/upgrade_tabs.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// The window in which equipment is strengthened and promoted. It is opened with an eItemUpgradeTab.
class NGUIItemUpgrade : public INGUIWin {
public:
    // Chooses the item with this key when the window is next opened.
    void SetStrengthenItemSelect(std::int64_t key) { MemReservStrengItemPk = key; }
    void SetPromotionItemSelect(std::int64_t key) { MemReservPromItemPk = key; }

    // Called when the server has strengthened an item, or has promoted or crafted the item with this key.
    void CompleteAck(eItemUpgradeTab operation, std::int64_t itempk);
    void ReconnectRefresh();  // clears the choice and updates the list

private:
    TabRow tabs = at("Tap");
    GrowthList<NGUIItemUpgradeSlot> list = at("GrowthBG/ItemList");
    NGUIItemStrengthen m_Strengthen{at("Left_Upgrade"), list};
    NGUIItemPromotion m_Promotion{at("Left_Evolution"), list};
    Ref<Object> m_Block = at("Bluck_Panel");

    std::int64_t MemReservStrengItemPk = 0, MemReservPromItemPk = 0;

    void Init() override;
    void Open() override { Open(eItemUpgradeTab::Strengthen); }
    void Open(const Value& tab) override;
    void Update() override { m_Block->show(GrowthEffect::isRunning()); }
    void HideWindow(bool hidden) override;
    void Close() override;

    bool showsPromotion() const;
    void SetTabSetting(int tab);
    void UpdateInfo();
    bool stopEffects();
};
