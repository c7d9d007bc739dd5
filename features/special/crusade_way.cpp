// The way that leads to the crusade from other screens.
#include "features/arena/arena_data_manager.h"
#include "player/player_manager.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;

void crusade() {
    const int notice = !CPlayerManager::GetInst().unlocked(Common::eContent::Crusade) ? 1685
                       : arena().ChackWarfareInitTime()                               ? 4906
                       : !manned(Common::eFormationSlot::ArenaAtt)                    ? 4905
                                                                                      : 0;
    notice ? say(1335, GetString(notice)) : windows().OpenWindow("CGUIBurning_Crusade_UI");
}

const Ways known{{Common::eNaviPosType::eBurning_Crusade, {closeAll, closePopup, crusade}}};
}
