// The screens that the lobby opens automatically, when the player returns from a battle or jumps to one of them.
#include "data/tables.h"
#include "features/arena/requests.h"
#include "features/dungeon/auto_battle.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/entry.h"
#include "features/item/item_inven_mgr.h"
#include "features/item/upgrade_tabs.h"
#include "features/lobby/frame_lobby.h"
#include "features/quest/quest_manager.h"
#include "features/siege/requests.h"
#include "features/social/friend_manager.h"
#include "features/special/week_dungeon_mngr.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/navi_steps.h"
#include "ui/window_manager.h"

using enum Common::eReturnLobby;
using Common::eMapType;
using namespace Navi;

namespace {
// The selected stage. If the tables don't know it, it counts as an ordinary stage without a next one.

const ServerDungeonData* firstRow() {
    const auto rows = tables().GetDungeonData(dungeonRun().SelectDungeon);
    return rows.empty() ? nullptr : rows.front();
}

bool stageIs(eMapType kind) {
    const auto* base = tables().GetDungeonBaseData(dungeonRun().SelectDungeon);
    return base && base->Type == kind;
}

void selectMap() {
    if (const auto* row = firstRow()) dungeonRun().SelectDungeon = row->MemMapId;
}

void selectNext() {
    if (const auto next = DungeonDataMgr::NextOpenStage(dungeonRun().SelectDungeon)) dungeonRun().SelectDungeon = next;
}

// True for a hell stage. The crusade's stages have the same type, but aren't hell stages.
bool isHellStage() {
    const auto* row = firstRow();
    return row && row->MemHell == 1;
}

// Another hell stage that has tries left today; 0: none.
std::uint32_t nextHellStage() {
    for (std::uint32_t stage : {1102011, 1104011, 1106011, 1202011, 1204011, 1206011, 1302011, 1304011, 1306011})
        if (stage != dungeonRun().SelectDungeon && DungeonDataMgr::IsHellStageOpen(stage) &&
            DungeonDataMgr::HellTriesLeft(stage).value_or(0) > 0)
            return stage;
    return 0;
}

// The steps of the table below

constexpr auto storyMap = "CGUINormalDungoen", battleReady = "CGUIBattleReadyWin", towerWin = "CNGUITowerWin",
               weekWin = "CWeekdun_Ready_UI_RE", crusadeMap = "CGUIBurning_Crusade_UI", itemGrowth = "NGUIItemUpgrade";

// Returns the window to open: hell stages have their own map and formation window.
const char* forSelectedStage(const char* window) {
    if (!isHellStage() || !window) return window;
    const std::string_view name = window;
    if (name == storyMap || name == crusadeMap) return "CGUIHellDungoen";
    return name == battleReady ? "CGUIBattleReadyWin_Hell" : window;
}

void openStage(const char* window) { windows().OpenWindow(forSelectedStage(window), dungeonRun().SelectDungeon); }
void openReady() { windows().OpenWindow(forSelectedStage(battleReady)); }
Step openWithStage(const char* window) {
    return [=] { openStage(window); };
}
Step openBuiltIn(const char* window, const char* layout) {
    return [=] {
        windows().OpenWindowFromPrefabs(window, layout, 7, Common::eSide::Center, Common::eWinType::Window, true);
    };
}

void setDifficulty() { dungeons().DifficultTypeSetting(); }

void openTowerOrStory() { stageIs(eMapType::Tower) ? windows().OpenWindow(towerWin) : openStage(storyMap); }

void openMapOfStage() {
    if (stageIs(eMapType::Dailly)) return windows().OpenWindow(weekWin);
    if (stageIs(eMapType::Hell)) return openStage(crusadeMap);
    openTowerOrStory();
}

void openWeeklyBattle() {
    windows().OpenWindow(weekWin);
    if (weekly().CheckOpenWeek(weekly().MemSelectIdx))
        windows().OpenWindow(battleReady);
    else
        notice(1843, 2998, 1844);  // it has closed in the meantime
}

void openSoldiers() { CGUIItemInvenMgr::GetInst().InvenOpen(0); }
void openItems() {
    CGUIItemInvenMgr::GetInst().InvenOpen(navi().m_QuestNaviType == eQuestNaviType::SkillBookEquip ? 2 : 1);
}

bool repeatBattle() {
    if (isHellStage()) {
        const auto stage = nextHellStage();
        if (!stage) return false;
        dungeonRun().SelectDungeon = stage;
        openStage(storyMap);
        openReady();
        return true;
    }
    if (stageIs(eMapType::Dailly)) {
        openWeeklyBattle();
    } else {
        selectMap();
        if (!stageIs(eMapType::Event)) openStage(storyMap);  // event stages are on no map
        windows().OpenWindow(battleReady);
    }
    auto* ready = windows().find<AutoBattleStarter>(battleReady);
    if (!ready || !windows().waiting(battleReady)) return false;  // a weekly dungeon may have closed
    ready->MemAutoTimer = 1;
    ready->MemAutoBattle = true;
    return true;
}

void explainRefusedBattle() {
    if (roster().CheckMaxCount())
        navi().NaviPopupOpen(Common::eNaviWinType::eSoldierInven);
    else if (std::cmp_greater_equal(ownItems().MemItemDataList.size(), ownItems().ItemInvenCount))
        navi().PopupOpen(Common::eNaviPopUpType::itemfull);
    else
        Entry::checkKeys(dungeonRun().SelectDungeon);
}

const Steps* stepsTo(Common::eReturnLobby screen) {
    static const std::map<Common::eReturnLobby, Steps> ways{
        {NextStage, {selectNext, openWithStage(storyMap), openWithStage("CGUIDungeonPopup")}},
        {GoLobby, {setDifficulty}},
        {StageSelect, {openWithStage(storyMap)}},
        {NowStage, {selectMap, openWithStage(storyMap), openReady}},
        {NowStageWeek, {openWeeklyBattle}},
        {GoLobbyLose, {setDifficulty}},
        {StageSelectLose, {openWithStage(storyMap), [] { navi().NaviPopupOpen(Common::eNaviWinType::eDefeat); }}},
        {NowStageLose, {selectMap, openTowerOrStory, openReady}},
        {DestinyTower, {open(towerWin)}},
        {GoWarfare, {[] { LoadMyMatchData(); }}},
        {GoArena, {open("CUISelectContentsPVPUI"), [] { SendArenaEnter(); }}},
        {GoWeek, {open(weekWin)}},
        {GoSoldierGrow, {setDifficulty, open("CGUISoldierUpgrade")}},
        {GoItemInven, {setDifficulty, closePopup, openItems}},
        {GoFriend, {[] { windows().OpenWindow("CGUIFriendWindow", friends().FriendLastTap); }}},
        {GoQuest, {[] { quests().SetQuestTap(); }, open("CGUIQuest_Story_UI")}},
        {GoSoldierInven, {setDifficulty, closePopup, openSoldiers}},
        {GoShop, {open("CUIShopSummonUI")}},
        {GoFormation, {selectMap, openMapOfStage, openReady}},
        {GoItemUpgrade, {setDifficulty, closePopup, open(itemGrowth, eItemUpgradeTab::Strengthen)}},
        {GoItemRankUp, {setDifficulty, closePopup, open(itemGrowth, eItemUpgradeTab::Promotion)}},
        {GoItemMix, {setDifficulty, closePopup, open(itemGrowth, eItemUpgradeTab::CombinationMat)}},
        {AutoBattle, {repeatBattle, explainRefusedBattle}},
        {HellNowStage, {selectMap, openWithStage(crusadeMap)}},
        {HellStageSelect, {openWithStage(crusadeMap)}},
        {QuestNavi, {[] { navi().NaviStateLobby(); }}},
        {EventDun, {selectMap, open(battleReady)}},

        // These also set the return target for the next visit to the lobby. AutoWeek does nothing else.
        {AutoWeek, {returnTo(AutoWeek)}},
        {GoGuild, {openBuiltIn("CGUIGuild_Ready", "Guild_Ready"), returnTo(GoGuild)}},
        {GoRaid, {openBuiltIn("CGUIRaidReady", "Raid_Ready"), returnTo(GoRaid)}},
    };
    const auto found = ways.find(screen);
    return found == ways.end() ? nullptr : &found->second;
}
}

bool CFrameLobby::SelectLobbyOpen(Common::eReturnLobby ReturnID) {
    const auto* steps = stepsTo(ReturnID);
    return steps && take(*steps, {});
}
