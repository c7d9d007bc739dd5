// Jump targets that open the upgrade window for soldiers.
#include "features/soldier/upgrade_open_type.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;
using Tab = Common::eSoldierUpgradeState;

Step openUpgrade(Tab tab) { return open("CGUISoldierUpgrade", CSoldierUpgradeOpenType{0, tab}); }
Step selectTab(Tab tab) {
    return [=] { navi().SoldierState = tab; };
}
const Step returnToUpgrade = returnTo(Common::eReturnLobby::GoSoldierGrow);

const Ways known{
    {eSoldierGrow_Window, {closeAll, lobby({openUpgrade(Tab::Reinforcement)}), town({returnToUpgrade})}},
    {eSoldierGrow_Window_EvolTap,
     {closeWindows, lobby({openUpgrade(Tab::Evolution)}), town({returnToUpgrade, selectTab(Tab::Evolution)})}},
    {eSoldierGrow_Window_ComTap,
     {closeWindows, lobby({selectTab(Tab::Combine), open("CGUISoldierUpgrade")}),
      town({returnToUpgrade, selectTab(Tab::Combine)})}}};
}
