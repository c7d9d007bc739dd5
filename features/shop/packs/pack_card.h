#pragma once
#include "data/shop_tables.h"
#include "engine/widgets.h"

// "include pack_card": a pack for money, with its name, up to four things in it, and the button that buys it.
class PackCard : public Piece {
public:
    using Rows = ShopTables::Package;
    static constexpr int slots = 4;

    // Named after the row at that place. Without rows the card is hidden.
    void set(Rows rows, std::size_t namedBy = 0);
    void setSlot(int slot, const CPremiumData* row);  // null: it stays empty
    void cover(bool covered, bool bought);            // a covered button takes no tap
    void onBuy(std::function<void(std::int32_t storeIndex)> buy);

private:
    struct Slot : Piece {
        Ref<Picture> MemIcon = at("");
        Ref<Label> MemText = at("Label_Reward");
    };

    Ref<Label> MemPackTitle = at("Label_Reward");
    Pieces<Slot, slots> things_{at("Grid_Reward/0{}_Icon"), 1};
    Ref<Object> MemBuyBt = at("Btn_OK"), cover_ = at("Btn_OK/Cover"), end_ = at("Btn_OK/Label_End");
    Ref<Label> MemBuyTxt = at("Btn_OK/Label");
    std::int32_t storeIndex_ = 0;
};

// The pack that follows the one that the player bought last; 0 when the chain has ended.
std::uint32_t nextPremiumPack();
