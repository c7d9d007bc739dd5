// The commands of a walk for a second device, with the player's account or with another player.
#include "engine/device.h"
#include "engine/web.h"
#include "features/web_guild/hollin_data_manager.h"
#include "net/server_manager.h"
#include "net/web_call.h"
#include "protocol/frame.h"
#include "protocol/records.h"
#include "tools/walk/walker.h"

namespace Walk {
namespace {
template <class Record>
void send(Walker& walker, const Record& record) {
    walker.server.sendFromOther(packetOf<Record>, encode(record));
    walker.server.step();
}

// Returns the oldest unread message of this type.
template <class Record>
std::optional<Record> takeReceived(Walker& walker) {
    auto& all = walker.server.otherReceived;
    const auto found = std::ranges::find(all, packetOf<Record>, [](auto& one) { return PACKET(int32At(one, 0)); });
    if (found == all.end()) return {};
    const auto record = decode<Record>(found->substr(packetHead));
    all.erase(found);
    return record;
}

template <class Ack>
Ack ask(Walker& walker, const auto& request) {
    walker.server.otherReceived.clear();
    send(walker, request);
    const auto ack = takeReceived<Ack>(walker);
    if (!ack) fail("the other player has received no {}", nameOf(packetOf<Ack>));
    if (ack->Result)
        throw std::runtime_error("the server has refused the other player's request: " +
                                 nameOf(static_cast<ERR_CODE>(ack->Result)));
    return *ack;
}

void logIn(Walker& walker, const std::string& account) {
    walker.server.otherDevice.connect(server().MemSerIP, server().MemSerPort);
    walker.server.step();
    if (!walker.server.otherDevice.connected()) fail("the other device can't connect to the server");
    send(walker, C2G_ACCOUNT_LOGIN_REQ{.Account_Type = 1, .Account = account, .ModelName = "another"});
}

void secondLogin(Walker& walker, const Words&) { logIn(walker, server().GetAccountID()); }

// Reads TEXT [TIMES] from the words, and returns the text so many times in a row. In the text, %0A stands for the byte
// 0A.
std::string readText(const Words& words, std::size_t at) {
    std::string once, text;
    const auto& word = words.at(at);
    for (std::size_t i = 0; i < word.size(); ++i)
        if (word[i] == '%') {
            once += static_cast<char>(std::stoi(word.substr(i + 1, 2), nullptr, 16));
            i += 2;
        } else
            once += word[i];
    for (int times = words.size() > at + 1 ? std::stoi(words[at + 1]) : 1; times > 0; --times) text += once;
    return text;
}

// Applies to a guild on the web service. The player must have seen the list of guilds before.
void applyToWebGuild(Walker& walker, const std::string& account, const std::string& name) {
    const auto& all = webGuild().guilds;
    const auto guild = std::ranges::find(all, name, &GuildData::name);
    if (guild == all.end()) fail("the list of guilds that the game has loaded doesn't contain {}", name);
    const WebApi::Body body{{"account", account}, {"guild_id", std::to_string(guild->id)}};
    const auto reply = Web::post(server().BAZZO_ADRESS() + "api/guild/member/application", body.dump(),
                                 {{"Authorization", "Bearer " + Device::setting("MARKET_TOKEN")}});
    walker.waitFor("the web service", [&] { return reply.done(); });
    if (!reply.ok()) fail("the other player can't apply to the guild: {}", reply.error());
}

// Attacks a town with one soldier and two engines.
void attackTown(Walker& walker, const std::string& opponent, bool won) {
    const auto own = ask<C2G_USER_DATA_ACK1>(walker, C2G_USER_DATA_REQ{1}).UserData;
    const auto town =
        ask<C2G_SIEGE_STARTBATTLE_ACK>(walker, C2G_SIEGE_STARTBATTLE_REQ{.Soldier_PK_List = {own.leadersoldier_pk},
                                                                         .Soldier_Place_List = {4},
                                                                         .DefWeapon_CodeList = {1},
                                                                         .DefWeapon_PlaceList = {0},
                                                                         .AtkWeapon_CodeList = {1},
                                                                         .AtkWeapon_PlaceList = {0}})
            .MatchUser_Defence;
    if (town.User_Name != opponent)
        fail("the siege offers the other player the town of {} instead", town.User_Name.value_or(""));
    ask<C2G_SIEGE_ENDBATTLE_ACK>(walker, C2G_SIEGE_ENDBATTLE_REQ{town.User_PK, !won});
}

// Sends the packet ids of all cheats. Without a login, they are the first messages of a new connection.
void tryCheats(Walker& walker) {
    auto& all = walker.server.otherReceived;
    if (!walker.server.otherDevice.connected()) {
        walker.server.otherDevice.connect(server().MemSerIP, server().MemSerPort);
        walker.server.step();
    }
    for (int id = 0x4301; id <= 0x432F; id += 2) {
        all.clear();
        walker.server.sendFromOther(PACKET(id), "");
        walker.server.step();
        const auto isRefusal = [&](auto& one) {
            return int32At(one, 0) == id + 1 &&
                   decode<C2G_USER_CREATE_ACK>(one.substr(packetHead)).Result == ERR_CHEAT_IS_BAN;
        };
        if (std::ranges::none_of(all, isRefusal)) fail("the server hasn't refused the cheat {}", nameOf(PACKET(id)));
    }
}

void other(Walker& walker, const Words& words) {
    static std::map<std::string, std::string> accounts;  // by nickname
    static std::string lastPlayer;
    const auto& action = words[0];
    if (action == "player") {
        auto& account = accounts[lastPlayer = words[1]];
        if (account.empty()) {
            Words command{"player", "returning", "nickname=" + lastPlayer};
            command.insert(command.end(), words.begin() + 2, words.end());
            account = walker.server.sendCommand(command).at("account");
        }
        logIn(walker, account);
        send(walker, C2G_USER_DATA_REQ{1});
        ask<C2G_CHAT_CHANNEL_SETTING_ACK>(walker, C2G_CHAT_CHANNEL_SETTING_REQ{-1});  // -1: the first channel
    } else if (action == "says") {
        ask<C2G_CHAT_MESSAGE_ACK>(walker, C2G_CHAT_MESSAGE_REQ{readText(words, 1)});
    } else if (action == "can't" && words[1] == "say") {
        walker.server.otherReceived.clear();
        send(walker, C2G_CHAT_MESSAGE_REQ{readText(words, 2)});
        if (!takeReceived<C2G_CHAT_MESSAGE_ACK>(walker).value().Result) fail("the server hasn't refused this text");
    } else if (action == "hears") {
        const auto line = takeReceived<C2G_CHAT_MESSAGE_ACK>(walker);
        const auto said = line ? line->ChatMsg.value_or("") : "nothing";
        if (said != (words.size() > 2 ? words[1] + "\r\n" + words[2] : words[1]))
            fail("the other player has received this chat message instead: {}", said);
    } else if (action == "accepts") {
        const auto found = ask<C2G_FRIEND_SEARCH_ACK>(walker, C2G_FRIEND_SEARCH_REQ{words[1]}).RecommendFriend.at(0);
        ask<C2G_FRIEND_ACCEPT_ACK>(walker, C2G_FRIEND_ACCEPT_REQ{found.pk});
    } else if (action == "posts") {
        ask<C2G_WRITE_SOLDIER_VISITORBOOK_ACK>(
            walker, C2G_WRITE_SOLDIER_VISITORBOOK_REQ{std::stoi(words[1]), readText(words, 2)});
    } else if (action == "applies") {
        const auto guild = ask<C2G_GUILD_FIND_ACK>(walker, C2G_GUILD_FIND_REQ{words[1]}).GuildInfoList.at(0);
        ask<C2G_GUILD_REQUEST_ACK>(walker, C2G_GUILD_REQUEST_REQ{guild.guild_pk});
    } else if (action == "hunts") {
        applyToWebGuild(walker, accounts.at(lastPlayer), words[1]);
    } else if (action == "expels") {
        const auto found = ask<C2G_FRIEND_SEARCH_ACK>(walker, C2G_FRIEND_SEARCH_REQ{words[1]}).RecommendFriend.at(0);
        ask<C2G_GUILD_OUT_ACK>(walker, C2G_GUILD_OUT_REQ{found.pk});
    } else if (action == "raises") {
        ask<C2G_GUILD_AGIT_UPGRADE_ACK>(walker,
                                        C2G_GUILD_AGIT_UPGRADE_REQ{static_cast<std::int8_t>(std::stoi(words[1]))});
    } else if (action == "besieges") {
        attackTown(walker, words.at(1), words.at(2) == "won");
    } else if (action == "tries") {
        tryCheats(walker);
    } else if (action == "strikes") {
        send(walker, C2G_USER_DATA_REQ{1});
        const auto leader = takeReceived<C2G_USER_DATA_ACK1>(walker).value().UserData.leadersoldier_pk;
        const auto room = ask<C2G_RAID_SEARCH_ACK>(walker, C2G_RAID_SEARCH_REQ{1}).RoomInfoList.at(0).UP;
        ask<C2G_RAID_BATTLESTART_ACK>(walker, C2G_RAID_BATTLESTART_REQ{room, {leader}});
        ask<C2G_RAID_BATTLEEND_ACK>(walker, C2G_RAID_BATTLEEND_REQ{room, std::stoi(words[1]), 1});
    } else {
        fail("there is no command \"other {}\"; see --help", action);
    }
    walker.frame();
}

constexpr Command ofOthers[] = {
    {"second login", "logs in with the player's account on another device", 1, secondLogin},
    {"other player NICKNAME [gold=0 ...]", "logs in as another player, who joins the first chat channel", 2, other},
    {"", "The other commands that begin with \"other\" are actions of this player:", 0, {}},
    {"other says TEXT [TIMES]",
     "writes in the chat; %0A stands for a byte; TIMES repeats the text in one message",
     0,
     {}},
    {"other can't say TEXT [TIMES]", "checks that the server refuses this text", 0, {}},
    {"other hears NICKNAME TEXT|nothing", "checks the next chat message since the player's last action", 0, {}},
    {"other accepts NICKNAME", "accepts a friend request", 0, {}},
    {"other posts BOARD TEXT [TIMES]", "writes into the visitors' book of a soldier", 0, {}},
    {"other applies GUILD", "applies to a guild, or joins it if it accepts everyone", 0, {}},
    {"other hunts GUILD", "applies to a guild of the web service", 0, {}},
    {"other expels NICKNAME", "expels somebody from the guild", 0, {}},
    {"other besieges NICKNAME won|lost",
     "attacks the town that the siege offers, which must belong to NICKNAME",
     0,
     {}},
    {"other strikes DAMAGE", "attacks the first beast in the player's list of raids", 0, {}},
    {"other tries cheats", "checks that the server refuses all cheats; can also be used before a login", 0, {}},
    {"other raises BUILDING", "upgrades a guild building: 1 castle, 2 market, 3 altar, 4 refinery", 0, {}},
};
}

std::span<const Command> otherCommands() { return ofOthers; }
}
