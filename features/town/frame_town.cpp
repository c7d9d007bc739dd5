#include "features/town/frame_town.h"

#include "app/sound_manager.h"
#include "engine/world.h"
#include "features/guild/requests.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/requests.h"
#include "features/siege/requests.h"
#include "features/social/chat_manager.h"
#include "features/social/requests.h"
#include "features/town/stroller.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "ui/frame_load.h"
#include "ui/window_manager.h"

using namespace Common;

static const FrameClass<CFrameTown> known{eSceneID::Frame_Town_0};

namespace {
template <class Request>
bool awaited() {
    return server().MemDisconnectCheck.contains(packetOf<Request>);
}

bool toLobby() { return frames().ChangeSceneClass<CFrameLoad_Lobby>(eSceneID::Frame_Load); }
}

CFrameTown* CFrameTown::now() { return dynamic_cast<CFrameTown*>(frames().GetNowScene()); }

void CFrameTown::Initialize() {
    World::light({225, 225, 225});
    BuildingObjClass.ObjectInit(MemObjCamera);
    if (auto* figure = World::root().child("TownObjSet/Object/Folk/Member"))
        Stroller::letOut(*figure, guild().MemGuildMemberList);
    FModManager::GetInst().PlaySoundBgm("F_Town", 0.7f);
    chat().InitDisplayWin();
    MemObjCamera.Start();
    MemObjCamera.CameraInit();
    windows().Create("CPopup_System", "cguipopup", 0, eSide::Center, eWinType::Popup, false);
    MemMainTopMenu.Init(World::root().child("UI Root/Camera_10"));
    MemChatObj.Init(World::root().child("UI Root/Camera_10/Anchor-BottomRight/GuildChatting"));
}

// After a lost link, the login goes out once the scene stands. It closes all windows and brings the guild anew, so that
// whatever is asked must come after it. Who has yet to agree to it can touch nothing before the town shows.
bool CFrameTown::AfterLoad() {
    const auto login = server().MemLoginState;
    if (login == eLoginState::Login_Ready || login == eLoginState::Login_ing) return false;
    if (login == eLoginState::None || !guild().has()) navi().MemReturnTwon = eReturnTown::None;
    if (!std::exchange(MemAsked, true) && guild().has()) {
        // A battle may lead here before the guild's buildings were told.
        if (!guild().levelOf(eBuildingType::Castle)) SendGetGuildInfo();
        // A new member has yet to hear what was said.
        if (chat().GetTownText().empty()) SendRequestGuildChat(0);
    }
    return ChackTownOpen(navi().MemReturnTwon);
}

bool CFrameTown::ChackTownOpen(eReturnTown ReturnID) {
    if (ReturnID == eReturnTown::GuildBattle) {
        navi().MemReturnTwon = eReturnTown::GuildBattle2;
        SendGuildBattleInfo();
        SendGuildBattleOccupyInfo();
        return false;
    }
    if (ReturnID == eReturnTown::SiegeWarfare) openTownSieges();
    const bool mayOpen =
        awaited<C2G_GUILD_BATTLE_INFO_REQ>() || awaited<C2G_GUILD_BATTLE_OCCUPY_INFO_REQ>() || windows().waiting();
    if (ReturnID == eReturnTown::GuildBattle2 && mayOpen) return false;
    navi().MemReturnTwon = eReturnTown::None;
    return true;
}

// Who has lost their guild on the way here goes on to the lobby.
void CFrameTown::FadeInEnd() {
    MemObjCamera.SelectCameraZoom();
    if (!guild().has() && toLobby()) return;
    Update();  // the next one is two frames away
    closeLoadingScreen();
}

// Nothing can be done here without a link.
bool CFrameTown::cameBack(bool linked) {
    if (!linked) toLobby();
    return true;
}

void CFrameTown::Update() {
    MemObjCamera.Update();
    if (!guild().has()) return;  // the player is told, and sent home: what lies behind stays as it was
    BuildingObjClass.ObjectDataSet();
    MemMainTopMenu.StatusUpdate();
    MemMainTopMenu.Update();
    MemChatObj.Update();
    watchGuildBattle();
}

void CFrameTown::LanguageSetting() {
    if (auto* signs = World::root().child("UI Root/Camera_10")) sayAgain(*signs);
}

void CFrameTown::Release() { chat().CloseDisplay(); }

// The end of a guild battle closes its windows, once.
void CFrameTown::watchGuildBattle() {
    if (!guildBattle().hasJustEnded()) return;
    if (!windows().isOpen("CNGUIGuildBattleReadyUI") && !windows().isOpen("CNGUIGuildBattleEnterUI")) return;
    windows().ALLCloseWindow();
    notice(1446, 2624, 1448);
}
