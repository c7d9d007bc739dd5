#pragma once

// The account that logged in last on this device, as ServerManager holds it.
namespace AccountFile {
enum class Form { login, loggedOut };  // a logout doesn't tell how the account logged in
bool load();                           // false: there is none, and nothing has changed
bool save(Form form = Form::login);    // false: it could not be written, and the old one is still there
}
