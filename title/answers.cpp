// Handles the server's responses about accounts: login, nickname, linking and inquiries.
#include "app/frame_manager.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "features/siege/match_data.h"
#include "net/answer.h"
#include "net/notice.h"
#include "net/server_converter.h"
#include "player/player_manager.h"
#include "title/account_file.h"
#include "tutorial/window_lessons.h"
#include "ui/exit_manager.h"
#include "ui/window_manager.h"

using Common::eSceneID;

namespace {
// Loads the player's data again after a reconnect. The numbers tell the server where the player is. While the opponent
// that was found for a siege is kept, the player counts as being in a siege.
void requestPlayerData() {
    switch (frames().GetNowSceneID()) {
        case eSceneID::Frame_Battle: return server().SendDungeonUserDataReq(2);
        case eSceneID::Frame_Arena: return server().SendDungeonUserDataReq(3);
        case eSceneID::Frame_Warfare: return server().SendDungeonUserDataReq(4);
        default: break;
    }
    if (runningLesson.MemBattleTutorialEnd) return;
    if (CMatchData::GetInst().SerchUserDataChack()) return server().SendDungeonUserDataReq(4);
    server().SendUserDataReq();
}

const Answer<C2G_ACCOUNT_LOGIN_ACK> login{
    [](const auto& ack) {
        if (ack.Account && !ack.Account->empty()) server().SetAccountData(*ack.Account);
        server().MemLoginAccessType = ack.AccessType;
        CPlayerManager::GetInst().ReturnNewStateReset();
        auto* title = ILoginFrame::current();
        if (!title) return requestPlayerData();

        server().m_TryQarvoLogin = false;
        server().MemLoginState = Common::eLoginState::Login_End;
        if (ack.UserExist != 0) return title->LoggedIn();
        windows().ClouseWindow("CNGUILogin");
        windows().OpenWindow("CNGUICreateNick");
        Prefs::set("accCreateCnt", Prefs::get("accCreateCnt", 0) + 1);
    },
    [](const auto& refused) {
        if (refused.Result == ERR_FAILLOGIN_CHECKSERVER)
            return fatalNotice(1460, 1887, 836, [] { server().DisconnectBye(); });
        server().ErrorPopup(refused.Result);
        const bool typedByPlayer = server().GetAccountID() != server().MemLoginAccount;
        if (refused.Result == ERR_ACCOUNT_EMPTY && !typedByPlayer)
            Log::error("loginAck.Result = {}: the server doesn't know the account that is stored on this device",
                       refused.Result);
        if (ILoginFrame::current()) {  // returns to the stored account, unless the server doesn't know that one
            server().SetAccountData("");
            AccountFile::load();
            if (refused.Result == ERR_ACCOUNT_EMPTY && server().GetAccountID() == server().MemLoginAccount)
                server().SetAccountData("");
        }
        server().LoginFailed();
    },
    [] { server().BreakLink(); }};

// The server ends the session: the account has logged in on another device, or the server shuts down.
const Answer<C2G_ACCOUNT_KICKOUT_ACK> kickOut{[](const auto& ack) {
    const bool shutsDown = ack.Check == 2;
    fatalNotice(shutsDown ? 1460 : 1013, shutsDown ? 1461 : 1014, 1015, [] { server().DisconnectBye(); });
    CExitManager::GetInst().SetCloseFlag(true);
    Clock::speed(0);
    server().MemLoginState = Common::eLoginState::Unwanted;
}};

const Answer<C2G_SERVER_VERSION_ACK> version{
    [](const auto&) {},
    [](const auto& refused) {
        if (refused.Result == ERR_CLIENTVERSION_ISHIGHER || refused.Result == ERR_CLIENTVERSION_ISLOWER)
            fatalNotice(1444, 1445, 1448, [] { server().PlaystoreURL(); });
    }};

void accountLinked(const C2G_ACCOUNT_INTERLOCK_ACK& ack) {
    server().m_TryQarvoLogin = false;
    if (ack.Result != 0) return server().ErrorPopup(ack.Result);
    server().MemLoginAccessType = server().MemSaveLoginAccessType;
    windows().CloseWindow();  // the newest one: usually the settings
    notice(1341, 1342);
    windows().LanguageChange();  // updates the settings window if it is still open
}
const Answer<C2G_ACCOUNT_INTERLOCK_ACK> linked{accountLinked, accountLinked};

const Answer<C2G_ACCOUNT_EMAIL_INSERT_ACK> emailInsert{[](const auto&) { player().FaceBookEmail = true; }};
const Answer<C2G_ACCOUNT_EMAIL_INFO_ACK> emailInfo{[](const auto& ack) { player().FaceBookEmail = ack.FaceBook == 1; }};

// The account has been deleted. The next login creates a new one.
const Answer<C2G_ACCOUNT_LEAVE_ACK> accountDeleted{[](const auto&) {
    server().Logout();
    Prefs::set("SelectServer", -1);
    server().MemSerIP.clear();
    server().MemSerPort = 0;
    server().SetAccountData("");
    AccountFile::save();
}};

const Answer<C2G_USER_CREATE_ACK> created{[](const auto&) {
                                              windows().ClouseWindow("CNGUICreateNick");
                                              if (auto* title = ILoginFrame::current()) title->LoggedIn();
                                          },
                                          {},
                                          [] { server().BreakLink(); }};

const Answer<C2G_USER_ZENDESK_ACK> inquiry{[](const auto&) { notice(854, 4996, 1386); }};  // thanks the player
}
