#pragma once
#include "features/item/growth/growth_effect.h"
#include "ui/cards.h"
#include "ui/price.h"
#include "ui/window.h"

// Combines iron or ink into the next grade. No button opens this window.
class NGUICombinationMaterial : public INGUIWin {
public:
    void CombinationCompleteAck(std::int32_t itemcode);  // called when the server has combined materials into this item
    void ReFresh();                                      // clears the choice
    void SetRefresh(bool State);  // false: shows the price of the chosen material; true: does nothing

private:
    struct Slot : Piece {
        ItemCard card = at("Item_Icon");
        Ref<Label> m_SlotName = at("Label_Name");
        Ref<Label> m_SlotInfo = at("Label_Info");
        Ref<Object> m_SlotSelectCover = at("Cover");
    };

    Ref<Grid> grid = at("InvenBG/Inven/EquipInfo/Scrollview2/Grid");
    Pieces<Slot, 8> m_Slot = at("InvenBG/Inven/EquipInfo/Scrollview2/Grid/{}_Icon");
    ItemCard m_Material = at("Synthesis/Slot/Icon0");
    ItemCard m_Result = at("Synthesis/Slot/Icon1");
    Ref<Label> m_MaterialText = at("Synthesis/Slot/Icon0/Label");
    Ref<Label> m_ResultText = at("Synthesis/Slot/Icon1/Label");
    Ref<Object> m_MatEffect = at("Synthesis/Slot/Icon0/sfx-ui@enchantgogo06");
    Price m_NeedGold = at("Synthesis/Button/Price");

    const CItemData* chosen = nullptr;
    GrowthEffect effect;

    void Init() override;
    void Open() override;
    void Close() override { effect.end(); }
    void HideWindow(bool) override {
        if (effect.end()) Open();
    }
    void LanguageSetting() override;

    void CombinationInit();
    void ClearInfo();
    void mark(int slot);
    void SlotPush(int slot);
    void CombinationButton();
    Routine EffectPlay(std::int32_t made);
};
