#pragma once
#include <optional>
#include <string>

// The account that logged in last on this device, as ServerManager holds it.
namespace AccountFile {
enum class Form { login, loggedOut };  // a logout doesn't tell how the account logged in
bool load();                           // false: there is none, and nothing has changed
bool save(Form form = Form::login);    // false: it could not be written, and the old one is still there
bool save(const std::string& id, Form form = Form::login);

struct Stored {
    std::string id;
    bool keep = false;              // the id may be offered for a typed login
    std::optional<int> accessType;  // a Common::eUserType
};
std::optional<Stored> read();

const char* iconOf(int accessType);  // the picture of that way to log in; "" for an unknown one
}
