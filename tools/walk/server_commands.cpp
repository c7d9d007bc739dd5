// The commands of a walk that concern the player's account and the server.
#include "engine/device.h"
#include "engine/prefs.h"
#include "engine/web.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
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
    if (words[0] != "player") fail("it reads: new player");
    const bool hasName = words.size() > 1 && words[1].find('=') == words[1].npos;
    walker.server.sendCommand(
        concat({"new", "player", hasName ? words[1] : "past-tutorial"}, {words.begin() + 1 + hasName, words.end()}));
}

// Creates a player on the server and stores their account on the device, as after a day of playing.
void player(Walker& walker, const Words& words) {
    auto command = concat({"player"}, words);
    const bool attended = !std::erase(command, "attended=false");
    const bool taught = !std::erase(command, "taught=false");
    const auto created = walker.server.sendCommand(command);

    auto& server = ServerManager::GetInst();
    server.SetAccountData(created.at("account"));
    server.MemLoginAccessType = static_cast<int>(Common::eUserType::Guest);
    if (!AccountFile::save()) fail("the account can't be saved");
    if (taught) windowLessons().TutorialSavePoint(Common::eTutorial::SiegeReady);
    server.SetAccountData("");
    server.MemLoginAccessType = 0;
    Prefs::set("GameAgree", 1);

    auto& player = CPlayerManager::GetInst();
    player.MemPlayerData.Nick = created.at("nickname");
    if (attended) player.CheckAttendance();
    if (taught) CTutorialManager::GetInst().completeWindowLessons();
    player.MemPlayerData.Nick.clear();
}

void loggedIn(Walker& walker, const Words& words) {
    const auto& data = CPlayerManager::GetInst().MemPlayerData;
    walker.waitFor("the login", [] { return ServerManager::GetInst().isLoggedIn(); });
    if (words.size() > 2 && data.Nick != words[2]) fail("the player is {}, not {}", data.Nick, words[2]);
}

void agree(Walker& walker, const Words&) {
    loggedIn(walker, {});
    checkAgreement(walker);
}

void follow(Walker& walker, const Words& words) {
    const auto page = Web::get(Web::browsed());
    walker.waitFor("the page", [&] { return page.done(); });
    if (page.text().find(words[0]) == std::string::npos) fail("the page says: {}{}", page.text(), page.error());
}

void secretsKept(Walker& walker, const Words&) {
    const auto& server = ServerManager::GetInst();
    const std::pair<const char*, std::string> secrets[] = {
        {"account's id", server.GetAccountID()},
        {"account's id in Base64", server.GetBazzoAccountID()},
        {"market's token", Device::setting("MARKET_TOKEN")},
        {"one-time code", std::filesystem::path(Web::browsed()).parent_path().filename()}};
    for (auto& [what, secret] : secrets)
        if (!secret.empty() && walker.logContains(secret)) fail("the log has the {}", what);
}

void sendCommand(Walker& walker, const Words& words) { walker.server.sendCommand(words); }

constexpr Command atServer[] = {
    {"new player [NAME] [gold=0 ...]", "what a new player starts with: content/server/players.json", 1, newPlayer},
    {"player NAME [gold=0 ...]", "the device has this player's account; first in a walk: player returning", 1, player},
    {"  attended=false", "today's attendance is still to be shown", 0, {}},
    {"  taught=false", "the lessons that come with a window are still to come", 0, {}},
    {"logged in [as NICKNAME]", "waits until the link is up and the player's data is there", 1, loggedIn},
    {"agree", "game and server know the same of the player; also checked when a walk ends", 0, agree},
    {"monkey SEED STEPS", "plays by chance from here, and ends in the lobby", 2, monkey},
    {"follow TEXT", "fetches the page that the game has opened in the browser; it has this text", 1, follow},
    {"secrets kept", "the log has no account's id, token or one-time code", 0, secretsKept},
    {"server drop [MESSAGE]", "the next request or answer of this name is lost; no name: the next answer", 1,
     sendCommand},
    {"server cut before|after [MESSAGE]", "the link breaks there", 0, {}},
    {"server delay [MESSAGE] SECONDS", "", 0, {}},
    {"server slow SECONDS", "all that it sends is so late from now on", 0, {}},
    {"server split [MESSAGE] BYTES", "it arrives in two pieces", 0, {}},
    {"server damage [MESSAGE]", "its end marker is wrong", 0, {}},
    {"server refuse [MESSAGE] ERR_CODE", "", 0, {}},
    {"server cut", "the link breaks now", 0, {}},
    {"server calm", "no more of that: the faults that are still to come are called off", 0, {}},
    {"server down|up", "no link comes about", 0, {}},
    {"server web down|up", "", 0, {}},
    {"server web lose", "the market's next answer is lost, after its effect", 0, {}},
    {"server version 1.0.4.3|none", "what GameVer.txt says", 0, {}},
    {"server send MESSAGE [08 01 ...]", "unasked, with these bytes", 0, {}},
    {"server list KEY VALUE", "changes the server list: server list clause F", 0, {}},
    {"server list another NAME", "lists the server a second time", 0, {}},
    {"server mail REWARD", "all who play get a mail: content/tables/mailrewarddata.txt", 0, {}},
    {"server notice fixed|passing TEXT", "all who play see it", 0, {}},
    {"server summons SOLDIER", "the chat hears that one of the folk has summoned it", 0, {}},
    {"server did DEED N [TARGET]",
     "counts for all who play: server did stageWon 1 1101005; see devserver/deeds.h",
     0,
     {}},
    {"server event TYPE VALUE", "a timed event runs today", 0, {}},
    {"server wakes STAGE [MINUTES]", "a beast, for all who play, as a won boss stage may", 0, {}},
    {"server patch [cut]", "the content server has new texts; cut: their download breaks off once", 0, {}},
};
}

std::span<const Command> serverCommands() { return atServer; }
}
