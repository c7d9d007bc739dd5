// The jump targets for the town's buildings. None of them opens a building: those for a quest are always refused, since
// their conditions are never met, and the others end in the lobby.
#include "data/tables.h"
#include "ui/navi_steps.h"
#include "ui/other_converter.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;
using enum Common::eTownObjID;
using enum eWarfareWeaponType;
using Place = Common::eReturnTown;

bool townLevel(const Jump& jump) {
    return reached(naviLevel(jump.to), forTown, tables().UnlockLevel(Common::eContent::Arena));
}
Step goToTown(Place place) { return all({lobby({townShows(place)}), town({closeAll})}); }

// Leads to a building, if `hasWork` says that there is something to do.
Steps buildingSteps(
    eQuestNaviType type, bool (*hasWork)(), Common::eTownObjID building, Step chooseTarget = [] {}) {
    // Indexed by eTownObjID
    static constexpr Place places[] = {Place::Castle,     Place::Market,  Place::Temple,
                                       Place::Laboratory, Place::Factory, Place::Historicsite};
    return {QuestNaviSetting(type),
            chooseTarget,
            onlyIf(hasWork),
            [=] { navi().m_TownObject = building; },
            goToTown(places[static_cast<int>(building)]),
            lobbyOrTown};
}
Steps upgrade(Common::eTownObjID building) {
    return buildingSteps(eQuestNaviType::Upgrade, COtherConverter::GetTownBuildingIdleChack, building);
}
Steps harvest(Common::eTownObjID building) {
    return buildingSteps(eQuestNaviType::Harvest, COtherConverter::CanHarvest, building);
}
Steps research(eWarfareWeaponType family, Common::eNaviPosType first) {
    return buildingSteps(eQuestNaviType::Enchant, COtherConverter::CanUnitUpgrade, Laboratory, weapon(family, first));
}

const Ways known{{eVillage_Temple, {closeAll, townLevel, goToTown(Place::Temple)}},
                 {eVillage_Castle, {closeAll, townLevel, goToTown(Place::Castle)}},
                 {eVillage_EngineeringBay, {closeAll, townLevel, goToTown(Place::Laboratory)}},
                 {eVillage_Factory, {townLevel, closeAll, goToTown(Place::Factory)}},
                 {eVillage_Market, {closeWindows, townLevel, goToTown(Place::Market)}},
                 {Upgrade_Castle, upgrade(Castle)},
                 {Upgrade_Market, upgrade(Market)},
                 {Upgrade_Temple, upgrade(Temple)},
                 {Upgrade_Historicsite, upgrade(Historicsite)},
                 {Upgrade_Laboratory, upgrade(Laboratory)},
                 {Upgrade_Factory, upgrade(Factory)},
                 {Harvest_Market, harvest(Market)},
                 {Harvest_Temple, harvest(Temple)},
                 {Harvest_Historicsite, harvest(Historicsite)},
                 {Factory_Make, buildingSteps(eQuestNaviType::Enchant, COtherConverter::CanCreateItem, Factory)},
                 {Laboratory_Ballista, Laboratory_ThunderThrower, research(Attack, Laboratory_Ballista)},
                 {Laboratory_ArrowTower, Laboratory_WizardTower, research(Defence, Laboratory_ArrowTower)}};
}
