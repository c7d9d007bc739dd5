#pragma once

// Signs the player in with an account of the device's platform.
namespace CGameCenterMgr {
void Init();
void Login();       // a failure leads the title back to its touch
bool EmailLogin();  // logs in with that account; false as long as its address is not known
}
