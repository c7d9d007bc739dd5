#pragma once

// Requests to the server about events.
void SendEventType1(int index);  // exchanges the event's coins for the gift with this number, from 1
void SendEventType2(int level);  // takes the reward for a player level
void SendRollete();              // spins the wheel of fortune
void SendGrowPackageReward(int level);
void SendEventDunReward(int code);  // takes the reward for winning some festival stages; code: the id of this goal

// Not called by the game:
void SendGoogleQuestClear();  // takes the reward for a quest of the phone's platform
