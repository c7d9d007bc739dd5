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

// The HTTP port, with threads of its own:
//   /in/ and /jp/   the server list, the terms of service, and the lobby's banner and its link (content/web/)
//   /cdn/           patches: the archives in patches/ of the save folder, a list of them, and the game's version
//   /api/ and /ott/ the publisher's web service and the item market's login page: see web_call.h
//   /dev/           commands for tests, posted as JSON; only if a Command is given
// Files of a downloaded archive replace the game's own on that device, even after an update to a later build.
class WebSite {
public:
    using Command = std::function<nlohmann::json(const std::string& name, const nlohmann::json& body)>;
    using Service = std::function<WebAnswer(const WebRequest& request)>;
    // If `inStep`, idle connections stay open for minutes.
    WebSite(int port, int gamePort, Service service, Command command, bool inStep);
    ~WebSite();
    std::string address() const;

    std::atomic<bool> down = false;      // everything but /dev/ answers with status 503
    std::atomic<bool> loseNext = false;  // drops the service's next response, though the call takes effect
    void setVersion(std::optional<std::string> text);  // new content of GameVer.txt; nullopt: the file is missing
    void setListEntry(const std::string& key, const nlohmann::json& value);  // for this server, in the server list
    // Adds an archive that replaces the Japanese texts with English ones. `cut` breaks off its first download halfway.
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
    nlohmann::json entry;                // this server in the server list; protected by `guard`
    nlohmann::json secondName;           // lists this server once more, under this name; protected by `guard`
    std::optional<std::string> gameVer;  // protected by `guard`
    std::thread thread;
};

}
