#pragma once
#include "engine/widgets.h"

// Counts the coins that are picked up in a battle: "include coin_counter".
class CoinCounter : public Piece {
public:
    void collect(vec3 from, int amount);  // a coin flies here from a place of the field, and counts a little later
    void add(int amount);
    void Update();

private:
    struct MoneyData {
        int MemMoney = 0;
        float MemSec = 0.8f;  // of game time, until it counts
    };

    Ref<Label> label = at("");
    Ref<Object> icon = at("img");
    std::vector<MoneyData> waiting;
    int count = 0;
};
