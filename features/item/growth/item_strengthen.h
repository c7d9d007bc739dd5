#pragma once
#include "features/item/growth/growth_effect.h"
#include "features/item/growth/growth_list.h"
#include "features/item/growth/growth_results.h"
#include "features/item/growth/item_upgrade_slot.h"
#include "features/item/item_options.h"
#include "ui/price.h"

// The part of the upgrade window that strengthens an item by using up to five others as materials.
class NGUIItemStrengthen : public Piece {
public:
    NGUIItemStrengthen(Ref<Object> area, GrowthList<NGUIItemUpgradeSlot>& list) : list(list) { put(std::move(area)); }

    void Init();
    void Open(Common::eItemType type);  // takes over the window's list
    void Close();
    void ReFresh();  // clears the choice and updates the list
    void SetSelected(std::int64_t pk) { m_SelectedPK[0] = pk; }
    void UpdateInfo();
    void EffectPlay();
    bool stopEffect();  // false: no effect was playing

private:
    struct Slot : NGUIItemUpgradeSlot {
        Ref<Object> effect = at("Effect");
    };

    Pieces<Slot, 1 + ItemGrowth::maxMaterials> m_StrengthenSlot = at("Slot/Icon{}");
    Ref<Label> percent = at("Info/Exp/Value");
    Ref<Picture> m_ExpBar = at("Info/Exp/Bar");
    Ref<Label> levelNow = at("Info/Level/Value"), levelNext = at("Info/Level/PlusValue");
    Ref<Label> statNext = at("Info/Stat/PlusValue");
    ItemOptions::Line stat = at("Info/Stat"), second = at("Info/Option1"), third = at("Info/Option2");
    Ref<Label> m_NeedBtnText = at("Button/Btn_Text");
    Price m_NeedGoldText = at("Button/Gold");

    GrowthList<NGUIItemUpgradeSlot>& list;
    Common::eItemType listedType{};
    StrengthenChoice m_SelectedPK{};
    StrengthenResult preview;  // result of the choice; kept during the effect, when the materials are gone already
    GrowthEffect effect;

    void listItems();
    void ClearInfo();
    std::vector<std::int64_t> materials() const;

    void ScrollBarBtn(const CItem& item);
    void add(std::int64_t pk);
    void IconBtn(int slot);
    void StrengthenButton();

    Routine showStrengthening();
    void EffectComplete();
};
