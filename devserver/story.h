#pragma once
#include "devserver/world.h"

// The stages of the story and their order.
namespace Server::Story {

constexpr std::int32_t first = 1101001, firstOfWorld2 = 2101001;
constexpr std::int32_t gate = 1306010;  // winning it opens the second world

std::int32_t nextStage(std::int32_t stage);  // the next stage; 0: none
bool isStage(std::int32_t stage);
bool isHell(std::int32_t stage);  // an optional stage, with a few tries a day
bool isOpen(const User& user, std::int32_t stage);

// Records a win, and returns the record of the stage, which keeps the best number of stars. Also updates the user's
// total of stars. A tutorial stage counts as the story stage that it stands for.
SClearDungoenData recordWin(User& user, std::int32_t stage, int stars, int seconds, DateTime now,
                            const std::function<Key()>& nextPk);

}
