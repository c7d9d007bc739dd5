// Where each target of a jump leads: one table of steps.
#include "app/frame_load.h"
#include "data/tables.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/item/item_inven_mgr.h"
#include "features/item/upgrade_tabs.h"
#include "features/shop/shop_tabs.h"
#include "features/siege/match_data.h"
#include "features/siege/requests.h"
#include "features/soldier/upgrade_open_type.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/navi_steps.h"
#include "ui/other_converter.h"
#include "ui/popup_manager.h"
#include "ui/to_build.h"
#include "ui/window_manager.h"

using namespace Common;
using namespace Navi;
using enum eNaviPosType;
using enum eSceneID;

// What the steps of several features are made of
namespace Navi {
std::vector<Way>& Ways::all() {
    static std::vector<Way> ways;
    return ways;
}

bool manned(eFormationSlot slot) { return roster().GetFormationCount(slot) != 0; }

Step only(eSceneID scene, Steps steps) {
    return [=](const Jump& jump) { return jump.from != scene || take(steps, jump); };
}
Step lobby(Steps steps) { return only(Frame_Lobby, std::move(steps)); }
Step town(Steps steps) { return only(Frame_Town_0, std::move(steps)); }
bool lobbyOrTown(const Jump& jump) { return jump.from == Frame_Lobby || jump.from == Frame_Town_0; }

Step returnTo(eReturnLobby screen) {
    return [=] { navi().SelectLobbyReturn = screen; };
}

void closeAll() {
    windows().ClouseWindow("WindowAllClose");
    windows().ClouseWindow("PopupAllClose");
}
void say(int title, std::string body, ePopupBtnType buttons) {
    CPopupManager::GetInst().OpenPopup(
        {.MemBtnType = buttons, .MemTitle = GetString(title), .MemBody = std::move(body)});
}

bool reached(int level, const TooEarly& words, int told) {
    if (player().Level >= level) return true;
    say(854, GetString(words.before) + std::to_string(told) + GetString(words.after), words.buttons);
    return false;
}
bool unlocked(eContent content, const TooEarly& words) {
    return reached(tables().UnlockLevel(content), words, tables().UnlockLevel(content));
}
Step QuestNaviSetting(eQuestNaviType type) {
    return [=] {
        navi().m_QuestNaviOn = true;
        navi().m_QuestNaviType = type;
    };
}

void expectBattle(bool possible) {
    if (possible) return;
    navi().QuestNaviClear();
    navi().m_MatchNaviFail = true;
}
}

