#include "engine/log.h"
#include "ui/navi_popup_manager.h"

bool CGUINaviPopupMgr::NaviState(Common::eNaviPosType, std::uint32_t) {
    notBuiltYet("jumping to other screens");
    return false;
}
