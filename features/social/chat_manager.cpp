#include "features/social/chat_manager.h"

#include "data/limits.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "engine/number.h"
#include "engine/random.h"
#include "features/social/chat_window.h"
#include "features/social/requests.h"
#include "net/notice.h"
#include "net/server_manager.h"

namespace {
constexpr int longestMessage = Limits::chatLine;
constexpr int lastChannelText = 2719;
constexpr int tips[] = {1287, 1288};

struct GainKind {
    std::string_view key;
    bool soldier;
    int phrase;  // id of the words that say how; 0: found in a dungeon
};
constexpr GainKind gainKinds[] = {
    {"SOLDIER_GET_COMBINE", true, 1281}, {"SOLDIER_GET_DUNGEON", true, 0},   {"SOLDIER_GET_EVOLUTION", true, 1282},
    {"SOLDIER_GET_WAKEUP", true, 1286},  {"SOLDIER_GET_SUMMON", true, 1284}, {"ITEM_GET_DUNGEON", false, 0},
    {"ITEM_GET_ADVANCE", false, 1276},   {"ITEM_GET_PRODUCE", false, 1275},  {"ITEM_GET_SUMMON", false, 1274}};

std::vector<std::string> partsOf(std::string_view message) {
    std::vector<std::string> parts;
    for (std::size_t end; (end = message.find("\r\n")) != message.npos; message.remove_prefix(end + 2))
        parts.emplace_back(message.substr(0, end));
    parts.emplace_back(message);
    return parts;
}

// The writer and the text of a message. If no player has written it, the writer's name is a blank.
struct Message {
    std::string nick, text;
};
std::optional<Message> parseMessage(int type, const std::string& message) {
    if (type != CChatData::said && type != CChatData::guild) return Message{" ", message};
    const auto parts = partsOf(message);
    if (parts.size() < 2) return {};
    return Message{parts[0], parts[1]};
}

// Reads a message about something gained: nickname, key, stage and code.
std::optional<CChatData> gainLine(const std::vector<std::string>& parts) {
    if (parts.size() < 4) return {};
    const auto* kind = std::ranges::find(gainKinds, parts[1], &GainKind::key);
    const auto code = parseNumber<std::uint32_t>(parts[3]);
    if (kind == std::end(gainKinds) || !code) return {};

    CChatData line{CChatData::gain, parts[0], " ", " ", "", 0, *code, kind->soldier};
    if (const auto* soldier = kind->soldier ? tables().GetMercenaryData(*code) : nullptr) {
        line.MemGain = soldier->MemName.localized();
        line.MemRank = soldier->MemRank;
    } else if (const auto* item = kind->soldier ? nullptr : tables().GetItemData(*code)) {
        line.MemGain = item->Name.localized();
        line.MemRank = item->Grade;
    } else
        return {};

    if (kind->phrase)
        line.MemWhatorwhere = GetString(kind->phrase);
    else if (const auto* stage = tables().GetDungeonBaseData(parseNumber<std::uint32_t>(parts[2]).value_or(0)))
        line.MemText = stage->DungeonName.localized();
    else
        return {};
    return line;
}

std::optional<CChatData> lineOf(int kind, const std::string& text, const std::string& nick) {
    switch (kind) {
        case CChatData::said:
        case CChatData::guild: return CChatData{kind, nick, text};
        case CChatData::gain: return gainLine(partsOf(text));
        case CChatData::channel: return CChatData{kind, GetString(1272), GetString(1273), text};
        case CChatData::tip: return CChatData{kind, GetString(tips[Random::integer(0, std::ssize(tips))])};
        case CChatData::range:
            return CChatData{kind, filled(GetString(1277), "<c>", GetString(lastChannelText)), GetString(1278)};
        case CChatData::rule: return CChatData{kind, GetString(1279)};
        case CChatData::welcome: return CChatData{kind, GetString(1280)};
        case CChatData::sampleGain: return gainLine({"test", "SOLDIER_GET_COMBINE", "0", "1064"});
        default: return {};
    }
}

// Cuts a message to the longest allowed length, in UTF-16 units, but never inside a character.
std::string cutToLength(const std::string& text) {
    std::size_t end = 0;
    for (int units = 0; end < text.size(); ++end) {
        const auto byte = static_cast<unsigned char>(text[end]);
        if ((byte & 0xC0) != 0x80 && (units += byte < 0xF0 ? 1 : 2) > longestMessage) break;
    }
    return text.substr(0, end);
}
}

std::string CChatManager::CheckBannedWord(std::string text) {
    for (auto& banned : tables().MemBannedWord) text = filled(text, banned.Word, std::string(banned.ChangeWord));
    return text;
}

// The message is shown when the server sends it back.
void CChatManager::InputChatMessage(const std::string& text) const {
    if (text.find_first_not_of(" \u3000") == text.npos) return;  // only blanks
    const auto message = cutToLength(CheckBannedWord(text));
    MemChatMode == guild ? SendGuildChatting(message) : SendChat(message);
}

