#pragma once
#include "engine/widgets.h"

namespace Common {
enum class ShopCostType;
}

// The layout "include price": a currency's icon and an amount, centred together in a pill, a button or a card.
//   Price MemCost = at("Body/Button/Price");   MemCost.set(Price::gold, cost, gold >= cost);
class Price : public Piece {
public:
    enum Icon {  // numbers of pictures
        none = -1,
        keys = 3,
        gold,
        crystals,
        honor,
        aurelLight = 17,
        tickets = 80,
        gallons = 83,
        arenaMedals = 392,
        trophies = 423
    };
    static Icon iconOf(Common::ShopCostType currency);  // none for real money

    Price() = default;
    Price(Ref<Object> object) { put(std::move(object)); }

    void set(int icon, std::int64_t amount, bool affordable = true);  // "1,200"; red if the player can't afford it
    void set(int icon, std::string_view text);                        // "Free", "-5", "¥120"

private:
    Ref<Picture> icon_ = at("Icon");
    Ref<Label> label_ = at("Label");
};
