// The response when the player has bought new tries at the hell stages.
#include "features/dungeon/dungeon_data_mgr.h"
#include "net/answer.h"
#include "player/player_manager.h"

namespace {
// The response contains only the new number of earned crystals. The rest of the price was paid with bought ones.
void triesBought(const C2G_HELL_DUNGEON_INIT_ACK& ack) {
    auto& manager = CPlayerManager::GetInst();
    const int earnedPaid = player().FreeCash - ack.ChangeCash;
    const int boughtPaid = std::max(dungeons().HellDungeonInitMoney - earnedPaid, 0);
    manager.PlayerBuyCash(player().BuyCash - boughtPaid);
    manager.PlayerFreeCash(ack.ChangeCash);
    dungeons().resetHell(ack.NextSpendCash, ack.HallInitCount);
}
const Answer<C2G_HELL_DUNGEON_INIT_ACK> reset{triesBought};
}
