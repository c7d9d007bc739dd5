#include "title/account_file.h"

#include "app/text_file.h"
#include "engine/assets.h"
#include "net/server_manager.h"

namespace {
const std::string file = "AccountData.dat";
}

bool AccountFile::load() {
    auto lines = TextFile::read(file);
    if (!lines) return false;
    lines->resize(4);
    auto& server = ServerManager::GetInst();
    server.SetAccountData(lines->at(0));
    if (const auto type = TextFile::number<int>(lines->at(3))) server.MemLoginAccessType = *type;
    return true;
}

// "AccountData.dat.before", then ".before2" and so on.
static std::string freeName() {
    auto name = file + ".before";
    std::error_code fault;
    for (int number = 2; std::filesystem::exists(Assets::save() / name, fault); ++number)
        name = file + ".before" + std::to_string(number);
    return name;
}

// The id is all that leads back to an account. When another one takes its place, it is kept for the support.
bool AccountFile::save(Form form) {
    const auto& server = ServerManager::GetInst();
    const auto before = TextFile::read(file).value_or(std::vector<std::string>());
    if (!before.empty() && !before[0].empty() && !server.GetAccountID().empty() && before[0] != server.GetAccountID())
        Assets::write(freeName(), Assets::read(file).value_or(""));
    auto text = server.GetAccountID() + "\n\n1\n";
    if (form == Form::login) text += std::to_string(server.MemLoginAccessType) + "\n";
    return TextFile::write(file, text);
}
