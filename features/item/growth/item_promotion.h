#pragma once
#include "features/item/growth/growth_effect.h"
#include "features/item/growth/growth_list.h"
#include "features/item/growth/item_upgrade_slot.h"
#include "ui/price.h"

// The part of the upgrade window that promotes an item at its highest level to the next grade.
class NGUIItemPromotion : public Piece {
public:
    NGUIItemPromotion(Ref<Object> area, GrowthList<NGUIItemUpgradeSlot>& list) : list(list) { put(std::move(area)); }

    void Init();
    void Open();  // takes over the window's list
    void Close();
    void ReFresh();  // clears the choice and updates the list
    void SetSelected(std::int64_t pk) { m_SelectedPK = pk; }
    void UpdateInfo();
    void PromotionCompleteAct(std::int64_t itempk);  // plays the effect, then shows this item in a popup
    bool stopEffect();                               // false: no effect was playing

private:
    struct Button : Piece {
        Price m_NeedGold = at("Gold");
    };

    NGUIItemUpgradeSlot m_MainSlot = at("Slot/Icon0");
    Ref<Object> m_MatEffect = at("Slot/Icon0/Effect");
    Ref<Label> m_Star = at("Info/Stars");
    Ref<Label> keptOption = at("Hint_2");
    Pieces<Button, 2> buttons{at("Button_{}"), 1};  // normal, and fixed: the item keeps the kind of its second option

    GrowthList<NGUIItemUpgradeSlot>& list;
    std::int64_t m_SelectedPK = 0;
    GrowthEffect effect;

    void choose(std::int64_t pk);
    void ScrollBarBtn(std::int64_t pk);
    void PromotionButton(bool fixed);
    Routine showPromotion(std::int64_t itempk);
};
