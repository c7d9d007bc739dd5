#include "net/answer.h"
#include "player/player_manager.h"

namespace {
const Answer<C2G_USER_TUTORIAL_ACK> tutorial{
    [](const auto& ack) { CPlayerManager::GetInst().MemPlayerData.Tutorial = ack.SideTutorial; }};
}
