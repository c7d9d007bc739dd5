#include "tools/stand_in.h"

#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "engine/log.h"

namespace {
// Reads from a file descriptor. Returns an empty text at the end of the input.
std::string readLine(int file) {
    std::string text;
    for (char letter; ::read(file, &letter, 1) == 1; text += letter)
        if (letter == '\n') return text;
    return {};
}

int numberAfter(char separator, const std::string& text) { return std::stoi(text.substr(text.rfind(separator) + 1)); }
}

StandIn::StandIn(const std::filesystem::path& program, std::vector<std::string> options) : command(std::move(options)) {
    command.insert(command.begin(), {program.string(), "--until-eof"});
    start();
    setenv("HEARTHMARCH_MARKET_TOKEN", token.c_str(), 1);  // for the game, and for a restarted server
    command.insert(command.end(), {"--web-port", std::to_string(numberAfter(':', address_)), "--game-port",
                                   std::to_string(gamePort_)});
}

void StandIn::start() {
    std::vector<char*> words;
    for (auto& word : command) words.push_back(word.data());
    words.push_back(nullptr);

    int sockets[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, sockets) != 0)
        throw std::runtime_error("the server can't be started: too many files are open");
    socket = sockets[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, sockets[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, sockets[1], STDOUT_FILENO);
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);  // else it would keep the game's sockets open
    if (posix_spawn(&process, words[0], &files, nullptr, words.data(), environ) != 0) process = 0;
    posix_spawn_file_actions_destroy(&files);
    close(sockets[1]);

    const auto address = readLine(socket), port = readLine(socket);
    token = readLine(socket);
    if (!token.empty()) {
        address_ = address;
        gamePort_ = numberAfter(' ', port);
    } else if (const int status = end(); WIFEXITED(status) && WEXITSTATUS(status) == folderInUse) {
        throw std::runtime_error(
            "another game uses the same save folder: close it, or name another folder with --data");
    } else {
        throw std::runtime_error("the server " + command[0] + " can't be started; any reason is printed above");
    }
}

void StandIn::restartIfDead() {
    if (process && waitpid(process, nullptr, WNOHANG) == 0) return;
    process = 0;
    end();
    const auto now = std::chrono::steady_clock::now();
    if (now < nextTry) return;
    nextTry = now + std::chrono::seconds(5);
    Log::note("the stand-in server has crashed and is restarted");
    try {
        start();
        sendCheatUser();
    } catch (const std::runtime_error& fault) {
        Log::error("{}", fault.what());
    }
}

void StandIn::allowCheats(std::int64_t user) {
    if (std::exchange(cheatUser, user) != user) sendCheatUser();
}

void StandIn::sendCheatUser() const {
    const auto text = std::to_string(cheatUser) + "\n";
    if (cheatUser)
        send(socket, text.data(), text.size(), MSG_NOSIGNAL);  // after a crash, the restarted server gets it too
}

int StandIn::end() {
    if (socket >= 0) close(std::exchange(socket, -1));
    int status = 0;
    if (process) waitpid(std::exchange(process, 0), &status, 0);
    return status;
}

bool StandIn::stop() { return end() == 0; }
