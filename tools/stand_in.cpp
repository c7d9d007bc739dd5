#include "tools/stand_in.h"

#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>
#include <utility>

StandIn::StandIn(const std::filesystem::path& program, std::vector<std::string> options) {
    options.insert(options.begin(), {program.string(), "--until-eof"});
    std::vector<char*> words;
    for (auto& option : options) words.push_back(option.data());
    words.push_back(nullptr);

    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("too many open files");
    line = ends[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    if (posix_spawn(&process, words[0], &files, nullptr, words.data(), environ) != 0) process = 0;
    posix_spawn_file_actions_destroy(&files);
    close(ends[1]);

    for (char letter; read(line, &letter, 1) == 1; address_ += letter)
        if (letter == '\n') return;
    stop();
    throw std::runtime_error(program.string() + " does not start");
}

bool StandIn::stop() {
    if (line >= 0) close(std::exchange(line, -1));
    int status = 0;
    if (process) waitpid(std::exchange(process, 0), &status, 0);
    return status == 0;
}
