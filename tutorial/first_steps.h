#pragma once

// Lead a new player from the lobby to a first summon, and from there into the first stage. Each comes until it is done,
// and the first one is followed by the second.
void StartShopTalk();
void InitTutorial();
