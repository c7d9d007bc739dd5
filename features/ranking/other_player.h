#pragma once
#include "battle/opponent.h"
#include "ui/cards.h"
#include "ui/images_icon.h"

// Another player and their team, as the opponent in a battle or in a battle record.
struct CArenaMatchData {
    std::int64_t PlayerPK = 0;
    std::string PlayerName{};
    int PlayerLevel = 0, PlayerRank = 0, PlayerWinCount = 0, user_s_rank = 0;  // user_s_rank: in the arena's season
    int FormationTap = 0, FormationLevel = -1;                                 // the board's type and level
    int LeaderCode = 0, LeaderLevel = 0;
    MatchFormation DuelUserSoldier{};
};

// Shows a player's name and level, their board, and where their soldiers stand on it. A "Btn_Info", which is optional,
// leads to the player's soldiers. arena_char_info.txt is an example of a layout; "include opponent_formation" makes the
// field.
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

// Shows a team's first five soldiers side by side, "Char_Icon0" to "Char_Icon4". A tap on one shows its details.
class PlayerTeam : public Piece {
public:
    PlayerTeam(Ref<Object> object) { put(std::move(object)); }
    void set(const MatchFormation& team);

private:
    Pieces<ItemCard, 5> MemSoldier = at("Char_Icon{}");
};
