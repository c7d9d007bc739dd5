#include "net/server_manager.h"

void ServerManager::SendVelmora_Reward() { Ask(C2G_ACHIEVEMENT_VELMORA_REWARD_REQ{.Check = 1}); }
