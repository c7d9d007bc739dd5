#pragma once
#include "devserver/bots.h"

// The old name of bots(). Include devserver/bots.h in new code.
namespace Server {

inline const std::vector<Bot>& folk() { return bots(); }

}