namespace {
// Scenes

void loadLobby(eSceneEffectType effect) {
    frames().ChangeSceneClass<CFrameLoad_Lobby>(Frame_Load, false, effect, 0.1f, 0);
}

// What the town shows when the player enters it next.
Step townShows(eReturnTown place) {
    return [=] {
        navi().MemReturnTwon = place;
        sayNotBuiltYet("the buildings of the town");
    };
}

// Windows

void closeWindows() {  // other popups stay
    windows().ClouseWindow("CGUINaviPopupWin");
    windows().ClouseWindow("WindowAllClose");
}

Steps shop(ShopTapName tab) { return {closeAll, open("CGUIShopNormalUI", static_cast<std::int32_t>(tab)), closePopup}; }
Step growth(eSoldierUpgradeState tab) { return open("CGUISoldierUpgrade", CSoldierUpgradeOpenType{0, tab}); }
Step growthTab(eSoldierUpgradeState tab) {
    return [=] { navi().SoldierState = tab; };
}

// Steps for a window that only some scenes have. One that no scene has yet tells so when it is opened.
Step whereThereIs(const char* window, Steps steps) {
    return [=](const Jump& jump) {
        const bool elsewhere = !windows().find(window) && INGUIWinMgr::built(window);
        return elsewhere || take(steps, jump);
    };
}
void oldShop() {
    if (!windows().find("CGUIMainShopWin")) return;
    closeAll();
    windows().OpenWindow("CGUIMainShopWin");
}

Step needs(eContent content, TooEarly words) {
    return [=] { return unlocked(content, words); };
}
int naviLevel(eNaviPosType target) {
    const auto* row = tables().MemNaviData.find(target);
    return row ? row->Level : 0;
}
bool townLevel(const Jump& jump) { return reached(naviLevel(jump.to), forTown, tables().UnlockLevel(eContent::Arena)); }
bool dailyLevel() { return reached(naviLevel(eDailyDungeon_Window), forDaily, naviLevel(eDailyDungeon_Window)); }

// Battles

void enterSiege() {
    if (unlocked(eContent::Siege, forSiege)) LoadMyMatchData();
}

// Stages

void openStage(std::uint32_t stage) { windows().OpenWindow("CGUINormalDungoen", stage, 1); }
void anyStage(const Jump& jump) { jump.dungeon ? openStage(jump.dungeon) : windows().OpenWindow("CGUINormalDungoen"); }

// Never beyond the one after the player's last.
void reachedStage(Jump jump) {
    const auto last = tables().GetDungeonData(dungeons().LastDungeon);
    if (!last.empty() && last.front()->MemNextID) jump.dungeon = std::min(jump.dungeon, last.front()->MemNextID);
    anyStage(jump);
}

void hellStage() {
    const auto stage = dungeons().HellDungeonMapID();
    if (!stage) return say(847, GetString(1378));
    closeAll();
    openStage(stage);
}

std::uint32_t bossStage() {
    return dungeons().LastDungeon < 1306010 ? dungeons().LastDungeon : dungeons().LastDungeon2;
}

// The lobby opens the stage when the player gets there.
void reserve(std::uint32_t stage) {
    navi().ReserveQuestNavi = navi().m_QuestNaviOn = true;
    navi().ReserveQuestNaviId = navi().m_DunID = stage;
    navi().m_QuestNaviType = eQuestNaviType::Dungeon;
}
void reserveStage(const Jump& jump) {
    if (jump.dungeon) reserve(jump.dungeon);
}
void reserveBoss() {
    reserve(bossStage());
    navi().ReserveQuestNaviBoss = true;
}

// Quests: the screen on the way shows where to tap.

Step provided(bool (*possible)()) {
    return [=] { return possible() || (navi().QuestNaviClear(), false); };
}

// The target is one of six weapons, counted from the first.
Step weapon(eWarfareWeaponType family, eNaviPosType first) {
    return [=](const Jump& jump) {
        navi().m_WeaponType = family;
        navi().m_WarfareID = static_cast<int>(jump.to) - static_cast<int>(first);
    };
}

// Work in a building of the town, if there is any to do.
Steps work(
    eQuestNaviType type, bool (*possible)(), eTownObjID building, Step which = [] {}) {
    static constexpr eReturnTown places[] = {eReturnTown::Castle,     eReturnTown::Market,  eReturnTown::Temple,
                                             eReturnTown::Laboratory, eReturnTown::Factory, eReturnTown::Historicsite};
    return {QuestNaviSetting(type),
            which,
            provided(possible),
            [=] { navi().m_TownObject = building; },
            lobby({townShows(places[static_cast<int>(building)])}),
            town({closeAll}),
            lobbyOrTown};
}
Steps upgrade(eTownObjID building) {
    return work(eQuestNaviType::Upgrade, COtherConverter::GetTownBuildingIdleChack, building);
}
Steps harvest(eTownObjID building) { return work(eQuestNaviType::Harvest, COtherConverter::CanHarvest, building); }
Steps research(eWarfareWeaponType family, eNaviPosType first) {
    return work(eQuestNaviType::Enchant, COtherConverter::CanUnitUpgrade, eTownObjID::Laboratory,
                weapon(family, first));
}

void expectSiege() { expectBattle(CMatchData::GetInst().ChackBattle()); }

void questSiege() {
    navi().m_QuestNaviOn = true;
    LoadMyMatchData();
}
void siegeScreen() {
    manned(eFormationSlot::TownDef1Wave) ? windows().OpenWindow("CGUIMatchMain") : TownFirstDefFormaiton();
}

bool ownsSkillBook() {
    if (store().MySkillBook()) return true;
    say(1578, GetString(1608));
    return false;
}

std::vector<Way> allWays() {
    using Back = eReturnLobby;
    using Tab = eSoldierUpgradeState;
    using Quest = eQuestNaviType;
    using enum eTownObjID;
    using enum eWarfareWeaponType;
    const auto daily = all({closeAll, lobby({open("CWeekdun_Ready_UI_RE")}), town({returnTo(Back::GoWeek)})});
    const auto village = [](eReturnTown place) { return all({lobby({townShows(place)}), town({closeAll})}); };
    const auto siege = lobby({townShows(eReturnTown::SiegeWarfare)});

    // clang-format off
    return {
        // Shops and friends
        {eShop_Window, eShop_Window_GachaTap, {closeAll, open("CGUIShopNormalUI", std::int32_t(ShopTapName::eCarat))}},
        {eShop_Window_KeyTap,   shop(ShopTapName::eKey)},
        {eShop_Window_GoldTap,  shop(ShopTapName::eGold)},
        {eShop_Window_CaratTap, shop(ShopTapName::eCarat)},
        {eShop_Window_AurelTap, shop(ShopTapName::eAurel)},
        {eShopSummonUI,         {closeAll, open("CUIShopSummonUI"), closePopup}},
        {Shop_GachaTap_LowSoldier, Shop_GachaTap_HighEquipment, {oldShop}},
        {eFriendWin,            {whereThereIs("CGUIFriendWindow", {closeAll, open("CGUIFriendWindow")})}},

        // Soldiers and items
        {eInventory_Window,           {closeAll, lobby({closePopup, inventory(0)}), town({returnTo(Back::GoSoldierInven)})}},
        {eInventory_Window_EquipTap,  {closeAll, lobby({closePopup, inventory(1)}), town({returnTo(Back::GoItemInven)})}},
        {eSoldierGrow_Window,         {closeAll, lobby({growth(Tab::Reinforcement)}), town({returnTo(Back::GoSoldierGrow)})}},
        {eSoldierGrow_Window_EvolTap, {closeWindows, lobby({growth(Tab::Evolution)}),
                                       town({returnTo(Back::GoSoldierGrow), growthTab(Tab::Evolution)})}},
        {eSoldierGrow_Window_ComTap,  {closeWindows, lobby({growthTab(Tab::Combine), open("CGUISoldierUpgrade")}),
                                       town({returnTo(Back::GoSoldierGrow), growthTab(Tab::Combine)})}},
        {eItem_Growth,                {closeAll, lobby({closePopup, open("NGUIItemUpgrade", eItemUpgradeTab::Strengthen)}),
                                       town({returnTo(Back::GoItemUpgrade)})}},
        {SkillBook_Equip,             {provided(ownsSkillBook), closeAll, QuestNaviSetting(Quest::SkillBookEquip),
                                       lobby({closePopup, inventory(2)}), town({returnTo(Back::GoItemInven)}), lobbyOrTown}},
        {SkillBook_Make,              {QuestNaviSetting(), closeAll,
                                       whereThereIs("NGUIItemUpgrade", {open("NGUIItemUpgrade", eItemUpgradeTab::CraftSkillBook)})}},

        // Dungeons
        {eLast_Battle_Ready_Window, {closeAll, returnTo(Back::NowStage), [] { loadLobby(eSceneEffectType::CutChange); }}},
        {eDungeon_Window,           {closeAll, lobby({reachedStage}), town({reserveStage, returnTo(Back::StageSelect)})}},
        {eDungeon_Chapter1_Window,  {closeAll, lobby({anyStage}), town({reserveStage, returnTo(Back::StageSelect)})}},
        {eDungeon_Chapter_2_Window, {hellStage}},
        {Boss_Dungeon,              {closeAll, lobby({[] { openStage(bossStage()); }}),
                                     town({reserveBoss, returnTo(Back::StageSelect)})}},
        {eDailyDungeon_Window,      {needs(eContent::Weekly, forDaily), daily}},
        {DailyDungeon_Left,         {QuestNaviSetting(Quest::DailyDungeon_Left), dailyLevel, daily}},
        {DailyDungeon_Right,        {QuestNaviSetting(Quest::DailyDungeon_Right), dailyLevel, daily}},
        {eDestinyTower_Window,      {needs(eContent::DestinyTower, forTower), closeAll, lobby({open("CNGUITowerWin")}),
                                     town({returnTo(Back::DestinyTower)})}},

        // Other players
        {eSiege_Window, {closeAll, lobby({enterSiege})}},
        {Quest_Siege,   {QuestNaviSetting(Quest::Siege), closeAll, expectSiege, needs(eContent::Siege, forSiege), questSiege}},
        {SiegeWeapon_Ballista, SiegeWeapon_ThunderThrower,
                        {QuestNaviSetting(Quest::Siege_Attack), closeAll, weapon(Attack, SiegeWeapon_Ballista), expectSiege,
                         siege, town({siegeScreen}), lobbyOrTown}},
        {SiegeWeapon_ArrowTower, SiegeWeapon_WizardTower,
                        {QuestNaviSetting(Quest::Siege_Defence), closeAll, weapon(Defence, SiegeWeapon_ArrowTower),
                         siege, town({siegeScreen}), lobbyOrTown}},
        {Atk_Weapon,    {QuestNaviSetting(), closeAll, needs(eContent::Siege, forSiege), open("CGUISiegeUpgradeWin", 0)}},
        {Def_Weapon,    {QuestNaviSetting(), closeAll, needs(eContent::Siege, forSiege), open("CGUISiegeUpgradeWin", 1)}},

        // The town
        {eVillage_Temple,         {closeAll, townLevel, village(eReturnTown::Temple)}},
        {eVillage_Castle,         {closeAll, townLevel, village(eReturnTown::Castle)}},
        {eVillage_EngineeringBay, {closeAll, townLevel, village(eReturnTown::Laboratory)}},
        {eVillage_Factory,        {townLevel, closeAll, village(eReturnTown::Factory)}},
        {eVillage_Market,         {closeWindows, townLevel, village(eReturnTown::Market)}},
        {Upgrade_Castle,          upgrade(Castle)},
        {Upgrade_Market,          upgrade(Market)},
        {Upgrade_Temple,          upgrade(Temple)},
        {Upgrade_Historicsite,    upgrade(Historicsite)},
        {Upgrade_Laboratory,      upgrade(Laboratory)},
        {Upgrade_Factory,         upgrade(Factory)},
        {Harvest_Market,          harvest(Market)},
        {Harvest_Temple,          harvest(Temple)},
        {Harvest_Historicsite,    harvest(Historicsite)},
        {Factory_Make,            work(Quest::Enchant, COtherConverter::CanCreateItem, Factory)},
        {Laboratory_Ballista,   Laboratory_ThunderThrower, research(Attack, Laboratory_Ballista)},
        {Laboratory_ArrowTower, Laboratory_WizardTower,    research(Defence, Laboratory_ArrowTower)},

        {eNone, {}},
    };
    // clang-format on
}
}

bool CGUINaviPopupMgr::NaviState(eNaviPosType type, std::uint32_t dungeonnum) {
    static const auto ways = [] {
        auto all = allWays();
        all.insert(all.end(), Ways::all().begin(), Ways::all().end());
        return all;
    }();
    const Jump jump{type, dungeonnum, frames().GetNowSceneID()};
    QuestNaviClear();
    if (jump.from != Frame_Lobby) {
        SaveType = type;
        SaveDungeonNum = dungeonnum;
        navi().SelectLobbyReturn = eReturnLobby::QuestNavi;
        loadLobby(eSceneEffectType::FideInOut);
    }
    const auto way = std::ranges::find_if(ways, [&](auto& way) { return way.first <= type && type <= way.last; });
    return way != ways.end() && take(way->steps, jump);
}
