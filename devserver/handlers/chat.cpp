#include "devserver/handler.h"

namespace Server {
namespace {
// Who names no channel gets the first.
C2G_CHAT_CHANNEL_SETTING_ACK join(World&, Session& session, const C2G_CHAT_CHANNEL_SETTING_REQ& request) {
    session.channel = std::max(1, request.Channel);
    return {.Channel = session.channel};
}

// The line goes to all in the channel; to its writer as the answer.
C2G_CHAT_MESSAGE_ACK say(World& world, Session& session, const C2G_CHAT_MESSAGE_REQ& request) {
    const C2G_CHAT_MESSAGE_ACK line{
        .MessageType = 1,
        .ChatMsg = world.user(session.user).own().nickname.value_or("") + "\r\n" + request.ChatMsg.value_or("")};
    for (auto* other : world.sessions)
        if (other != &session && other->user && other->channel && other->channel == session.channel) other->send(line);
    return line;
}

const Handler handlers[] = {{join, Session::State::inGame}, {say, Session::State::inGame}};
}
}
