#pragma once
#include <array>

#include "engine/singleton.h"
#include "features/ranking/other_player.h"

// The crusade, which has one stage for each day of the week: the player's progress, and the opponent at the next stage.
class CBurningCrusadeManager : public CSingleton<CBurningCrusadeManager> {
public:
    int MemClearDunCode = 0, MemOpenBox = 0;  // the last stage won and the last box opened this week; 0: none
    int MemRecoveryCnt = 0;                   // healings that the player has paid for today
    std::array<std::int32_t, 3> MemItem{};    // pieces of each puzzle
    void SetData(const SBurningCrusade& data);
    void SetMaterial(const SEventMaterialItemData& data);
    bool IsHellOpen() const;  // true: a stage or a box from Monday to today hasn't been won or opened yet

    std::uint32_t MemProgDun = 5000001;  // the stage that is being fought, one of seven

    // The opponent, and the hit points that earlier battles have left to the soldiers of both sides.
    CArenaMatchData MemBCEnemyData;
    void SetMatchData(const C2G_BURNINGCRUSADE_MATCH_ACK& match);
    bool matchIsOver() const;  // true: a new week has begun, with another opponent, and all soldiers are healed
    void applyWounds() const;  // sets the hit points of the player's soldiers; needed whenever these are loaded again
    void applyHealing(const C2G_BURNINGCRUSADE_RECOVERY_ACK& ack);

    // The rewards of the last battle. They are credited to the player before any window shows them.
    int MemRewardItemType = 0;  // a puzzle's number, from 1
    int MemRewardGold = 0, MemRewardPieces = 0;
    void applyResult(const C2G_BURNINGCRUSADE_REWARD_ACK& ack);
    int updatePieces(int kind, int total);  // stores the total of pieces of this puzzle; returns how many are new

private:
    DateTime matchEnds{DateTime::last};       // end of the week
    std::vector<SBurningCrusadeChar> wounds;  // the hit points left to the player's soldiers, in percent
};
inline CBurningCrusadeManager& crusade() { return CBurningCrusadeManager::GetInst(); }
