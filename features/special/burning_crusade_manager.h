#pragma once
#include <array>

#include "engine/singleton.h"
#include "protocol/records.h"

// The week of the crusade: how far the player has come, and who waits at the next stage. The server tells all of it.
class CBurningCrusadeManager : public CSingleton<CBurningCrusadeManager> {
public:
    int MemClearDunCode = 0, MemOpenBox = 0;  // the last stage won and the last box opened this week; 0: none
    int MemRecoveryCnt = 0;                   // healings that were paid for
    std::array<std::int32_t, 3> MemItem{};    // pieces of each puzzle
    void SetData(const SBurningCrusade& told);
    void SetMaterial(const SEventMaterialItemData& told);
    bool IsHellOpen() const;  // a stage or a box from Monday to today is still to be had

    std::uint32_t MemProgDun = 5000001;            // the stage that is being fought, of seven
    int MemSelectBox = 0;                          // the box that is being opened
    int MemRewardItemType = 0, MemRewardGold = 0;  // of the last battle that was won: a puzzle's number, from 1

    struct CBurningCrusadeEnemyData {
        SBurningCrusadeAtk UserData;
        std::vector<SBurningCrusade_Soldier> SoldierData;
        std::vector<Defence_SoldierItemData> ItemData;
    };
    CBurningCrusadeEnemyData MemBCEnemyData;
    void SetMatchData(const C2G_BURNINGCRUSADE_MATCH_ACK& match);
    void applyWounds() const;  // to the soldiers, who are made anew when the player's data come again

private:
    std::vector<SBurningCrusadeChar> wounds;
};
inline CBurningCrusadeManager& crusade() { return CBurningCrusadeManager::GetInst(); }
