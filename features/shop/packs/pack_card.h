#pragma once
#include "data/shop_tables.h"
#include "engine/widgets.h"

// Layout "include pack_card": a pack that is sold for money, with its name, up to four items, and the button that buys
// it.
class PackCard : public Piece {
public:
    using Rows = ShopTables::Package;
    static constexpr int slots = 4;

    // `namedBy` is the index of the row that names the pack. Without rows, the card is hidden.
    void set(Rows rows, std::size_t namedBy = 0);
    void setSlot(int slot, const CPremiumData* row);  // null: the slot is hidden
    void cover(bool covered, bool bought);            // a covered button ignores taps
    void onBuy(std::function<void(std::int32_t storeIndex)> buy);

private:
    struct Slot : Piece {
        Ref<Picture> MemIcon = at("");
        Ref<Label> MemText = at("Label_Reward");
    };

    Ref<Label> MemPackTitle = at("Label_Reward");
    Pieces<Slot, slots> items_{at("Grid_Reward/0{}_Icon"), 1};
    Ref<Object> MemBuyBt = at("Btn_OK"), cover_ = at("Btn_OK/Cover"), end_ = at("Btn_OK/Label_End");
    Ref<Label> MemBuyTxt = at("Btn_OK/Label");
    std::int32_t storeIndex_ = 0;
};

// The store index of the pack that follows the one the player bought last; 0: there are no more.
std::uint32_t nextPremiumPack();
