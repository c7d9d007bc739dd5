#pragma once

// Two lessons that lead a new player from the lobby to a first summon, and then into the first stage. Each is repeated
// until the player has completed it or no longer needs it.
void StartShopTalk();  // the first lesson; calls InitTutorial() when it is completed
void InitTutorial();   // the second lesson
