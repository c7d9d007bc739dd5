#include "title/account_file.h"

#include <charconv>
#include <filesystem>
#include <fstream>

#include "engine/assets.h"
#include "engine/log.h"
#include "net/server_manager.h"

namespace fs = std::filesystem;

namespace {
constexpr std::string_view mark = "\xEF\xBB\xBF";  // of UTF-8; a file that takes another's place begins with it
fs::path place() { return Assets::save() / "AccountData.dat"; }
}

bool AccountFile::load() {
    std::ifstream file(place());
    if (!file) return false;
    std::string lines[4];
    for (auto& line : lines) {
        if (!std::getline(file, line)) break;
        if (line.ends_with('\r')) line.pop_back();
    }
    if (file.bad()) return false;
    if (lines[0].starts_with(mark)) lines[0].erase(0, mark.size());

    auto& server = ServerManager::GetInst();
    const auto& type = lines[3];
    if (int value; std::from_chars(type.data(), type.data() + type.size(), value).ec == std::errc())
        server.MemLoginAccessType = value;
    server.SetAccountData(lines[0]);
    return true;
}

bool AccountFile::save(Form form) {
    const auto& server = ServerManager::GetInst();
    auto fresh = place();
    fresh += ".new";
    std::error_code error;
    fs::create_directories(fresh.parent_path(), error);
    std::ofstream file(fresh, std::ios::binary | std::ios::trunc);
    fs::permissions(fresh, fs::perms::owner_read | fs::perms::owner_write, error);
    if (fs::exists(place(), error)) file << mark;
    file << server.GetAccountID() << "\n\n1\n";
    if (form == Form::login) file << server.MemLoginAccessType << '\n';
    file.close();
    if (file) fs::rename(fresh, place(), error);
    if (file && !error) return true;
    Log::error("the account could not be kept: {}", error ? error.message() : "no room");
    return false;
}
