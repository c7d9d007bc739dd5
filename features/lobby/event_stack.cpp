#include "features/lobby/event_stack.h"

#include "app/frame_manager.h"
#include "app/news.h"
#include "app/time_manager.h"
#include "battle/engine/battle_manager.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/lobby/frame_lobby.h"
#include "features/quest/quest_manager.h"
#include "features/raid/raid_data_manager.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/seen_today.h"
#include "ui/exit_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eEventStack;

namespace {
// What an entry shows, and who says that it is over.
enum class Ends { atOnce, byItsWindow };
struct Popup {
    const char* window;
    Ends ends;
    bool lobbyOnly = false;
    void (*open)(const char* window) = [](const char* window) { windows().OpenWindow(window); };
};
const std::map<Common::eEventStack, Popup> popups{
    {Attendance,
     {"CGUIAttendanceCheck", Ends::byItsWindow, false,
      [](const char* window) {
          windows().OpenWindow(window);
          News::playerIsNeeded.tell();
      }}},
    {Packeage_NewUserPack, {"CGUIBM_Newcomer_Knights_UI", Ends::atOnce}},
    {NewUser, {"CGUIEventUI_NewAttendanceCheck", Ends::byItsWindow, true}},
    {RaidBoss, {"CGUIRaidAppearWin", Ends::byItsWindow, true}},
    {Capter_Easy, {"CCapter_Easy", Ends::atOnce, true}},
    {Capter_Normal, {"CCapter_Nomal", Ends::atOnce, true}},
    {Capter_Hard, {"CCapter_Hard", Ends::atOnce, true}},
    {QuestComplete,
     {"CNGUIQuestNotice", Ends::byItsWindow, false, [](const char*) { quests().OpenQuestClearNaviPopup(); }}},
};

// The last stage of each difficulty, and the bit among the tutorials that says its scene was seen.
constexpr struct {
    std::uint32_t stage;
    int bit;
    Common::eEventStack scene;
} chapters[] = {{1106010, 20, Capter_Easy}, {1206010, 21, Capter_Normal}, {1306010, 22, Capter_Hard}};

constexpr std::int32_t newcomerOffers[] = {10000081, 10000082, 10000083};

bool lobbyIsBare() {
    return CExitManager::GetInst().CheckTutorial() && !windows().waiting() && windows().MemOpenList.empty();
}

const Listener backKey{News::backKeyCloses, [](const std::string& window) {
                           if (window != "CGUIHellDungeonOpenEftWin") return;
                           INGUIEventStack::GetInst().ProgressEndEventStack(HellDungeon);
                       }};
}

// Collecting

void INGUIEventStack::ChackLobbyOpenStack() {
    using enum Common::eReturnLobby;
    StackProgressState = false;  // what showed at the last visit went with its scene
    if (std::exchange(FristPowerON, false)) checkNewcomer();
    checkAttendance();
    checkQuests();
    checkChapters();
    if (raids().GetRaidBossID && !battle().MemMecro) add(MemFirstStackList, RaidBoss);
    afterwards = None;
    if (!MemFirstStackList.empty()) afterwards = std::exchange(navi().SelectLobbyReturn, GoLobby);
    // Whom a popup has stopped begins anew, and the lobby is here.
    if (afterwards == AutoBattle || afterwards == GoLobby || afterwards == GoLobbyLose) afterwards = None;
}

void INGUIEventStack::add(std::vector<eEventStack>& list, eEventStack Type) {
    if (std::ranges::find(list, Type) == list.end()) list.push_back(Type);
}

void INGUIEventStack::checkNewcomer() {
    const auto& switches = CContentOpenManager::GetInst();
    auto& player = CPlayerManager::GetInst();
    const auto bought = [](auto offer) { return store().MemPremiumBuyIndexList.contains(offer); };

    if (switches.CheckEventOpen(CContentOpenManager::Evt_NewUserPackage) && !seenToday("CGUIBM_Newcomer_Knights_UI") &&
        !std::ranges::all_of(newcomerOffers, bought) && player.MemPlayerData.NewPackageTime > serverNow())
        add(MemFirstStackList, Packeage_NewUserPack);

    if (switches.CheckEventOpen(CContentOpenManager::Attendance_NewUser) && !seenToday("NewUser") &&
        player.NewUserRewardNum >= 0 && player.NewUserRewardNum <= 5 &&
        player.CheckNewReturnUserTime(player.NewUserRewardTime))
        add(MemFirstStackList, NewUser);
}

void INGUIEventStack::checkAttendance() {
    auto& player = CPlayerManager::GetInst();
    if (player.CheckAttendance() && player.MemOpenAttendce) {
        add(MemFirstStackList, Attendance);
        player.MemAttendceEffect = true;
    }
    player.MemOpenAttendce = false;
}

void INGUIEventStack::checkQuests() {
    if (CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::Quest) && quests().m_QuestDirectReserved)
        add(MemThirdStackList, QuestComplete);
    else if (!StackProgressState)  // its reward was taken before the lobby could tell of it
        std::erase(MemThirdStackList, QuestComplete);
}

void INGUIEventStack::checkChapters() {
    for (auto& chapter : chapters) {
        const auto seen = std::int64_t(1) << chapter.bit;
        if (dungeons().LastDungeon != chapter.stage || CPlayerManager::GetInst().MemPlayerData.Tutorial & seen)
            continue;
        server().SendTutorial(seen);
        add(MemFirstStackList, chapter.scene);
    }
}

// Serving

void INGUIEventStack::Update() {
    checkQuests();
    if (MemFirstStackList.empty() && afterwards != Common::eReturnLobby::None && lobbyIsBare())
        return CFrameLobby::SelectLobbyOpen(navi().SelectLobbyReturn = std::exchange(afterwards, {}));
    const auto& list = MemFirstStackList.empty() ? MemThirdStackList : MemFirstStackList;
    if (!list.empty() && !StackProgressState && lobbyIsBare()) serve(list.front());
}

void INGUIEventStack::serve(eEventStack Type) {
    const auto found = popups.find(Type);
    if (found == popups.end()) return Log::error("MemFirstStackList = {}", static_cast<int>(Type));
    const auto& popup = found->second;
    if (popup.lobbyOnly && frames().GetNowSceneID() != Common::eSceneID::Frame_Lobby) return;
    StackProgressState = true;
    popup.open(popup.window);
    // A window that the scene doesn't have would never report its end.
    if (popup.ends == Ends::atOnce || !windows().find(popup.window)) ProgressEndEventStack(Type);
}

void INGUIEventStack::ProgressEndEventStack(eEventStack Type) {
    if (std::erase(MemFirstStackList, Type) || std::erase(MemThirdStackList, Type)) StackProgressState = false;
}
