#pragma once
#include "data/store.h"

namespace Common {
// Screens to which the game can guide the player.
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
// Situations in which the game suggests screens that help.
enum class eNaviWinType { eHonor, eDefeat, eSoldierInven, eItemGrow, eSoldierGrow };
// Topics of the help window. Those about events and the guild's town have only numbers.
enum class eHelpTextType {
    eSoldierGrow,
    eItemGrow,
    eChet,
    eGlobalSkill,
    eDestinyTower,
    eAttendance,
    eWarface,
    eVip,
    eVip1,
    eVip2,
    eVip3,
    eVip4,
    eVip5,
    eVip6,
    eVip7,
    eVip8,
    eVip9,
    eVip10,
    eSiegeUpgrade,
    ePanther,
    eRsettime,
    e21,
    e22,
    e23,
    e24,
    e25,
    e26,
    e27,
    e28,
    e29,
    e30,
    e31,
    e32,
    eRaid,
    eGrowPackage,
    eSoldierBoard,
    eReturnUser,
    eNewUser,
    eVevuve,  // despite its name, the factory in the guild's town
    eMax
};
}

// The player level from which a screen is suggested.
struct CNaviData {
    Common::eNaviPosType Pos{};
    std::int32_t Level = 0;
};
void columns(Columns& c, const CNaviData& r);
bool finishRow(CNaviData& r);

// A window that suggests up to four screens.
struct CNaviWinData {
    Common::eNaviWinType WindowType{};
    std::array<Common::eNaviPosType, 4> PosType{};
    std::array<std::int32_t, 4> BottonIcon{};
    Localized<std::string_view> Title;
    Localized<std::array<std::string_view, 4>> BottonTitle, BottonText;  // empty if there is no such button
};
void columns(Columns& c, const CNaviWinData& r);
bool finishRow(CNaviWinData& r);

struct CNaviIndex {
    std::int32_t Index = 0;
    std::string_view Name;
};
void columns(Columns& c, const CNaviIndex& r);

struct CHelpTextData {
    Common::eHelpTextType Type{};
    Localized<std::string_view> Title;
    Localized<std::int32_t> TitleSize;
    Localized<std::string_view> Text;
    Localized<std::int32_t> TextSize;
};
void columns(Columns& c, const CHelpTextData& r);

struct CBannedWord {
    std::string_view Word, ChangeWord;
};
void columns(Columns& c, const CBannedWord& r);
bool finishRow(CBannedWord& r);

struct HelpTables {
    HelpTables();
    FirstRow<&CNaviData::Pos> MemNaviData;
    FirstRow<&CNaviWinData::WindowType> MemNaviWinData;
    AllRows<CNaviIndex> MemNaviIndex;
    Groups<&CHelpTextData::Type> MemHelpTextData;
    LastRow<&CBannedWord::Word> MemBannedWord;

    CHelpTextData* GetHelpData(Common::eHelpTextType type) const { return MemHelpTextData.find(type); }
    std::string_view GetHelpText(Common::eHelpTextType type) const;
};
