// The commands of a walk that concern the player's account and the server.
#include <fmt/format.h>

#include "app/define.h"
#include "engine/device.h"
#include "engine/prefs.h"
#include "engine/web.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "title/account_file.h"
#include "tools/walk/walker.h"
#include "tutorial/feature_lessons.h"
#include "tutorial/window_lessons.h"

namespace Walk {
namespace {
Words concat(Words first, const Words& rest) {
    first.insert(first.end(), rest.begin(), rest.end());
    return first;
}

void newPlayer(Walker& walker, const Words& words) {
    if (words[0] != "player") fail("the command must be written like this: new player [NAME] [gold=0 ...]");
    const bool hasName = words.size() > 1 && words[1].find('=') == words[1].npos;
    walker.server.sendCommand(
        concat({"new", "player", hasName ? words[1] : "past-tutorial"}, {words.begin() + 1 + hasName, words.end()}));
}

// Saves the formation for the story, with a place for a friend's soldier.
void arrangeTeam(const std::map<std::string, std::string>& soldiers) {
    auto& roster = CSoldierDataManager::GetInst();
    auto& formation = roster.GetFormation(Common::eFormationSlot::Dungeon);
    for (std::size_t place = 0; place < formation.size(); ++place)
        if (const auto soldier = soldiers.find(fmt::format("place {}", place)); soldier != soldiers.end())
            formation[place] = std::stoll(soldier->second);
    *std::ranges::find(formation, 0) = Define::FRIEND;
    if (!roster.SaveFormationData()) fail("the formation can't be saved");
    formation = {};
}

// Creates a player on the server and stores their account on the device, as after a day of playing. With
// arranged=false, only the soldiers with whom every player starts are in the formation.
void player(Walker& walker, const Words& words) {
    auto command = concat({"player"}, words);
    const bool attended = !std::erase(command, "attended=false");
    const bool taught = !std::erase(command, "taught=false");
    const bool arranged = !std::erase(command, "arranged=false");
    const auto created = walker.server.sendCommand(command);

    auto& server = ServerManager::GetInst();
    server.SetAccountData(created.at("account"));
    server.MemLoginAccessType = static_cast<int>(Common::eUserType::Guest);
    if (!AccountFile::save()) fail("the account can't be saved");
    if (taught) windowLessons().TutorialSavePoint(Common::eTutorial::SiegeReady);
    server.SetAccountData("");
    server.MemLoginAccessType = 0;
    Prefs::set("GameAgree", 1);

    // The device stores by nickname the player's formations, and whether they have seen the attendance calendar and
    // these lessons.
    auto& player = CPlayerManager::GetInst();
    player.MemPlayerData.Nick = created.at("nickname");
    if (arranged) arrangeTeam(created);
    if (attended) player.CheckAttendance();
    if (taught) CTutorialManager::GetInst().completeWindowLessons();
    player.MemPlayerData.Nick.clear();
}

void loggedIn(Walker& walker, const Words& words) {
    const auto& data = CPlayerManager::GetInst().MemPlayerData;
    walker.waitFor("the login", [] { return ServerManager::GetInst().isLoggedIn(); });
    if (words.size() > 2 && data.Nick != words[2]) fail("{} is logged in instead of {}", data.Nick, words[2]);
}

void agree(Walker& walker, const Words&) {
    loggedIn(walker, {});
    checkAgreement(walker);
}

void follow(Walker& walker, const Words& words) {
    const auto page = Web::get(Web::browsed());
    walker.waitFor("the page", [&] { return page.done(); });
    if (page.text().find(words[0]) == std::string::npos)
        fail("the page doesn't contain this text, but: {}{}", page.text(), page.error());
}

void secretsKept(Walker& walker, const Words&) {
    const auto& server = ServerManager::GetInst();
    const std::pair<const char*, std::string> secrets[] = {
        {"account's id", server.GetAccountID()},
        {"account's id in Base64", server.GetBazzoAccountID()},
        {"market's token", Device::setting("MARKET_TOKEN")},
        {"one-time code", std::filesystem::path(Web::browsed()).parent_path().filename()}};
    for (auto& [what, secret] : secrets)
        if (!secret.empty() && walker.logContains(secret)) fail("the log contains the {}", what);
}

void sendCommand(Walker& walker, const Words& words) { walker.server.sendCommand(words); }

constexpr Command atServer[] = {
    {"new player [NAME] [gold=0 ...]", "sets the template of content/server/players.json for new players", 1,
     newPlayer},
    {"player NAME [gold=0 ...]", "gives the device the account of a new player from this template; first in a walk", 1,
     player},
    {"  attended=false", "the player hasn't seen today's attendance reward yet", 0, {}},
    {"  taught=false", "the player hasn't had the lessons that start with a window yet", 0, {}},
    {"  arranged=false", "only the soldiers with whom every player starts are in the formation", 0, {}},
    {"logged in [as NICKNAME]", "waits until the player is logged in and all data has arrived", 1, loggedIn},
    {"agree", "checks that game and server have the same data; each walk ends with this check", 0, agree},
    {"monkey SEED STEPS", "taps at random from here on, and ends in the lobby", 2, monkey},
    {"follow TEXT", "checks that the page that the game has opened in the browser contains this text", 1, follow},
    {"secrets kept", "checks that the log contains no account id, token or one-time code", 0, secretsKept},
    {"server drop [MESSAGE]", "loses the next message of this type, a request or a response", 1, sendCommand},
    {"server cut before|after [MESSAGE]", "breaks the connection before or after this message", 0, {}},
    {"server delay [MESSAGE] SECONDS", "delays this message", 0, {}},
    {"server split [MESSAGE] BYTES", "sends this message in two pieces; the first one has so many bytes", 0, {}},
    {"server damage [MESSAGE]", "sends this message with a wrong end marker", 0, {}},
    {"server refuse [MESSAGE] ERR_CODE", "refuses the request with this error", 0, {}},
    {"", "Without a MESSAGE, these commands concern the next response.", 0, {}},
    {"server slow SECONDS", "delays all messages from now on", 0, {}},
    {"server cut", "breaks the connection now", 0, {}},
    {"server calm", "cancels all faults that haven't happened yet, and the delays", 0, {}},
    {"server down|up", "down: breaks all connections and refuses new ones; up: accepts them again", 0, {}},
    {"server web down|up", "down: the web server refuses all calls; up: it accepts them again", 0, {}},
    {"server web lose", "carries out the next call of the web service, but loses the response", 0, {}},
    {"server version 1.0.4.3|none", "sets the version in GameVer.txt, which the server asks games to have", 0, {}},
    {"server send MESSAGE [08 01 ...]", "sends a message that nobody asked for, with these bytes", 0, {}},
    {"server list KEY VALUE", "changes an entry of the server list, as in: server list clause F", 0, {}},
    {"server list another NAME", "lists the server a second time, with this name", 0, {}},
    {"server mail REWARD",
     "sends a mail to all who play; REWARD is a code in content/tables/mailrewarddata.txt",
     0,
     {}},
    {"server notice fixed|passing TEXT", "shows a notice to all who play", 0, {}},
    {"server summons SOLDIER", "tells the chat that another player has summoned this soldier", 0, {}},
    {"server did DEED N [TARGET]",
     "counts a deed of devserver/deeds.h for all who play: server did stageWon 1 1101005",
     0,
     {}},
    {"server event TYPE VALUE", "starts a timed event, which lasts today", 0, {}},
    {"server wakes STAGE [MINUTES]", "starts a raid on a beast for all who play, as a won boss stage can", 0, {}},
    {"server patch [cut]", "offers new texts for download; cut: the first download breaks off", 0, {}},
};
}

std::span<const Command> serverCommands() { return atServer; }
}
