#pragma once

// Sells the player more places for soldiers or items, for crystals: `SlotPurchase::items.offer();`
class SlotPurchase {
public:
    static const SlotPurchase soldiers, items;

    int places() const;     // places that the player has
    int maxPlaces() const;  // highest number of places
    int price() const;      // of the next purchase, in crystals
    void offer() const;     // asks the player, then buys

    // The number of cells in a list that shows all places, followed by at least one that can be bought.
    int cells(int perLine) const { return (places() / perLine + 1) * perLine; }

private:
    explicit constexpr SlotPurchase(bool forItems) : forItems(forItems) {}
    void SoltExtendBtn() const;

    bool forItems;
};
