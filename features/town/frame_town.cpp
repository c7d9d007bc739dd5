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

bool goToLobby() { return frames().ChangeSceneClass<CFrameLoad_Lobby>(eSceneID::Frame_Load); }
}

CFrameTown* CFrameTown::current() { return dynamic_cast<CFrameTown*>(frames().GetNowScene()); }

void CFrameTown::Initialize() {
    World::light({225, 225, 225});
    BuildingObjClass.ObjectInit(MemObjCamera);
    if (auto* figure = World::root().child("TownObjSet/Object/Members/Member"))
        Stroller::spawn(*figure, guild().MemGuildMemberList);
    FModManager::GetInst().PlaySoundBgm("F_Town", 0.7f);
    chat().InitDisplayWin();
    MemObjCamera.Start();
    MemObjCamera.CameraInit();
    windows().Create("CPopup_System", "cguipopup", 0, eSide::Center, eWinType::Popup, false);
    MemMainTopMenu.Init(World::root().child("UI Root/Camera_10"));
    MemChatObj.Init(World::root().child("UI Root/Camera_10/Anchor-BottomRight/GuildChatting"));
}

// If the connection was lost, the game logs in again once the scene has loaded. That closes all windows and reloads the
// guild, so requests must wait for it. If the player must first agree to reconnect, the town is shown without waiting,
// since nothing can be touched until then.
bool CFrameTown::AfterLoad() {
    const auto login = server().MemLoginState;
    if (login == eLoginState::Login_Ready || login == eLoginState::Login_ing) return false;
    if (login == eLoginState::None || !guild().exists()) navi().MemReturnTwon = eReturnTown::None;
    if (!std::exchange(MemAsked, true) && guild().exists()) {
        // After a battle, the guild's buildings may not have been received yet.
        if (!guild().levelOf(eBuildingType::Castle)) SendGetGuildInfo();
        // A new member hasn't received the guild's chat yet.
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

// A player who is no longer in a guild is sent on to the lobby.
void CFrameTown::FadeInEnd() {
    MemObjCamera.SelectCameraZoom();
    if (!guild().exists() && goToLobby()) return;
    Update();  // the regular call comes two frames later
    closeLoadingScreen();
}

// Without a connection, the player has to leave the town.
bool CFrameTown::resumed(bool connected) {
    if (!connected) goToLobby();
    return true;
}

void CFrameTown::Update() {
    MemObjCamera.Update();
    if (!guild().exists()) return;  // a notice leads to the lobby; the town behind it isn't updated
    BuildingObjClass.ObjectDataSet();
    MemMainTopMenu.StatusUpdate();
    MemMainTopMenu.Update();
    MemChatObj.Update();
    watchGuildBattle();
}

void CFrameTown::LanguageSetting() {
    if (auto* signs = World::root().child("UI Root/Camera_10")) refreshTexts(*signs);
}

void CFrameTown::Release() { chat().CloseDisplay(); }

// When a guild battle has ended, closes its windows and tells the player, once.
void CFrameTown::watchGuildBattle() {
    if (!guildBattle().hasJustEnded()) return;
    if (!windows().isOpen("CNGUIGuildBattleReadyUI") && !windows().isOpen("CNGUIGuildBattleEnterUI")) return;
    windows().ALLCloseWindow();
    notice(1446, 2624, 1448);  // today's guild battle is over
}
