#pragma once
#include "engine/widgets.h"
#include "protocol/records.h"

// "include battle_guild": one of today's two guilds and the result of its last battle, on a card of 380x262.
class GuildPanel : public Piece {
public:
    struct TextIds {  // ids of the texts around its numbers
        int place, won, lost, drawn, points;
        std::array<int, 3> results;  // defeat, victory, draw
        int below;                   // before the number below the result
    };
    void set(const SGuildBattleInfo& guild, const TextIds& texts, int below);
    void showResult(bool on) { MemVictory->show(on); }

private:
    Ref<Picture> MemIcon = at("Icon");
    Ref<Label> MemName = at("Icon/Label_Name"), MemRank = at("Icon/Label_Rank");
    Ref<Label> MemScore = at("Info/Label_1/Label_Number"), MemPoint = at("Info/Label_2/Label_Number");
    Ref<Object> MemVictory = at("Victory");
    Ref<Picture> MemRibbon = at("Victory/Ribbon");
    Ref<Label> MemResult = at("Victory/Label_Victory"), MemBelow = at("Victory/Label_Info");
};
