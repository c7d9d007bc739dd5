#include "devserver/handler.h"
#include "engine/log.h"

namespace Server {
namespace {
C2G_ARENA_ENTER_ACK enter(World&, User&, const C2G_ARENA_ENTER_REQ&) {
    notBuiltYet("the server's arena");
    throw Refusal(ERR_NOT_SUCCESS_STOREPRODURES);
}
const Handler entered{enter};
}
}
