// The jump targets that lead to the siege and its engines.
#include "features/siege/match_data.h"
#include "features/siege/requests.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;
using enum eWarfareWeaponType;
using Quest = eQuestNaviType;

const Step requireSiege = needs(Common::eContent::Siege, forSiege);
const Step inTown = lobby({townShows(Common::eReturnTown::SiegeWarfare)});

void enterSiege() {
    if (unlocked(Common::eContent::Siege, forSiege)) LoadMyMatchData();
}
void expectSiege() { expectBattle(CMatchData::GetInst().ChackBattle()); }
void questSiege() {
    navi().m_QuestNaviOn = true;
    LoadMyMatchData();
}

const Ways known{{eSiege_Window, {closeAll, lobby({enterSiege})}},
                 {Quest_Siege, {QuestNaviSetting(Quest::Siege), closeAll, expectSiege, requireSiege, questSiege}},
                 {SiegeWeapon_Ballista,
                  SiegeWeapon_ThunderThrower,
                  {QuestNaviSetting(Quest::Siege_Attack), closeAll, weapon(Attack, SiegeWeapon_Ballista), expectSiege,
                   inTown, town({openTownSieges}), lobbyOrTown}},
                 {SiegeWeapon_ArrowTower,
                  SiegeWeapon_WizardTower,
                  {QuestNaviSetting(Quest::Siege_Defence), closeAll, weapon(Defence, SiegeWeapon_ArrowTower), inTown,
                   town({openTownSieges}), lobbyOrTown}},
                 {Atk_Weapon, {QuestNaviSetting(), closeAll, requireSiege, open("CGUISiegeUpgradeWin", 0)}},
                 {Def_Weapon, {QuestNaviSetting(), closeAll, requireSiege, open("CGUISiegeUpgradeWin", 1)}}};
}
