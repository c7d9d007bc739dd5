#pragma once
#include "devserver/world.h"

// The way through the story's stages.
namespace Server::Story {

constexpr std::int32_t first = 1101001, firstOfWorld2 = 2101001;
constexpr std::int32_t gate = 1306010;  // opens the second world

std::int32_t after(std::int32_t stage);  // 0: none
bool isStage(std::int32_t stage);
bool isHell(std::int32_t stage);  // one below the road; the player has some tries a day
bool isOpen(const User& user, std::int32_t stage);

// Counts a win: the stage's record keeps the best stars, and the user's total follows. A lesson counts as the stage
// that it stands for.
SClearDungoenData recordWin(User& user, std::int32_t stage, int stars, int seconds, DateTime now,
                            const std::function<Key()>& nextPk);

}
