#pragma once
#include "features/siege/match_data.h"
#include "ui/cards.h"

// "include town_engines": the four engines of a town, "Unit_0" to "Unit_3".
class TownEngines : public Piece {
public:
    using Tapped = std::function<void(const CServerMatchUnitData&)>;

    TownEngines(Ref<Object> object) { put(std::move(object)); }
    void set(const MatchEngines& engines, const Tapped& tapped = {});

private:
    Pieces<ItemCard, 4> MemUnits = at("Unit_{}");
};
