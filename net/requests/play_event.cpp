#include "net/server_manager.h"

void ServerManager::SendEventType1(int index) { Ask(C2G_PLAY_EVENT_AUREL_PIECE_REWARD_REQ{.Index = index}); }
void ServerManager::SendEventType2(int level) { Ask(C2G_PLAY_EVENT_LEVEL_UP_REWARD_REQ{.Level = level}); }
void ServerManager::SendRollete() { Ask(C2G_PLAY_EVENT_SPIN_ROLLETE_REQ{.Spin = 1}); }
void ServerManager::SendGoogleQuestClear() { Send(C2G_GOOGLE_QUEST_REWARD_REQ{.Index = 1}); }

void ServerManager::SendGrowPackageReward(int level) {
    Ask(C2G_GROW_PACKAGE_REWARD_REQ{.Level = static_cast<std::uint8_t>(level)});
}

void ServerManager::SendEventDunReward(int code) {
    Ask(C2G_PLAY_EVENT_DUNGEON_REWARD_REQ{.Index = static_cast<std::uint8_t>(code)});
}
