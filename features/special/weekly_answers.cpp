// Responses about the weekly dungeons that the player has paid to open.
#include "features/special/week_dungeon_mngr.h"
#include "net/answer.h"
#include "player/player_manager.h"

namespace {
const Answer<C2G_USER_DATA_ANCIENTTEMPLE_ACK> weeklyOpenings{[](const auto& ack) {
    weekly().MemSerCloseTime.clear();
    for (auto& temple : ack.AnCientTempleList) weekly().SetCloseTime(temple.map_index, temple.closetime);
}};

const Answer<C2G_ANCIENTTEMPLE_OPEN_ACK> weeklyOpened{[](const auto& ack) {
    CPlayerManager::GetInst().DG_Ticket(ack.Change_DGTICKET);
    weekly().SetCloseTime(ack.Map_Index, ack.CloseTime);
}};
}
