// The jump target that leads to the friends.
#include "ui/navi_steps.h"

namespace {
using namespace Navi;

const Ways known{
    {Common::eNaviPosType::eFriendWin, {ifSceneHas("CGUIFriendWindow", {closeAll, open("CGUIFriendWindow")})}}};
}
