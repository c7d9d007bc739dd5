#pragma once
#include <functional>
#include <string>

// Signs the player in with an account of the device's platform. Its address is the login, so that a sign-in without one
// has failed.
namespace CGameCenterMgr {
void Init();

void Login();       // a failure leads the title back to its touch
bool EmailLogin();  // logs in with that account; false as long as its address is not known

void Login_Interlock(std::function<void(bool success)> then);  // asks even who is signed in
bool EmailInterlock();                                         // ties the player to that account; false as above

void UnlockAchievement(const std::string& id);
void ShowAchievementsUI();  // the platform's own screens: they only sign in
void ShowLeaderboardUI();

void notOffered();  // says so of any other service
}
