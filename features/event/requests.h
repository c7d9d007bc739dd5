#pragma once

// Requests to the server about events.
void SendEventType1(int index);
void SendEventType2(int level);
void SendRollete();
void SendGoogleQuestClear();
void SendGrowPackageReward(int level);
void SendEventDunReward(int code);
