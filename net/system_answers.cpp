#include "app/time_manager.h"
#include "net/answer.h"
#include "player/player_manager.h"

namespace {
// The server asks whether the game is still there.
const Answer<C2G_SERVER_HEARTBEAT_REQ> heartbeat{[](const auto&) { server().SendPing(); }};

// If the server refuses to tell its time, the clock stays as it is.
const Answer<C2G_SERVER_TIME_ACK> serverTime{
    [](const auto& ack) { CTimeManager::GetInst().SetServerTime(ack.CurrentServerTime.ticks); }, [](const auto&) {}};

const Answer<C2G_CLIENT_REPORT_ACK> report{[](const auto&) {}};

const Answer<C2G_CLIENT_OPEN_FLAGS> openFlags{[](const auto& flags) {
    CContentOpenManager::GetInst().MemContentOpenList = flags.ContentsFlags;
    CContentOpenManager::GetInst().MemEventOpenList = flags.PlayEventFlags;
}};
}
