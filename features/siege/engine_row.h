#pragma once
#include "features/siege/match_data.h"
#include "ui/cards.h"

// "include engine_row": the four engines of a town, "Unit_0" to "Unit_3".
class EngineRow : public Piece {
public:
    using Tapped = std::function<void(const CServerMatchUnitData&)>;

    EngineRow(Ref<Object> object) { put(std::move(object)); }
    void set(const MatchEngines& engines, const Tapped& tapped = {});

private:
    Pieces<ItemCard, 4> MemUnits = at("Unit_{}");
};
