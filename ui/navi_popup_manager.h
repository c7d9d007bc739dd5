#pragma once
#include "engine/log.h"
#include "engine/singleton.h"

namespace Common {
// The screens that a jump can lead to.
enum class eNaviPosType {
    eNone,
    eShop_Window,
    eShop_Window_GachaTap,
    eShop_Window_KeyTap,
    eShop_Window_GoldTap,
    eShop_Window_CaratTap,
    eLast_Battle_Ready_Window,
    eInventory_Window,
    eInventory_Window_EquipTap,
    eSoldierGrow_Window,
    eSiege_Window,
    eDungeon_Window,
    eDungeon_Chapter_2_Window,
    eDailyDungeon_Window,
    eDestinyTower_Window,
    eVillage_Temple,
    eDungeon_Chapter1_Window,
    eVillage_Castle,
    eVillage_EngineeringBay,
    eArena_Window,
    eVillage_Factory,
    eVillage_Market,
    eSoldierGrow_Window_EvolTap,
    eSoldierGrow_Window_ComTap,
    Upgrade_Castle,
    Upgrade_Market,
    Upgrade_Temple,
    Upgrade_Historicsite,
    Upgrade_Laboratory,
    Upgrade_Factory,
    Harvest_Market,
    Harvest_Temple,
    Harvest_Historicsite,
    Factory_Make,
    Laboratory_Ballista,
    Laboratory_Catapult,
    Laboratory_PoisonLauncher,
    Laboratory_Stinger,
    Laboratory_Trebuchet,
    Laboratory_ThunderThrower,
    Laboratory_ArrowTower,
    Laboratory_SnareLuncher,
    Laboratory_MiniCatapult,
    Laboratory_SpearLauncher,
    Laboratory_CannonTower,
    Laboratory_WizardTower,
    Quest_Siege,
    Quest_Arena,
    SkillBook_Equip,
    SiegeWeapon_Ballista,
    SiegeWeapon_Catapult,
    SiegeWeapon_PoisonLauncher,
    SiegeWeapon_Stinger,
    SiegeWeapon_Trebuchet,
    SiegeWeapon_ThunderThrower,
    SiegeWeapon_ArrowTower,
    SiegeWeapon_SnareLuncher,
    SiegeWeapon_MiniCatapult,
    SiegeWeapon_SpearLauncher,
    SiegeWeapon_CannonTower,
    SiegeWeapon_WizardTower,
    eItem_Growth,
    Boss_Dungeon,
    DailyDungeon_Left,
    DailyDungeon_Right,
    Shop_GachaTap_LowSoldier,
    Shop_GachaTap_HighSoldier,
    Shop_GachaTap_LowEquipment,
    Shop_GachaTap_HighEquipment,
    SkillBook_Make,
    Atk_Weapon,
    Def_Weapon,
    eFriendWin,
    eShop_Window_AurelTap,
    eBurning_Crusade,
    eShopSummonUI
};
}

// Jumps from anywhere to the screen that helps.
class CGUINaviPopupMgr : public CSingleton<CGUINaviPopupMgr> {
public:
    bool NaviState(Common::eNaviPosType /*to*/, std::uint32_t /*dungeon*/) {
        notBuiltYet("jumping to other screens");
        return false;
    }
};
