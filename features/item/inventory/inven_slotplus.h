#pragma once
#include "features/item/inventory/slot_purchase.h"
#include "ui/price.h"
#include "ui/window.h"

// Shows how full the barracks and the bag are, and sells more places for each.
class CGUIInven_Slotplus : public INGUIWin {
public:
    void DataUpdate();

private:
    struct Side : Piece {
        Side(Ref<Object> card) { put(std::move(card)); }
        void set(const SlotPurchase& places, std::size_t taken, std::string_view between);

        Ref<Label> count = at("Count/Value"), maximum = at("Most/Value");
        Ref<Object> button = at("Button"), noMore = at("Cover");
        Price price = at("Button/Price");
    };
    Side soldiers = at("Body/Soldiers"), items = at("Body/Items");

    void Init() override;
    void Open() override { DataUpdate(); }
};
