#include "features/lobby/event_stack.h"

#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "app/time_manager.h"
#include "battle/engine/battle_manager.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/lobby/frame_lobby.h"
#include "features/quest/event_attendance_check.h"
#include "features/quest/quest_manager.h"
#include "features/raid/raid_data_manager.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/seen_today.h"
#include "ui/exit_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eReturnLobby;

bool isLobbyIdle() {
    return CExitManager::GetInst().CheckTutorial() && !windows().waiting() && windows().MemOpenList.empty() &&
           !CSceneLoadingManager::GetInst().IsLoadingOpen() &&
           server().MemLoginState == Common::eLoginState::Connect;  // otherwise a reconnect would close the next window
}

static bool beginGuide() {
    bool begun = false;
    News::guideMayBegin.announce(begun);
    return begun;
}

void INGUIEventStack::Update() {
    if (!isLobbyIdle()) return;
    if (std::exchange(guideMayStart, false) && beginGuide()) return;
    if (!MemFirstStackList.empty()) return openPopup();
    if (quests().m_QuestDirectReserved && CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::Quest))
        quests().OpenQuestClearNaviPopup();
}

void INGUIEventStack::openPopup() {
    const auto popup = MemFirstStackList.front();
    MemFirstStackList.erase(MemFirstStackList.begin());
    if (popup.lesson) server().SendTutorial(popup.lesson);
    windows().OpenWindow(popup.window);
}

// The list of popups

void INGUIEventStack::ChackLobbyOpenStack() {
    auto& player = CPlayerManager::GetInst();
    auto screen = std::exchange(navi().SelectLobbyReturn, None);
    if (std::exchange(FristPowerON, false)) checkNewcomer();
    if (player.MemOpenAttendce && !player.sawAttendance()) {
        add({"CGUIAttendanceCheck"});
        player.MemAttendceEffect = true;
    }
    player.MemOpenAttendce = false;
    checkChapters();
    // If the player has won another stage before this window could open, its beast isn't known any more.
    if (!raids().GetRaidBossID)
        std::erase_if(MemFirstStackList, [](auto& popup) { return popup.window == "CGUIRaidAppearWin"; });
    else if (screen != AutoBattle)
        add({"CGUIRaidAppearWin"});

    guideMayStart = true;
    if (!MemFirstStackList.empty()) screen = GoLobby;  // popups are shown instead of another screen
    const bool opened = CFrameLobby::SelectLobbyOpen(screen);
    if (screen != AutoBattle || !opened) battle().SetMecro(false);  // any other screen ends the automatic repetition
}

void INGUIEventStack::add(const Popup& popup) {
    if (std::ranges::find(MemFirstStackList, popup.window, &Popup::window) == MemFirstStackList.end())
        MemFirstStackList.push_back(popup);
}

void INGUIEventStack::checkNewcomer() {
    constexpr std::int32_t offers[] = {10000081, 10000082, 10000083};
    const auto& switches = CContentOpenManager::GetInst();
    const auto bought = [](auto offer) { return ownItems().MemPremiumBuyIndexList.contains(offer); };

    if (switches.CheckEventOpen(CContentOpenManager::Evt_NewUserPackage) && !seenToday("CGUIBM_Newcomer_Knights_UI") &&
        !std::ranges::all_of(offers, bought) && player().NewPackageTime > serverNow())
        add({"CGUIBM_Newcomer_Knights_UI"});

    if (switches.CheckEventOpen(CContentOpenManager::Attendance_NewUser) && !seenToday("NewUser") &&
        Welcome::newcomer.isDue())
        add({Welcome::newcomer.window});
}

// The last stage of each difficulty is followed by a scene. A bit in the player's lessons says that it has been shown.
void INGUIEventStack::checkChapters() {
    constexpr struct {
        std::uint32_t stage;
        int bit;
        const char* scene;
    } chapters[] = {{1106010, 20, "CCapter_Easy"}, {1206010, 21, "CCapter_Nomal"}, {1306010, 22, "CCapter_Hard"}};
    for (auto& [stage, bit, scene] : chapters) {
        const auto seen = std::int64_t(1) << bit;
        if (dungeons().LastDungeon == stage && !(player().Tutorial & seen)) add({scene, seen});
    }
}
