#include "features/raid/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void SendGetRaidBossList() { sayNotBuiltYet("raids"); }
void SendGetRaidBossRoomInfo(std::int64_t) { sayNotBuiltYet("raids"); }
void SendRaidBattleStart(std::int64_t) { sayNotBuiltYet("raids"); }
void SendRaidBattleEnd(int) { sayNotBuiltYet("raids"); }
void SendRaidGetReward(std::int64_t) { sayNotBuiltYet("raids"); }
