#include "net/answer.h"
#include "net/notice.h"
#include "player/soldier_data_manager.h"

namespace {
// The popup lets the player ask only for what can be had, so a refusal is not shown.
const Answer<C2G_BOARD_LEVELUP_ACK> boardLevel{[](const auto& ack) {
                                                   if (roster().FomationLevelUpDate(ack)) notice(1843, 5470);
                                               },
                                               [](const auto&) {}};
}
