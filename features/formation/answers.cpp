#include "net/answer.h"
#include "player/soldier_data_manager.h"

namespace {
// The popup lets the player ask only for what can be had, so a refusal is not shown.
const Answer<C2G_BOARD_LEVELUP_ACK> boardLevel{[](const auto& ack) { roster().FomationLevelUpDate(ack); },
                                               [](const auto&) {}};
}
