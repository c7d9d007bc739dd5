// Jump targets that lead to the weekly dungeons, the destiny tower and the crusade.
#include "features/arena/arena_data_manager.h"
#include "player/player_manager.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;

constexpr TooEarly forDaily{899, 900, Common::ePopupBtnType::Type_OkCancle};
bool dailyLevel() { return reached(naviLevel(eDailyDungeon_Window), forDaily, naviLevel(eDailyDungeon_Window)); }
const Step daily =
    all({closeAll, lobby({open("CWeekdun_Ready_UI_RE")}), town({returnTo(Common::eReturnLobby::GoWeek)})});

void crusade() {
    const int notice = !CPlayerManager::GetInst().unlocked(Common::eContent::Crusade) ? 1685
                       : arena().ChackWarfareInitTime()                               ? 4906
                                                                                      : 0;
    notice ? showNotice(1335, GetString(notice)) : windows().OpenWindow("CGUIBurning_Crusade_UI");
}

const Ways known{{eDailyDungeon_Window, {needs(Common::eContent::Weekly, forDaily), daily}},
                 {DailyDungeon_Left, {QuestNaviSetting(eQuestNaviType::DailyDungeon_Left), dailyLevel, daily}},
                 {DailyDungeon_Right, {QuestNaviSetting(eQuestNaviType::DailyDungeon_Right), dailyLevel, daily}},
                 {eDestinyTower_Window,
                  {needs(Common::eContent::DestinyTower, {893, 894}), closeAll, lobby({open("CNGUITowerWin")}),
                   town({returnTo(Common::eReturnLobby::DestinyTower)})}},
                 {eBurning_Crusade, {closeAll, closePopup, crusade}}};
}
