#pragma once
#include "battle/opponent.h"
#include "ui/cards.h"
#include "ui/images_icon.h"

// Another player and their team: the opponent of a battle, or of a record.
struct CArenaMatchData {
    std::int64_t PlayerPK = 0;
    std::string PlayerName{};
    int PlayerLevel = 0, PlayerRank = 0, PlayerWinCount = 0, user_s_rank = 0;
    int FormationTap = 0, FormationLevel = -1;  // its board
    int LeaderCode = 0, LeaderLevel = 0;
    MatchFormation DuelUserSoldier{};
};

// Who they are, and where their soldiers stand on which board. Where the layout has "Btn_Info", it visits them. See
// arena_char_info.txt; "include field_cards" is the field.
class PlayerBoard : public Piece {
public:
    PlayerBoard(Ref<Object> object) { put(std::move(object)); }
    void set(const CArenaMatchData& player);

private:
    Ref<UIImagesIcon> MemFormationIcon = at("FormationName/Mark");
    Ref<Label> MemFormationName = at("FormationName/Label");
    Pieces<ItemCard, 9> MemPlaces = at("Field/Char{}");
    Ref<Label> MemLevel = at("Level");
    Ref<Label> MemName = at("Name");
};

// Their first five soldiers side by side, "Char_Icon0" to "Char_Icon4". A tap tells more of one.
class PlayerTeam : public Piece {
public:
    PlayerTeam(Ref<Object> object) { put(std::move(object)); }
    void set(const MatchFormation& team);

private:
    Pieces<ItemCard, 5> MemSoldier = at("Char_Icon{}");
};
