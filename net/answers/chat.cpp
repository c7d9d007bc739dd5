#include "features/social/chat_manager.h"
#include "net/answer.h"

namespace {
const Answer<C2G_CHAT_CHANNEL_SETTING_ACK> channel{[](const auto& ack) { CChatManager::GetInst().SetChannel(ack); }};
}
