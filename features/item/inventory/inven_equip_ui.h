#pragma once
#include "features/item/inventory/inven_equip_bar.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// The inventory's panel with the selected soldier's equipment, and the bag that slides in beside it.
class CGUIInvenEquipUI : public INGUIWin {
public:
    void EquipItemUpdate();    // redraws the lock button and the five slots
    void EquipScrollUpdate();  // redraws the bag
    void SetActiveEquipCover(int num, bool active);
    void EndMoveModel();

private:
    Pieces<ItemCard, 5> MemEquipPart = at("InvenEquip/EquipPart/Equip_{}");
    Ref<Object> MemBtnOnoff = at("InvenEquip/EquipPart/Btn_Onoff");
    Ref<Picture> toggleIcon = at("InvenEquip/EquipPart/Btn_Onoff/Icon");
    Ref<Object> lockButton = at("InvenEquip/btn_lock");
    Ref<Picture> MemLockImg = at("InvenEquip/btn_lock/Icon");
    Ref<Object> bag = at("InvenEquip/EqiupInfo");
    Ref<Object> craftButton = at("InvenEquip/EqiupInfo/Btn_Craft");
    Ref<Object> unequipHint = at("InvenEquip/EqiupInfo/TakingOff");  // says that this costs Aurel light
    Ref<Label> bagCount = at("InvenEquip/EqiupInfo/Count");
    TabRow MemEqiupTap = at("InvenEquip/EqiupInfo/Tabs");
    GridRows<CNGUIInvenEquip_Bar> MemScrollView = at("InvenEquip/EqiupInfo/Scrollview");

    bool MemOpenWin = false;  // the bag is open
    std::int64_t soldierShown = 0;
    std::array<std::int64_t, 5> itemsShown{};  // which soldierShown wears

    void Init() override;
    void Open() override;
    void HideWindow(bool hidden) override;

    void ChangeTap(int tab);
    void slideBag(bool out);
    void OpenBtn();
    void ItemBtn(int slot);
    void ScrollBtn(ItemPtr item, int index);
    void SoldierLockBtn();
};
