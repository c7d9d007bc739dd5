#pragma once

// True: the player can fight there now. The lobby's badges show this.
bool canPlayStory();
bool canPlayTower();
