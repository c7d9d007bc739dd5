// The stand-in server. The game starts one for itself. One that is started by hand serves several games: hearthmarch
// --web ADDRESS
#include <fcntl.h>
#include <fmt/core.h>
#include <sys/file.h>

#include <charconv>

#include "data/load.h"
#include "devserver/program.h"
#include "engine/assets.h"
#include "tools/stand_in.h"

namespace {
constexpr auto help =
    "The stand-in server of Hearthmarch. It listens on the loopback address, and prints where.\n\n"
    "  --data DIR          keeps accounts, users and patches there\n"
    "  --web-port N        default: any that is free\n"
    "  --game-port N\n"
    "  --new-player NAME   past-tutorial (default), newcomer, prologue or raw\n"
    "  --seed N            of all chance\n"
    "  --dev               takes commands at /dev/, from any program on this machine\n"
    "  --in-step           time moves only when a walk says so; includes --dev\n"
    "  --until-eof         ends when its standard input does, and tells the market's token to who started it;\n"
    "                      each line of the input is the key of a user who may cheat\n";

// Locks the save folder, since two servers would overwrite each other's data. Waits a moment for a server that is just
// ending. The lock is on a file: a lock on the folder would only hold on this machine, but a home folder may be on a
// network disk.
bool lockFolder() {
    const auto file = Assets::saveFolder() / "lock";
    const int lock = open(file.c_str(), O_RDWR | O_CREAT, 0600);
    if (lock < 0) throw std::runtime_error(file.string() + " can't be written");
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
    const auto next = [&] {
        if (arguments.empty()) throw std::invalid_argument("an option lacks its value");
        auto word = std::move(arguments.front());
        arguments.pop_front();
        return word;
    };
    const auto number = [&]<class T>(T max) {
        const auto word = next();
        T value{};
        const auto [end, fault] = std::from_chars(word.data(), word.data() + word.size(), value);
        if (fault != std::errc() || *end || value > max)
            throw std::invalid_argument(fmt::format("\"{}\" is no number from 0 to {}", word, max));
        return value;
    };
    while (!arguments.empty()) {
        auto option = next();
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
            throw std::invalid_argument(fmt::format("there is no option {}; --help tells them", option));
    }
    if (data.empty() && Assets::saveFolder().empty())
        throw std::runtime_error("the home folder can't be written: name another folder with --data");
    Assets::setFolders({}, data.empty() ? Assets::saveFolder() / "server" : data);
    if (!lockFolder()) {
        if (!untilEof) fmt::print(stderr, "server: another server uses {}\n", Assets::saveFolder().string());
        return StandIn::folderInUse;
    }
    if (!loadData(Assets::contentFolder())) throw std::runtime_error("the tables can't be read");

    std::signal(SIGPIPE, SIG_IGN);
    Server::Program server(options);
    const auto stop = [&](auto...) { server.loop().stop(); };
    asio::signal_set signals(server.loop(), SIGTERM);
    if (untilEof)
        std::signal(SIGINT, SIG_IGN);  // Ctrl+C is meant for the game, which a debugger only pauses
    else
        signals.add(SIGINT);
    signals.async_wait(stop);
    std::optional<ParentProcess> parent;
    if (untilEof) parent.emplace(server);
    fmt::print("{}\ngame port {}\n", server.address(), server.gamePort());
    if (untilEof) fmt::print("{}\n", server.marketToken());  // for the game that has started it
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
