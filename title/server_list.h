#pragma once
#include <optional>
#include <string>
#include <vector>

// One game server of the list that the web server gives.
struct ServerEntry {
    int index = 0;  // 1: where everybody plays who doesn't choose
    std::string name, ip;
    int port = 0;
    std::string cdn;         // where its patches lie, without the platform's folder
    std::optional<int> bzo;  // 1: it works with the outside item market
    bool plug = false, clause = false, gglogin = false, fblogin = false, gelogin = false;
    int time = 0;         // hours from Greenwich
    std::string country;  // "kr,jp": whom it is suggested to

    bool suggestedIn(const std::string& where) const;
    void apply() const;  // the next connect goes there
};

// The list is a JSON array; an element that lacks something, or tells it in another form, is left out.
namespace ServerList {
std::vector<ServerEntry> offered(const std::string& list);  // those with an index above 0
bool applyDefault(const std::string& list);                 // false: it has none, and nothing has changed
}
