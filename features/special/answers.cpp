// Weekly dungeons, towers and the crusade.
#include "app/scene_loading_manager.h"
#include "engine/log.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/week_dungeon_mngr.h"
#include "net/answer.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
// What the server tells at the login
const Answer<C2G_USER_DATA_VEVUVETOWER_ACK> vevuveTower{[](const auto& ack) {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    player().TowerInfo = ack.TowerInfo;
    player().VevuveTower_AtkCount = ack.VevuveTower_AtkCount;
}};
const Answer<C2G_USER_DATA_ANCIENTTEMPLE_ACK> temples{[](const auto& ack) {
    auto& weekly = CWeekDungeonMngr::GetInst();
    weekly.MemSerCloseTime.clear();
    for (auto& temple : ack.AnCientTempleList) weekly.SetCloseTime(temple.map_index, temple.closetime);
}};
const Answer<C2G_USER_DATA_BURNINGCRUSADE_ACK> crusadeTold{[](const auto& ack) {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    CBurningCrusadeManager::GetInst().SetData(ack.BurningCrusade);
}};
const Answer<C2G_USER_DATA_EVENTMATERIALITEM_ACK> crusadeMaterial{[](const auto& ack) {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    CBurningCrusadeManager::GetInst().SetMaterial(ack.EventMaterialItem);
}};

// A weekly dungeon opens for who doesn't want to wait. The popup that asked goes either way.
void opened(const C2G_ANCIENTTEMPLE_OPEN_ACK& ack) {
    CPopupManager::GetInst().ClosePopup();
    if (ack.Result != 0) return server().ErrorPopup(ack.Result);
    CPlayerManager::GetInst().DG_Ticket(ack.Change_DGTICKET);
    CWeekDungeonMngr::GetInst().SetCloseTime(ack.Map_Index, ack.CloseTime);
    if (windows().find("CWeekdun_Ready_UI_RE")) notBuiltYet("the prices in the weekly dungeons' window");
}
const Answer<C2G_ANCIENTTEMPLE_OPEN_ACK> weekly{opened, opened};
}
