#pragma once
#include "engine/widgets.h"

// Counts the coins that are picked up in a battle. Layouts add it by "include coin_counter".
class CoinCounter : public Piece {
public:
    void collect(vec3 from, int amount);  // a coin flies here from a place on the field, and is added shortly after
    void add(int amount);
    void Update();

private:
    struct MoneyData {
        int MemMoney = 0;
        float MemSec = 0.8f;  // seconds of game time until it is added
    };

    Ref<Label> label = at("");
    Ref<Object> icon = at("img");
    std::vector<MoneyData> waiting;
    int count = 0;
};
