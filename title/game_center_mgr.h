#pragma once
#include <functional>
#include <string>

// Signs the player in with the platform's account (the one that the device itself uses). Its email address identifies
// the player, so a sign-in without an address counts as failed.
namespace CGameCenterMgr {
void Init();

void Login();       // if it fails, the title offers its login again
bool EmailLogin();  // logs in with the platform's account; false while its address is unknown

void Login_Interlock(std::function<void(bool success)> then);  // signs in even if the player already is
// Links the player's account to the platform's. Returns false while its address is unknown.
bool EmailInterlock();

void showUnavailable();  // tells the player that this service isn't available

// Not called by the game:
void UnlockAchievement(const std::string& id);
void ShowAchievementsUI();  // there are no such screens here: both functions only sign the player in
void ShowLeaderboardUI();
}
