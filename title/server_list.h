#pragma once
#include <optional>
#include <string>
#include <vector>

// A game server in the list that the web server provides.
struct ServerEntry {
    int index = 0;  // 1: the default server
    std::string name, ip;
    int port = 0;
    std::string cdn;         // address of its patches, without the platform's folder
    std::optional<int> bzo;  // 1: the outside item market is available
    bool plug = false;       // unused
    bool clause = false;     // the player has to accept the terms
    // Whether players can log in with the platform's account, with a social one, or as guests.
    bool gglogin = false, fblogin = false, gelogin = false;
    int time = 0;         // hours ahead of UTC
    std::string country;  // such as "kr,jp": for players in these countries it is preselected

    bool suggestedIn(const std::string& where) const;
    void apply() const;  // the next connection uses this server
};

// The list is a JSON array. Elements with missing or invalid values are skipped.
namespace ServerList {
std::vector<ServerEntry> offered(const std::string& list);  // the valid servers with an index above 0
bool applyDefault(const std::string& list);                 // applies server 1; false if the list doesn't have it
}
