// Runs jumps to screens, and defines the steps that the jumps of several features use.
#include "data/tables.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/frame_load.h"
#include "ui/navi_steps.h"

using namespace Common;
using enum eSceneID;

namespace Navi {
std::vector<Way>& Ways::all() {
    static std::vector<Way> ways{{eNaviPosType::eNone, Steps{}}};  // a jump to nowhere always succeeds
    return ways;
}

bool hasSoldiers(eFormationSlot slot) { return roster().GetFormationCount(slot) != 0; }

static Step onlyIn(eSceneID scene, Steps steps) {
    return [=](const Jump& jump) { return jump.from != scene || take(steps, jump); };
}
Step lobby(Steps steps) { return onlyIn(Frame_Lobby, std::move(steps)); }
Step town(Steps steps) { return onlyIn(Frame_Town_0, std::move(steps)); }
bool lobbyOrTown(const Jump& jump) { return jump.from == Frame_Lobby || jump.from == Frame_Town_0; }

Step returnTo(eReturnLobby screen) {
    return [=] { navi().SelectLobbyReturn = screen; };
}
Step townShows(eReturnTown place) {
    return [=] { navi().MemReturnTwon = place; };
}

void closeAll() { windows().ALLCloseWindow(); }
void closeWindows() {
    windows().ClouseWindow("CGUINaviPopupWin");
    windows().ClouseWindow("WindowAllClose");
}
Step ifSceneHas(const char* window, Steps steps) {
    return [=](const Jump& jump) { return !windows().find(window) || take(steps, jump); };
}

void showNotice(int title, std::string body, ePopupBtnType buttons) {
    CPopupManager::GetInst().OpenPopup(
        {.MemBtnType = buttons, .MemTitle = GetString(title), .MemBody = std::move(body)});
}

bool reached(int level, const TooEarly& words, int shownLevel) {
    if (player().Level >= level) return true;
    showNotice(854, GetString(words.before) + std::to_string(shownLevel) + GetString(words.after), words.buttons);
    return false;
}
bool unlocked(eContent content, const TooEarly& words) {
    return reached(tables().UnlockLevel(content), words, tables().UnlockLevel(content));
}
Step needs(eContent content, TooEarly words) {
    return [=] { return unlocked(content, words); };
}
int naviLevel(eNaviPosType target) {
    const auto* row = tables().MemNaviData.find(target);
    return row ? row->Level : 0;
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
Step onlyIf(bool (*possible)()) {
    return [=] {
        if (possible()) return true;
        navi().QuestNaviClear();
        return false;
    };
}
Step weapon(eWarfareWeaponType family, eNaviPosType firstTarget) {
    return [=](const Jump& jump) {
        navi().m_WeaponType = family;
        navi().m_WarfareID = static_cast<int>(jump.to) - static_cast<int>(firstTarget);
    };
}
}

bool CGUINaviPopupMgr::NaviState(eNaviPosType type, std::uint32_t dungeonnum) {
    const Navi::Jump jump{type, dungeonnum, frames().GetNowSceneID()};
    QuestNaviClear();
    if (jump.from != Frame_Lobby) {
        SaveType = type;
        SaveDungeonNum = dungeonnum;
        SelectLobbyReturn = eReturnLobby::QuestNavi;
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Frame_Load);
    }
    const auto& ways = Navi::Ways::all();
    const auto way = std::ranges::find_if(ways, [&](auto& way) { return way.first <= type && type <= way.last; });
    return way != ways.end() && take(way->steps, jump);
}
