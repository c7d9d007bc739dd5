#pragma once
#include <functional>
#include <optional>
#include <string>

// The player's account with the device's platform. A desktop has none, so a sign-in fails, unless somebody has said
// who is to sign in. That proves nobody's identity.
namespace PlatformAccount {
void standIn(std::optional<std::string> address);  // nothing: nobody; empty: an account without an address

void signIn(std::function<void(bool success)> then);  // answers in a later frame
void signOut();
bool signedIn();
std::string address();  // empty when there is none

void reportProgress(const std::string& achievement, int percent);  // no desktop keeps them
}
