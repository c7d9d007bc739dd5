#pragma once
#include "devserver/user.h"

namespace Server {

// Returns whether the user can enter a hell stage once more today. Each win uses up one of the day's tries.
bool hasHellTries(const User& user, std::int32_t stage);

}
