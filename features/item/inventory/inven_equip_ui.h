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
    void EndMoveModel();  // called when the soldier's figure has finished sliding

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

    bool MemOpenWin = false;                   // the bag is open
    std::int64_t soldierShown = 0;             // key of the soldier whose items are shown
    std::array<std::int64_t, 5> itemsShown{};  // the keys of the items in the five slots; 0: none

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
