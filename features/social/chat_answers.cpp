#include "app/frame_manager.h"
#include "app/news.h"
#include "engine/prefs.h"
#include "engine/web.h"
#include "features/social/chat_manager.h"
#include "features/social/requests.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
// The server forgets the player's channel when the connection is lost, so a new one is requested. An open chat window
// has already done that.
void joinAgain() {
    if (!chat().MemIsSelectChannel && !windows().isOpen("CGUIChatting")) SendChatChannel();
}
const Listener reconnected{News::reconnected, joinAgain, 1};

bool sceneHasChat() {
    using enum Common::eSceneID;
    constexpr Common::eSceneID scenes[] = {Frame_Lobby, Frame_Town_0,  Frame_Battle,
                                           Frame_Arena, Frame_Warfare, Frame_Raid};
    return std::ranges::count(scenes, frames().GetNowSceneID());
}

const Answer<C2G_CHAT_CHANNEL_SETTING_ACK> channel{[](const auto& ack) { chat().SetChannel(ack); }};

const Answer<C2G_CHAT_MESSAGE_ACK> line{[](const auto& ack) {
    if (sceneHasChat()) chat().ReceivePacket(ack);
}};

const Answer<C2G_GUILDCHAT_MESSAGE_ACK> guildLine{[](const auto& ack) {
    if (sceneHasChat()) chat().ReceivePacket_GuildChat(ack);
}};

const Answer<C2G_USER_DATA_GUILDMESSAGE_ACK> guildLinesBefore{
    [](const auto& ack) { chat().SetGuildChatUserLoad(ack); }};

const Answer<C2G_REQUEST_GUILDMESSAGE_ACK> guildHistory{
    [](const auto& ack) { chat().SetGuildChat(ack); },
    [](const auto& ack) {
        const bool nothingNew = ack.Result == ERR_GUILDCHAT_NORESULT || ack.Result == ERR_GUILDCHAT_LASTNOCHANGE;
        nothingNew ? chat().RenderChat() : showRefusal(ack.Result);
    }};

const Answer<C2G_SYSTEM_MESSAGE_ACK> systemNotice{[](const auto& ack) {
    if (ack.MessageType == 1) chat().Type1TextInput(ack.Message.value_or(""), ack.FontSize);
    if (ack.MessageType == 2) chat().Type2TextInput(ack.Message.value_or(""), ack.FontSize);
}};

const Answer<C2G_REVIEW_ACK> reviewed{[](const auto& ack) {
    CPlayerManager::GetInst().PlayerFreeCash(ack.Cash);
    if (server().awaited) Web::browse(GetString(2814));  // only on request, or a server could open any number of pages
    Prefs::set(server().GetAccountID() + "_Review", 1000000);  // 1000000: the player has reviewed the game
}};
}
