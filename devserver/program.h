#pragma once
#include <mutex>

#include "devserver/chat.h"
#include "devserver/game_port.h"
#include "devserver/web_site.h"
#include "devserver/world.h"

namespace Server {

// The whole server. One loop owns the game's port, the time and the world; the web site posts commands into it.
class Program {
public:
    struct Options {
        int webPort = 0, gamePort = 0;  // 0: any that is free
        std::string newPlayer = "past-tutorial";
        std::optional<std::uint64_t> seed;
        bool inStep = false;  // time stands still, and requests wait, between the commands /dev/step
        bool dev = false;     // /dev/ is served; in step it always is
    };
    explicit Program(const Options& options);
    ~Program();

    std::string address() const { return web.address(); }
    int gamePort() const { return port.port(); }
    const std::string& marketToken() const { return token; }  // the setting MARKET_TOKEN, or one drawn for this run
    asio::io_context& loop() { return io; }
    void run();  // until the loop is stopped

    // Only who has started this server may say so: on the loop, from its standard input.
    void letCheat(Key user) { world.cheaters.insert(user); }

private:
    using Words = std::vector<std::string>;
    void tick();
    nlohmann::json command(const std::string& name, const nlohmann::json& body);  // on a thread of the web site
    WebAnswer call(const WebRequest& request);                                    // there too
    template <class Work>
    std::invoke_result_t<Work> inLoop(Work work);
    nlohmann::json step(const nlohmann::json& body);
    nlohmann::json obey(const Words& words);
    template <class Do>
    void eachPlayer(Do work);
    using Order = void (*)(Program& it, const Words& rest, nlohmann::json& answer);
    static const std::map<std::string, Order> orders;
    void addFault(Fault::Kind kind, std::span<const std::string> words);

    asio::io_context io{1};
    asio::steady_timer timer{io};
    const bool inStep;
    const std::string token;
    World world;
    Chatter chatter;  // silent in step
    GamePort port;

    std::mutex guard;
    std::vector<std::string> complaints;  // warnings and errors since the last step; under the guard

    WebSite web;
};

}
