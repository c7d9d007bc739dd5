#pragma once
#include "data/tables.h"
#include "features/soldier/look_at.h"
#include "ui/cards.h"
#include "ui/get_item_popup.h"

// Who waits in a stage, or what may be found there: a row of cards, each explained by a tap.
//   StageCards MemMonsters = at("Body/Grid_Soldier");   MemMonsters.monsters(stage);
class StageCards : public Piece {
public:
    StageCards(Ref<Object> grid) { put(std::move(grid)); }

    void monsters(const DungeonBase& stage) { fill(stage.MemCharReward, Reward::soldier, LookAt::soldierKind); }
    void finds(const DungeonBase& stage) {
        using enum CNGUIGetItemPopup::Kind;
        const auto kind = stage.Type == Common::eMapType::Hell ? HellFind : DungeonFind;
        fill(stage.MemItemReward, Reward::dungeon,
             [kind](int index) { CNGUIGetItemPopup::show(kind, static_cast<std::uint32_t>(index)); });
    }

private:
    void fill(const auto& codes, auto reward, auto tapped) {
        int used = 0;
        for (const auto code : codes) {
            if (code <= 0 || used == cards.size()) continue;  // some tables fill up with zeros
            auto& card = cards[used++];
            card.show();
            card.set(reward(code));
            card.onClick([=] { tapped(code); });
        }
        for (; used < cards.size(); ++used) cards[used].show(false);
        object().get<Grid>()->arrange();
    }

    Pieces<ItemCard, 6> cards = at("icon{}");
};
