#pragma once

// Requests the reward of one of the guide's quests.
void SendTutorialComplete(int index);
