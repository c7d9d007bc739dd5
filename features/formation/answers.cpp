#include "net/answer.h"
#include "net/notice.h"
#include "player/soldier_data_manager.h"

namespace {
// The popup only sends requests that can succeed, so a refusal isn't shown.
const Answer<C2G_BOARD_LEVELUP_ACK> boardLevel{[](const auto& ack) {
                                                   if (roster().FomationLevelUpDate(ack)) notice(1843, 5470);
                                               },
                                               [](const auto&) {}};
}
