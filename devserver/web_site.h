#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <nlohmann/json.hpp>
#include <optional>
#include <thread>

#include "devserver/web_message.h"

namespace httplib {
class Server;
}

namespace Server {

// The HTTP port, on threads of its own:
//   /in/ and /jp/   the server list, the terms, and what the content has in web/: the lobby's banner and its links
//   /cdn/           the archives in patches/ of the save folder, their list, and the game's version
//   /api/ and /ott/ the item market's calls and its login page: see web_call.h
//   /dev/           commands for tests, posted as JSON; only where it is given a Command
// An archive that a device has fetched wins over its game's own files, also over those of a later build.
class WebSite {
public:
    using Command = std::function<nlohmann::json(const std::string& name, const nlohmann::json& body)>;
    using Service = std::function<WebAnswer(const WebRequest& request)>;
    // In step, connections may rest for long.
    WebSite(int port, int gamePort, Service service, Command command, bool inStep);
    ~WebSite();
    std::string address() const;

    std::atomic<bool> down = false;                 // all but /dev/ answers 503
    std::atomic<bool> loseNext = false;             // the service's next answer, after its effect
    void version(std::optional<std::string> text);  // what GameVer.txt says from now on; nothing: it is missing
    void list(const std::string& key, const nlohmann::json& value);  // changes the list's entry for this server
    // A new archive, which turns the Japanese texts into English. Cut: its first download breaks off halfway.
    void addPatch(bool cut);

private:
    void servePages(const std::string& base);
    void servePatches();
    void serveCalls(Service service);
    void serveCommands(Command command);

    const std::unique_ptr<httplib::Server> http;
    int port;
    std::atomic<bool> cutNext = false, wasCut = false;
    std::mutex guard;
    nlohmann::json entry, another;       // under the guard; a second name that it is listed under
    std::optional<std::string> gameVer;  // under the guard
    std::thread thread;
};

}
