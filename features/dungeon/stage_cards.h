#pragma once
#include "data/tables.h"
#include "features/soldier/look_at.h"
#include "ui/cards.h"
#include "ui/get_item_popup.h"

// A row of cards for a stage's monsters, or for what may be found there. A tap on a card shows the details.
//   StageCards MemMonsters = at("Body/Grid_Soldier");   MemMonsters.showMonsters(stage);
class StageCards : public Piece {
public:
    StageCards(Ref<Object> grid) { put(std::move(grid)); }

    void showMonsters(const DungeonBase& stage) { fill(stage.MemCharReward, Reward::soldier, LookAt::soldierKind); }
    void showItems(const DungeonBase& stage) {
        using enum CNGUIGetItemPopup::Kind;
        const auto kind = stage.Type == Common::eMapType::Hell ? HellFind : DungeonFind;
        fill(stage.MemItemReward, Reward::dungeon,
             [kind](int index) { CNGUIGetItemPopup::show(kind, static_cast<std::uint32_t>(index)); });
    }

    // Shows a card for each code above 0. `reward` turns a code into a Reward, `tapped` is called with the code.
    void fill(const auto& codes, auto reward, auto tapped) {
        count = 0;
        for (int i = 0; i < cards.size(); ++i) {
            cards[i].show(i < std::ssize(codes) && codes[i] > 0);  // some table rows are padded with zeros
            if (!cards[i].shown()) continue;
            ++count;
            cards[i].set(reward(codes[i]));
            cards[i].onClick([tapped, code = codes[i]] { tapped(code); });
        }
        object().get<Grid>()->arrange();
    }
    int count = 0;  // number of visible cards

private:
    Pieces<ItemCard, 6> cards = at("icon{}");
};
