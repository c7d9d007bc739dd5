#pragma once
#include "protocol/records.h"
#include "ui/cards.h"

// "include rank_bar": a player in a ranking, 770x94.
class CGUIArenaUI_Ready_RankBar : public Row {
public:
    // A tier of -1 is not shown.
    void SetData(const ArenaData& player, int rank, int tierIcon = -1);

private:
    Ref<Label> MemOtherRank = at("Rank_Number/Label_All");
    Pieces<Ref<Label>, 3> MemRankNum{at("Rank_Number/Label_{}"), 1};
    ItemCard MemCharIcon = at("Char_Icon");
    Ref<Label> MemNameTxt = at("Name_Text");
    Ref<Label> MemRankPoint = at("Score_Text");
    Ref<Picture> MemMarkIcon = at("Mark_Icon");
    Ref<Object> MemFRBtn = at("Icon_Home");
};

// Asks for another player's soldiers; the answer shows them in the inventory.
void visitPlayer(std::int64_t pk, std::string name);
