// The program of the stand-in server. The game starts one for itself. If it is started by hand, several games can
// connect to it.
#include <fcntl.h>
#include <fmt/core.h>
#include <sys/file.h>

#include "data/load.h"
#include "devserver/program.h"
#include "engine/assets.h"
#include "engine/number.h"
#include "tools/stand_in.h"

namespace {
constexpr auto help =
    "The stand-in server of Hearthmarch. It prints its address, which only this machine can reach. To play on it:\n"
    "  ./play --web ADDRESS\n\n"
    "  --data DIR          the folder for players and accounts; default: ~/.local/share/hearthmarch/server\n"
    "  --web-port N        the port of the address; default: any free port\n"
    "  --game-port N       the port for the game's messages; default: any free port\n"
    "  --new-player NAME   where new players begin:\n"
    "                        raw            with the prologue and the first battle\n"
    "                        prologue       with the prologue, and then in the lobby\n"
    "                        newcomer       in the lobby\n"
    "                        past-tutorial  in the lobby, without the gifts for newcomers (the default)\n"
    "  --help              prints this help\n\n"
    "For tests, and for the game that starts a server for itself:\n\n"
    "  --seed N            the seed of all random numbers\n"
    "  --dev               lets any program on this machine send developers' commands to /dev/\n"
    "  --in-step           time passes only when a walk says so; includes --dev\n"
    "  --until-eof         ends when the standard input ends. Each line of the input is the key of a user who may\n"
    "                      cheat. Also prints the token for the item market.\n";

// Locks the save folder until this program ends, since two servers would overwrite each other's data. Waits up to two
// seconds for a server that is just ending; returns false if the folder stays locked. The lock is on a file, since the
// home folder may be on a network disk, where a lock on a folder wouldn't stop a server on another machine.
bool lockFolder() {
    const auto file = Assets::saveFolder() / "lock";
    const int lock = open(file.c_str(), O_RDWR | O_CREAT, 0600);
    if (lock < 0) throw std::runtime_error(file.string() + " can't be written: name another folder with --data");
    for (int tries = 0; flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++tries) {
        if (tries == 200) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return true;
}

// The program that has started this one, connected to standard input. Each line is the key of a user who may use
// cheats. The server ends along with the input.
class ParentProcess {
public:
    explicit ParentProcess(Server::Program& server) : server(server), input(server.loop(), STDIN_FILENO) { listen(); }

private:
    void listen() {
        asio::async_read_until(input, asio::dynamic_buffer(buffer), '\n',
                               [this](asio::error_code end, std::size_t line) {
                                   if (end) return server.loop().stop();
                                   if (const auto user = std::strtoll(buffer.c_str(), nullptr, 10))
                                       server.allowCheats(user);
                                   buffer.erase(0, line);
                                   listen();
                               });
    }

    Server::Program& server;
    asio::posix::stream_descriptor input;
    std::string buffer;
};

int serve(std::deque<std::string> arguments) {
    Server::Program::Options options;
    std::filesystem::path data;
    bool untilEof = false;
    std::string option;
    const auto next = [&] {
        if (arguments.empty() || arguments.front().empty() || arguments.front().starts_with("--"))
            throw std::invalid_argument(option + " needs a value; see --help");
        auto word = std::move(arguments.front());
        arguments.pop_front();
        return word;
    };
    const auto number = [&]<class T>(T max) {
        const auto word = next();
        const auto value = parseNumber<T>(word);
        if (!value || *value > max)
            throw std::invalid_argument(fmt::format("{} needs a number from 0 to {}, not \"{}\"", option, max, word));
        return *value;
    };
    while (!arguments.empty()) {
        option = std::move(arguments.front());
        arguments.pop_front();
        if (const auto equals = option.find('='); equals != option.npos) {
            arguments.push_front(option.substr(equals + 1));
            option.resize(equals);
        }
        if (option == "--data")
            data = next();
        else if (option == "--web-port")
            options.webPort = number(65535u);
        else if (option == "--game-port")
            options.gamePort = number(65535u);
        else if (option == "--new-player")
            options.newPlayer = next();
        else if (option == "--seed")
            options.seed = number(~std::uint64_t());
        else if (option == "--dev")
            options.dev = true;
        else if (option == "--in-step")
            options.inStep = true;
        else if (option == "--until-eof")
            untilEof = true;
        else if (option == "--help" || option == "-h") {
            fmt::print("{}", help);
            return 0;
        } else
            throw std::invalid_argument(fmt::format("there is no option {}; see --help", option));
    }
    if (data.empty() && Assets::saveFolder().empty())
        throw std::runtime_error("the home folder can't be written: name another folder with --data");
    Assets::setFolders({}, data.empty() ? Assets::saveFolder() / "server" : data);
    if (!lockFolder()) {
        if (!untilEof)
            fmt::print(
                stderr,
                "server: another server uses the folder {}. End that server, or name another folder with --data\n",
                Assets::saveFolder().string());
        return StandIn::folderInUse;
    }
    if (!loadData(Assets::contentFolder()))
        throw std::runtime_error(
            "the game's tables can't be read: build the content again with \"tools/build dev content\"");

    std::signal(SIGPIPE, SIG_IGN);
    Server::Program server(options);
    const auto stop = [&](auto...) { server.loop().stop(); };
    asio::signal_set signals(server.loop(), SIGTERM);
    if (untilEof)
        std::signal(SIGINT, SIG_IGN);  // the server ends with the game. In a debugger, Ctrl+C only pauses the game.
    else
        signals.add(SIGINT);
    signals.async_wait(stop);
    std::optional<ParentProcess> parent;
    if (untilEof) parent.emplace(server);
    fmt::print("{}\ngame port {}\n", server.address(), server.gamePort());
    if (untilEof) fmt::print("{}\n", server.marketToken());
    std::fflush(stdout);
    server.run();
    return 0;
}
}

int main(int count, char** arguments) {
    try {
        return serve({arguments + 1, arguments + count});
    } catch (const std::exception& error) {
        fmt::print(stderr, "server: {}\n", error.what());
        return 1;
    }
}
