#include "devserver/handler.h"

namespace Server {
namespace {
// The answer takes the place of all that the game knew.
C2G_USER_TUTORIAL_ACK tutorial(World&, User& user, const C2G_USER_TUTORIAL_REQ& request) {
    return {.SideTutorial = user.data.UserData.sidetutorial |= request.SideTutorial};
}

const Handler tutorialDone{tutorial};
}
}
