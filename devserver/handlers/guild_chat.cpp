// The chat of a guild.
#include "devserver/chat.h"
#include "devserver/guild.h"
#include "devserver/handler.h"
#include "devserver/text.h"

namespace Server {
namespace {
// Returns the lines after this number, without those of players who were deleted.
std::vector<SGuildChat> linesAfter(const World& world, const Guild& guild, Key number) {
    std::vector<SGuildChat> lines;
    for (auto& line : guild.lines)
        if (const auto* writer = world.findUser(line.writer); writer && line.number > number)
            lines.push_back({guild.pk, line.number, writer->own().nickname, line.text, line.time});
    return lines;
}

const Loaded sendGuildChat{[](World& world, User& user) {
    const auto* guild = findGuildOf(world, user.pk());
    if (!guild || guild->lines.empty()) return;
    world.send(user, C2G_USER_DATA_GUILDMESSAGE_ACK{guild->lines.back().number, linesAfter(world, *guild, 0)});
}};

C2G_GUILDCHAT_MESSAGE_ACK sayToGuild(World& world, Session& session, const C2G_GUILDCHAT_MESSAGE_REQ& request) {
    countLine(session);
    const auto& user = *world.findUser(session.user);
    auto& guild = guildOf(world, user);
    return addChatLine(world, guild, user.pk(), checkedText(request.ChatMsg, longestChatLine));
}

C2G_REQUEST_GUILDMESSAGE_ACK guildChatLines(World& world, User& user, const C2G_REQUEST_GUILDMESSAGE_REQ& request) {
    const auto& guild = require(findGuildOf(world, user.pk()), ERR_GUILD_NOT_JOIN);
    require(!guild.lines.empty(), ERR_GUILDCHAT_NORESULT);
    const auto lines = linesAfter(world, guild, request.ChatSeq);
    require(!lines.empty(), ERR_GUILDCHAT_LASTNOCHANGE);
    return {.NewSeq = lines.back().seq, .ChatMsg = lines};
}

const Handler handlers[] = {{sayToGuild, Session::State::inGame}, guildChatLines};
}
}
