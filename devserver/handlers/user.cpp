// The progress of the tutorial, and the levels of the formation boards.
#include "data/limits.h"
#include "devserver/handler.h"
#include "devserver/rules.h"

namespace Server {
namespace {
// Returns all flags of the tutorial, since the game replaces its own by these.
C2G_USER_TUTORIAL_ACK tutorial(World&, User& user, const C2G_USER_TUTORIAL_REQ& request) {
    return {.SideTutorial = user.own().sidetutorial |= request.SideTutorial};
}

C2G_BOARD_LEVELUP_ACK raiseBoard(World& world, User& user, const C2G_BOARD_LEVELUP_REQ& request) {
    auto& own = user.own();
    require(request.BoardType >= 0 && request.BoardType <= 2, ERR_BOARD_CHANGE_NOTINBOARD);
    auto& level = *std::array{&own.boardlevel_atk, &own.boardlevel_def, &own.boardlevel_ave}[request.BoardType];
    require(level < Limits::boardLevel, ERR_BOARD_LEVELMAX);
    require(level < own.level, ERR_BOARD_LEVELMAX2);
    const auto gold = pay(world, user, Goods::gold, rule(434, {double(level)}));
    return {.BoardType = request.BoardType, .BoardLevel = ++level, .ChangeMoney = gold};
}

const Handler handlers[] = {tutorial, raiseBoard};
}
}
