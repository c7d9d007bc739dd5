#pragma once

// More places for crystals: `SlotPurchase::items.offer();`
class SlotPurchase {
public:
    static const SlotPurchase soldiers, items;

    int places() const;  // that the player has
    int most() const;    // that anybody can have
    int price() const;   // of the next few
    void offer() const;  // asks the player, and on a yes the server

    // The cells of a list that shows all places, and behind them at least one that is to be bought.
    int cells(int perLine) const { return (places() / perLine + 1) * perLine; }

private:
    explicit constexpr SlotPurchase(bool forItems) : forItems(forItems) {}
    void SoltExtendBtn() const;

    bool forItems;
};