void CChatManager::InputChannel(std::string_view text) const {
    const auto channel = parseNumber<int>(plainDigits(text));
    if (!channel) return;
    const auto last = GetString(lastChannelText);
    if (*channel >= 1 && *channel <= parseNumber<int>(last))
        SendChatChannel(*channel);
    else
        question(
            854, filled(GetString(1277), "<c>", last), 836, [] {}, 718);
}

void CChatManager::ReceivePacket(const C2G_CHAT_MESSAGE_ACK& ack) {
    if (const auto message = parseMessage(ack.MessageType, ack.ChatMsg.value_or("")))
        AddChat(ack.MessageType, message->text, message->nick);
    RenderChat();
}

void CChatManager::ReceivePacket_GuildChat(const C2G_GUILDCHAT_MESSAGE_ACK& ack) {
    if (const auto message = parseMessage(ack.MessageType, ack.ChatMsg.value_or("")))
        AddGuildChat(message->text, message->nick);
    MemGuildChatIndex = ack.NewSeq;
    RenderChat();
}

// Skips lines that the server has already sent by itself while this request was pending.
void CChatManager::SetGuildChat(const C2G_REQUEST_GUILDMESSAGE_ACK& ack) {
    auto lines = ack.ChatMsg;
    std::erase_if(lines, [this](auto& line) { return line.seq <= MemGuildChatIndex.value_or(-1); });
    addGuildLines(lines);
    RenderTrash();
}

void CChatManager::addGuildLines(const std::vector<SGuildChat>& lines) {
    for (auto& line : lines) {
        AddGuildChat(line.chatmessage.value_or(""), line.nickname.value_or(""));
        MemGuildChatIndex = line.seq;
    }
}

// Adds a line that names the new channel. After a login, the chat window adds the first such line when it is shown.
void CChatManager::SetChannel(const C2G_CHAT_CHANNEL_SETTING_ACK& ack) {
    MemNChannelnum = ack.Channel;
    if (!std::exchange(MemIsSelectChannel, true)) return;
    if (auto* window = CGUIChatting::findListening()) window->SetChannelTitle();
}

// A full history drops its oldest line, and also the oldest one that the window hasn't received yet.
void CChatManager::History::add(const CChatData& line) {
    if (all.size() == MemChatmaxcount) {
        all.pop_front();
        if (!waiting.empty()) waiting.pop_front();
    }
    all.push_back(line);
    waiting.push_back(line);
}

void CChatManager::AddChat(int type_, const std::string& text_, const std::string& nick_) {
    const auto line = lineOf(type_, text_, nick_);
    if (!line) return;
    const bool gain = line->MemType == CChatData::gain;
    (gain ? MemNoticeChatData : MemChatData).add(*line);
    if (gain || MemChatMode != guild) OnDisplay(*line);
}

void CChatManager::AddGuildChat(const std::string& text_, const std::string& nick_) {
    const CChatData line{CChatData::guild, nick_, text_};
    MemGuildChatData.add(line);
    OnDisplay(line);
}

void CChatManager::AllClearChat() {
    MemChatData = MemGuildChatData = MemNoticeChatData = {};
    MemGuildChatIndex.reset();
    MemIsSelectChannel = false;
    if (auto* window = CGUIChatting::findListening()) window->ClearChatList();
}

void CChatManager::GuildChatDataClear() {
    MemGuildChatData = {};
    MemGuildChatIndex.reset();  // the lines of the next guild may be older
    MemChatMode = normal;
    if (auto* window = CGUIChatting::findListening()) window->GuildChatDataClear();
}

CChatManager::History& CChatManager::shownHistory() {
    return MemChatMode == guild ? MemGuildChatData : MemChatMode == notices ? MemNoticeChatData : MemChatData;
}

// The window doesn't keep guild lines, so these stay in `waiting` and are passed on each time.
void CChatManager::RenderChat() {
    auto* window = CGUIChatting::findListening();
    if (!window) return;
    window->RenderChat(shownHistory().waiting, false);
    if (MemChatMode != guild) shownHistory().waiting.clear();
}

void CChatManager::RenderTrash() {
    auto* window = CGUIChatting::findListening();
    if (!window) return;
    window->RenderChat(shownHistory().all, true);
    if (MemChatMode != guild) shownHistory().waiting.clear();
}

std::vector<std::string> CChatManager::GetTownText() const {
    const auto& lines = MemGuildChatData.all;
    std::vector<std::string> texts;
    for (auto line = lines.end() - std::min<std::ptrdiff_t>(std::ssize(lines), 3); line != lines.end(); ++line)
        texts.push_back("[8ae84c]" + literal(line->MemName) + "[e1decf] : " + literal(line->MemText));
    return texts;
}
