// Jump targets that open the upgrade window for soldiers.
#include "features/soldier/upgrade_open_type.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;
using Tab = Common::eSoldierUpgradeState;

Step training(Tab tab) { return open("CGUISoldierUpgrade", CSoldierUpgradeOpenType{0, tab}); }
Step willShow(Tab tab) {
    return [=] { navi().SoldierState = tab; };
}
const Step later = returnTo(Common::eReturnLobby::GoSoldierGrow);

const Ways known{{eSoldierGrow_Window, {closeAll, lobby({training(Tab::Reinforcement)}), town({later})}},
                 {eSoldierGrow_Window_EvolTap,
                  {closeWindows, lobby({training(Tab::Evolution)}), town({later, willShow(Tab::Evolution)})}},
                 {eSoldierGrow_Window_ComTap,
                  {closeWindows, lobby({willShow(Tab::Combine), open("CGUISoldierUpgrade")}),
                   town({later, willShow(Tab::Combine)})}}};
}
