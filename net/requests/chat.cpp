#include "net/server_manager.h"
#include "protocol/records.h"

// Chat never keeps the player waiting.
void ServerManager::SendChatChannel(int channel) { Send(C2G_CHAT_CHANNEL_SETTING_REQ{.Channel = channel}); }
void ServerManager::SendChat(const std::string& message) {
    Send(C2G_CHAT_MESSAGE_REQ{.ChatMsg = message, .SendType = 0});
}
void ServerManager::SendGuildChatting(const std::string& message) {
    Send(C2G_GUILDCHAT_MESSAGE_REQ{.ChatMsg = message, .SendType = 1});
}

void ServerManager::SendRequestGuildChat(std::int64_t sequence) {
    Ask(C2G_REQUEST_GUILDMESSAGE_REQ{.ChatSeq = sequence, .Check = 1});
}
