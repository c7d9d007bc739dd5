#pragma once
#include <optional>
#include <string>

// The file with the account that last logged in on this device. load() and save() copy it to and from ServerManager.
namespace AccountFile {
enum class Form { login, loggedOut };  // loggedOut: the file doesn't say how the account logged in
bool load();                           // false: there is no file, and nothing has changed
bool save(Form form = Form::login);    // false: writing has failed, and the old file remains
bool save(const std::string& id, Form form = Form::login);

struct Stored {
    std::string id;
    bool remembered = false;        // the login window may fill in the id
    std::optional<int> accessType;  // how the account logs in, a Common::eUserType; empty after a logout
};
std::optional<Stored> read();

const char* iconOf(int accessType);  // picture for this Common::eUserType; "" if unknown
}
