#pragma once
#include <cstdint>

// Requests to the server about quests, achievements and daily gifts.
void SendGetAchievementResult(std::int64_t achievement);
void SendQuestComplete(int quest);
void SendAccessTimeReward(int index);
void SendTRKeyReward(int index);
void SendNewUserReward(int index);
void SendReturnUserReward(int index);
