#include "title/account_file.h"

#include "app/text_file.h"
#include "net/server_manager.h"

namespace {
constexpr auto file = "AccountData.dat";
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

bool AccountFile::save(Form form) {
    const auto& server = ServerManager::GetInst();
    auto text = server.GetAccountID() + "\n\n1\n";
    if (form == Form::login) text += std::to_string(server.MemLoginAccessType) + "\n";
    return TextFile::write(file, text);
}
