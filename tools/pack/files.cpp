#include "tools/pack/files.h"

#include <fmt/core.h>

#include <fstream>
#include <iterator>
#include <set>
#include <stdexcept>

namespace {
std::set<std::string> reported;  // the reports so far; a line that produces many rows is reported only once
}

void reportError(const path& file, int line, const std::string& reason) {
    const auto [message, isNew] = reported.insert(fmt::format("{}:{}: {}\n", file.string(), line, reason));
    if (isNew) fmt::print(stderr, "{}", *message);
}

bool hasErrors() { return !reported.empty(); }

std::string readFile(const path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in && exists(file)) reportError(file, 1, "the file can't be read");
    return {std::istreambuf_iterator(in), {}};
}

void writeFile(const path& file, std::string_view bytes) {
    create_directories(file.parent_path());
    if (!(std::ofstream(file, std::ios::binary) << bytes).flush())
        throw std::runtime_error(file.string() +
                                 " can't be written; is the disk full, or does the folder belong to another user?");
}

std::vector<path> files(const path& folder) {
    std::vector<path> all;
    if (!exists(folder)) return all;
    for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        const auto name = file.path().filename().string();
        if (file.is_regular_file() && name[0] != '.' && name[0] != '#' && name.back() != '~') all.push_back(file);
    }
    std::ranges::sort(all);
    return all;
}
