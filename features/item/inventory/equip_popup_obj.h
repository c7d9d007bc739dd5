#pragma once
#include "features/item/item_options.h"
#include "player/item.h"
#include "ui/cards.h"

// A popup beside the inventory's soldier that shows an item and what can be done with it. CInventoryMngr has three.
class CEquipPopupObj : public Piece {
public:
    enum Index {
        worn,    // an item that the selected soldier wears
        picked,  // the item that is selected in the bag
        compact  // any item, with a close button only; no window opens this popup
    };

    void Init(Object& win, int i);  // `win` is the tree of the equipment panel
    void Open(ItemPtr data);
    void Close() { show(false); }

    // Compares the main stat of an item picked from the bag with that of the worn item that it would replace. `value`
    // becomes "▲3", "▼3" or empty. False: the picked item is worse.
    bool AddOneOption(const CItem& data, std::string& value) const;

private:
    ItemCard MemEquipImg = at("Equip_Img");
    Ref<Label> MemNameText = at("Name_Text");
    Ref<Label> MemRankText = at("Name_Text/Rank");
    Ref<Label> MemUpgradeText = at("Btn_Upgrade/Text");
    Ref<Label> MemTxtBtnEquip = at("Btn_Equip/Text");
    ItemOptions options = at("ItemInfo");
    Ref<Label> MemSkillInfo = at("SkillBookInfo");

    int MemPopupIndex = worn;
    ItemPtr MemItemData;

    void EquipBtn();
    void askToEquip();
    void equip();
    void askToUnequip();
    void ItemUnEquipOkBtn();
    void SaleEquipBtn();
    void ItemSaleOkBtn();
    void UpgradeBtn();
    void BazzoDepositBtn();
};
