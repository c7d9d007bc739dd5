#pragma once
#include <functional>
#include <optional>
#include <string>

// The player's account on the device's platform. Desktops have none, so signing in fails unless standIn() has named
// one. That doesn't prove anybody's identity.
namespace PlatformAccount {
void standIn(std::optional<std::string> address);  // nullopt: none; empty: an account without an address

void signIn(std::function<void(bool success)> then);  // calls `then` in a later frame
void signOut();
bool signedIn();
std::string address();  // empty if there is none

// Not called by the game:
void reportProgress(const std::string& achievement, int percent);  // only logged: desktops have no achievements
}
