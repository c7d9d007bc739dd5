#pragma once

// Whether the player can fight there now, as the lobby's marks tell.
bool storyWaits();
bool towerWaits();
