#include "devserver/chat.h"

#include "devserver/bots.h"
#include "devserver/guild.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/text.h"

namespace Server {
namespace {
constexpr int firstChannel = 1;
constexpr int lastChannelText = 2719;          // id of the text with the number of the last channel
constexpr int reviewReward = 50;               // crystals
constexpr std::uint32_t minAnnouncedRank = 5;  // of a soldier, or grade of an item
// A player can send this many lines at once, and then one a second. More would delay the games that get them, since a
// game handles one message per frame.
constexpr int maxLinesAtOnce = 5;

C2G_CHAT_MESSAGE_ACK lineOf(const User& writer, const std::string& text) {
    return {.MessageType = 1, .ChatMsg = writer.own().nickname.value_or("") + "\r\n" + text};
}

void sendToChannel(World& world, int channel, const C2G_CHAT_MESSAGE_ACK& line, const Session* except = nullptr) {
    for (auto* session : world.sessions)
        if (session != except && session->user && session->channel == channel) session->send(line);
}

// Channel -1 stands for the first one.
C2G_CHAT_CHANNEL_SETTING_ACK join(World&, Session& session, const C2G_CHAT_CHANNEL_SETTING_REQ& request) {
    const int channel = request.Channel == -1 ? firstChannel : request.Channel;
    require(channel >= firstChannel && channel <= rule(lastChannelText), ERR_CHAT_CHANNEL_MAX_USER);
    return {.Channel = session.channel = channel};
}

const EachSecond reduceRecentLines{[](World& world) {
    for (auto* session : world.sessions) session->recentLines = std::max(session->recentLines - 1, 0);
}};

// Sends a line to all others in the channel. The writer gets it as the response.
C2G_CHAT_MESSAGE_ACK say(World& world, Session& session, const C2G_CHAT_MESSAGE_REQ& request) {
    countLine(session);
    const auto line = lineOf(world.users().at(session.user), checkedText(request.ChatMsg, longestChatLine));
    if (session.channel) sendToChannel(world, session.channel, line, &session);
    return line;
}

C2G_REVIEW_ACK review(World& world, User& user, const C2G_REVIEW_REQ&) {
    require(!std::exchange(user.own().review, 1), ERR_REVIEW_RECEIPT);
    return {.Review = 1, .Cash = grant(world, user, {Goods::crystals, reviewReward}).total};
}

const Handler handlers[] = {{join, Session::State::inGame}, {say, Session::State::inGame}, review};

// Announces rare gains in all channels.
const Announced announceInChat{[](World& world, const User& user, Gain how, std::int32_t code, std::int32_t stage) {
    constexpr const char* keys[] = {"SOLDIER_GET_COMBINE", "SOLDIER_GET_DUNGEON", "SOLDIER_GET_EVOLUTION",
                                    "SOLDIER_GET_WAKEUP",  "SOLDIER_GET_SUMMON",  "ITEM_GET_DUNGEON",
                                    "ITEM_GET_ADVANCE",    "ITEM_GET_PRODUCE",    "ITEM_GET_SUMMON"};
    if ((how < Gain::ITEM_GET_DUNGEON ? soldierKind(code).MemRank : itemKind(code).Grade) < minAnnouncedRank) return;
    const C2G_CHAT_MESSAGE_ACK line{.MessageType = 2,
                                    .ChatMsg = fmt::format("{}\r\n{}\r\n{}\r\n{}", user.own().nickname.value_or(""),
                                                           keys[static_cast<int>(how)], stage, code)};
    for (auto* session : world.sessions)
        if (session->user && session->channel) session->send(line);
}};
}

void countLine(Session& session) { require(++session.recentLines <= maxLinesAtOnce, ERR_CHAT_BAN); }

BotTalk::BotTalk(std::uint64_t seed) : dice(seed) {
    static const auto all = nlohmann::json::parse(serverContent("talk.json"), nullptr, true, true);
    lines = all;
    for (auto& kind : lines)
        for (auto& list : kind)
            for (int i = 1; i < std::ssize(list); ++i) std::swap(list[i], list[dice.between(0, i)]);
}

// Draws a line from the first half of the list, and moves it to the end, so that it isn't repeated soon.
std::string BotTalk::line(const char* kind, const std::string& name) {
    auto& all = lines.at(kind).at(lengthOf(name) == name.size() ? "en" : "ja");
    const int place = dice.between(0, (static_cast<int>(all.size()) - 1) / 2);
    const std::string said = all.at(place);
    all.erase(place);
    all.push_back(said);
    return said;
}

void Chatter::run(World& world) {
    if (world.now < next) return;
    const bool first = std::exchange(next, world.now + std::chrono::seconds(talk.dice.between(30, 90))) == DateTime();
    if (first || world.sessions.empty()) return;
    talkInGuilds(world, talk);
    const auto speaker = talk.dice.pick(bots());
    if (!world.findUser(speaker.pk)) return;
    world.transact([&] {
        auto& one = world.user(speaker.pk);
        one.own().last_access_time = world.now;
        sendToChannel(world, firstChannel, lineOf(one, talk.line("chat", speaker.name)));
    });
}

}
