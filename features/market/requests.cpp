#include "features/market/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"

void SendVelmora_Reward() { server().Ask(C2G_ACHIEVEMENT_VELMORA_REWARD_REQ{.Check = 1}); }
