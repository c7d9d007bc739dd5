#pragma once
#include "data/shop_tables.h"
#include "ui/price.h"
#include "ui/rows.h"

// One offer of the main shop: what it is, what it costs, and how often it may still be bought.
class CGUIShopScroll_Bar : public Row {
public:
    void SetData(const CMainShopData& data, OnClick tapped);
    void Update();  // redraws what changes with time: price, limit, free offers

    // Not called by the game:
    void ItemIconType(int type);             // shows the icon with this number, from 1 to 5
    static int HonorItemBuyCount(int type);  // how often the player has bought this item for honor
    void CreateFinger();                     // points at the offer

private:
    Ref<Object> MemBg = at("BG");
    Ref<Label> MemName = at("Name/Label"), MemInfo = at("Info"), MemInfoBonus = at("Info_bonus");
    Ref<Picture> MemItemIcon = at("Icon");
    Price MemPriceSet = at("Price");
    Ref<Picture> MemPriceGround = at("Price");
    Ref<Label> MemFreeTimeTxt = at("FreeSet/Time_Text");
    Ref<Object> MemFreeBtSet = at("FreeSet/Price");
    Ref<Object> MemEvent_Sale = at("Event_Sale"), MemNewMark = at("New"), MemHelp = at("btn_help");
    Ref<Object> MemPeriod = at("period"), MemLimit = at("limit");
    Ref<Label> MemPeriodTxt = at("period/Price/Label");
    Ref<Label> MemLimitTitle = at("limit/Label_name"), MemLimitNum = at("limit/Label_number");
    Ref<Object> MemFinger;

    const CMainShopData* MemData = nullptr;

    void showLimit();
};
