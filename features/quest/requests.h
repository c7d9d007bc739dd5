#pragma once
#include <cstdint>

// What is asked of the server: quests, achievements, and the gifts of each day.
void SendGetAchievementResult(std::int64_t achievement);
void SendQuestComplete(int quest);
void SendAccessTimeReward(int index);
void SendTRKeyReward(int index);
void SendNewUserReward(int index);
void SendReturnUserReward(int index);
