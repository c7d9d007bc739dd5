#pragma once
#include "features/item/item_options.h"
#include "player/item.h"
#include "ui/cards.h"

// One item beside the inventory's soldier, and what can be done with it. The inventory's manager has three of them.
class CEquipPopupObj : public Piece {
public:
    enum Index { worn, picked, compact };

    void Init(Object& win, int i);  // on the tree of the equipment panel
    void Open(ItemPtr data);
    void Close() { show(false); }

    // "▲3" or "▼3": the main stat of a picked item against that of the one which it would replace. False: it is worse.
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
    void offerToPutOn();
    void putOn();
    void offerToTakeOff();
    void ItemUnEquipOkBtn();
    void SaleEquipBtn();
    void ItemSaleOkBtn();
    void UpgradeBtn();
    void BazzoDepositBtn();
};
