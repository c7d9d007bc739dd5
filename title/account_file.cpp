#include "title/account_file.h"

#include "app/text_file.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "engine/number.h"
#include "net/server_manager.h"

namespace {
const std::string file = "AccountData.dat";
}

std::optional<AccountFile::Stored> AccountFile::read() {
    auto lines = TextFile::read(file);
    if (!lines) return {};
    lines->resize(4);
    return Stored{lines->at(0), parseNumber<int>(lines->at(2)) >= 1, parseNumber<int>(lines->at(3))};
}

bool AccountFile::load() {
    const auto stored = read();
    if (!stored) return false;
    server().SetAccountData(stored->id);
    if (stored->accessType) server().MemLoginAccessType = *stored->accessType;
    return true;
}

// Names a copy of the account file: "AccountData.dat.before", then ".before2" and so on. If one of these already holds
// the same content, returns its name.
static std::string backupName(const std::string& content) {
    auto name = file + ".before";
    std::error_code ignored;
    for (int number = 2; std::filesystem::exists(Assets::saveFolder() / name, ignored) && Assets::read(name) != content;
         ++number)
        name = file + ".before" + std::to_string(number);
    return name;
}

bool AccountFile::save(Form form) { return save(server().GetAccountID(), form); }

// An account that isn't linked can be reached only through its id. Before another id overwrites it, the file is copied,
// so that the support team can restore the account.
bool AccountFile::save(const std::string& id, Form form) {
    if (const auto stored = read(); stored && !stored->id.empty() && !id.empty() && stored->id != id) {
        const auto content = Assets::read(file).value_or(""), backup = backupName(content);
        if (Assets::write(backup, content))
            Log::note("another account replaces the one stored on this device, which is kept in {}", backup);
    }
    auto text = id + "\n\n1\n";
    if (form == Form::login) text += std::to_string(server().MemLoginAccessType) + "\n";
    return TextFile::write(file, text);
}

const char* AccountFile::iconOf(int accessType) {
    static constexpr const char* icons[] = {
        "", "login_partner", "login_guest", "login_social", "login_platform", "login_maker"};
    return accessType >= 0 && accessType < std::ssize(icons) ? icons[accessType] : "";
}
