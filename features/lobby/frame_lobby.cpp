#include "features/lobby/frame_lobby.h"

#include "engine/log.h"

void CFrameLobby::Initialize() { notBuiltYet("the lobby"); }
