#pragma once
#include <array>

#include "engine/singleton.h"
#include "features/ranking/other_player.h"

// The week of the crusade: how far the player has come, and who waits at the next stage. The server tells all of it.
class CBurningCrusadeManager : public CSingleton<CBurningCrusadeManager> {
public:
    int MemClearDunCode = 0, MemOpenBox = 0;  // the last stage won and the last box opened this week; 0: none
    int MemRecoveryCnt = 0;                   // healings that were paid for
    std::array<std::int32_t, 3> MemItem{};    // pieces of each puzzle
    void SetData(const SBurningCrusade& told);
    void SetMaterial(const SEventMaterialItemData& told);
    bool IsHellOpen() const;  // a stage or a box from Monday to today is still to be had

    std::uint32_t MemProgDun = 5000001;  // the stage that is being fought, of seven

    // The opponent, with what is left of each of his soldiers, and the wounds of the player's own.
    CArenaMatchData MemBCEnemyData;
    void SetMatchData(const C2G_BURNINGCRUSADE_MATCH_ACK& match);
    bool matchIsOver() const;  // in a new week somebody else waits, and everybody is whole
    void applyWounds() const;  // to the soldiers, who are made anew when the player's data come again
    void healed(const C2G_BURNINGCRUSADE_RECOVERY_ACK& ack);

    // What the last battle has brought. It is the player's before any window shows it.
    int MemRewardItemType = 0;  // a puzzle's number, from 1
    int MemRewardGold = 0, MemRewardPieces = 0;
    void fought(const C2G_BURNINGCRUSADE_REWARD_ACK& ack);
    int found(int kind, int total);  // pieces of this puzzle; tells how many are new

private:
    DateTime matchEnds{DateTime::last};  // with its week
    std::vector<SBurningCrusadeChar> wounds;
};
inline CBurningCrusadeManager& crusade() { return CBurningCrusadeManager::GetInst(); }
