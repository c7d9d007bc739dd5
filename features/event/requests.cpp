#include "features/event/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"

void SendEventType1(int index) { server().Ask(C2G_PLAY_EVENT_AUREL_PIECE_REWARD_REQ{.Index = index}); }
void SendEventType2(int level) { server().Ask(C2G_PLAY_EVENT_LEVEL_UP_REWARD_REQ{.Level = level}); }
void SendRollete() { server().Ask(C2G_PLAY_EVENT_SPIN_ROLLETE_REQ{.Spin = 1}); }
void SendGoogleQuestClear() { server().Send(C2G_GOOGLE_QUEST_REWARD_REQ{.Index = 1}); }

void SendGrowPackageReward(int level) {
    server().Ask(C2G_GROW_PACKAGE_REWARD_REQ{.Level = static_cast<std::uint8_t>(level)});
}

void SendEventDunReward(int code) {
    server().Ask(C2G_PLAY_EVENT_DUNGEON_REWARD_REQ{.Index = static_cast<std::uint8_t>(code)});
}
