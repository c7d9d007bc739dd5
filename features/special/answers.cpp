// The crusade.
#include "engine/log.h"
#include "features/special/burning_crusade_manager.h"
#include "net/answer.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
// What the server tells at the login
const Answer<C2G_USER_DATA_BURNINGCRUSADE_ACK> crusadeTold{
    [](const auto& ack) { CBurningCrusadeManager::GetInst().SetData(ack.BurningCrusade); }};
const Answer<C2G_USER_DATA_EVENTMATERIALITEM_ACK> crusadeMaterial{
    [](const auto& ack) { CBurningCrusadeManager::GetInst().SetMaterial(ack.EventMaterialItem); }};
}
