#pragma once
#include <cstdint>
#include <vector>

// Requests about the story's stages.
void SendDungeonEnterReq(int dungeon, std::int64_t friendUser, const std::vector<std::int64_t>& soldiers);
// Reports the end of a battle. After a defeat, `star` is 0.
void DungeonClearReward(int dungeon, int star, int seconds, std::int64_t friendUser,
                        const std::vector<std::int64_t>& soldiers, bool win);
void SendDunPlayInfo(int type, int dungeon, int kills);
void SendStarReward(int code);
