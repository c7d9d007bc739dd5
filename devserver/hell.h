#pragma once
#include "devserver/user.h"

namespace Server {

bool hasHellTries(const User& user, std::int32_t stage);  // today; each win uses up a try

}
