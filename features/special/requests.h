#pragma once
#include <cstdint>
#include <vector>

#include "protocol/records.h"

// Requests about weekly dungeons, towers, hell stages and the crusade. `dungeon` is the id of a stage, and `seconds`
// the length of the battle. `win` is 1 for a victory; for a defeat it is 2 in weekly dungeons, and 0 in towers.
void SendWeekDunEnter(int dungeon);
void SendClearWeekDun(int dungeon, int win, const std::vector<std::int64_t>& soldiers, int seconds);
void SendDestinyTowerEnter(int dungeon);
void SendClearDestinyTower(int win, const std::vector<std::int64_t>& soldiers, int seconds);
void HellDungeonCountInit();           // restores today's tries at the hell stages, for crystals
void SendWeekDunOpenEnter(int index);  // pays to open a closed weekly dungeon; index: its number, from 1
void VevuveTowerStart(const std::vector<std::int64_t>& soldiers);
void SendVevuveStarReward(int code);
void VevuveRankingView();
void SendBurningCrusadeEnter();
void SendBurningCrusadeMatch();
void SendBurningCrusadeBoxOpen();
void SendBurningCrusadeRecovery();
// Reports a battle of the crusade. `battleReward` is 0 for a victory, 1 for a defeat.
void SendBurningCrusadeReward(int battleReward, const std::vector<SBurningCrusadeChar>& mine,
                              const std::vector<SBurningCrusadeChar>& enemies);
void SendBurningCrusadeRewardPuzzle(int index);
