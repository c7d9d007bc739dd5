#pragma once
#include <mutex>

#include "devserver/chat.h"
#include "devserver/game_port.h"
#include "devserver/web_site.h"
#include "devserver/world.h"
#include "engine/log.h"

namespace Server {

// The whole server. One event loop runs the game's port, the clock and the world; the web site posts its work to it.
class Program {
public:
    struct Options {
        int webPort = 0, gamePort = 0;  // 0: any free port
        std::string newPlayer = "past-tutorial";
        std::optional<std::uint64_t> seed;
        bool inStep = false;  // time stands still and requests wait until the next /dev/step
        bool dev = false;     // serves /dev/; always on if `inStep`
    };
    explicit Program(const Options& options);

    std::string address() const { return web.address(); }
    int gamePort() const { return port.port(); }
    const std::string& marketToken() const { return token; }  // the setting MARKET_TOKEN, or a random one
    asio::io_context& loop() { return io; }
    void run();  // returns when the loop is stopped

    // Lets a user cheat. Called in the event loop when the user's key arrives on the standard input, so that only the
    // process that has started the server can allow this.
    void allowCheats(Key user) { world.cheaters.insert(user); }

private:
    using Words = std::vector<std::string>;
    void tick();
    // These two run on threads of the web site.
    nlohmann::json command(const std::string& name, const nlohmann::json& body);
    WebAnswer call(const WebRequest& request);
    template <class Work>
    std::invoke_result_t<Work> runInLoop(Work work);
    nlohmann::json step(const nlohmann::json& body);
    nlohmann::json runCommand(const Words& words);
    template <class Do>
    void forEachPlayer(Do work);
    using CommandHandler = void (*)(Program& server, const Words& args, nlohmann::json& answer);
    static const std::map<std::string, CommandHandler> commandHandlers;
    void addFault(Fault::Kind kind, std::span<const std::string> words);

    asio::io_context io{1};
    asio::steady_timer timer{io};
    const bool inStep;
    const std::string token;
    World world;
    Chatter chatter;  // not used if `inStep`
    GamePort port;

    std::mutex guard;
    std::vector<std::string> warnings;      // warnings and errors since the last step; protected by `guard`
    std::optional<Log::Listener> listener;  // fills `warnings` if `inStep`

    WebSite web;
};

}
