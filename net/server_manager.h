#pragma once
#include <string>

#include "engine/log.h"
#include "engine/singleton.h"

namespace Common {
enum class eLoginState { None, Connect, Login_Ready, Login_ing, Login_End };
}

// The link to the game server, and the requests that go over it.
class ServerManager : public CSingleton<ServerManager> {
public:
    bool MemDropServer = false;     // the connection broke off
    bool m_ReserveTownOut = false;  // the town leaves for the lobby
    bool m_LogOutPopup = false;
    bool m_TryQarvoLogin = false, m_TryQarvoLogout = false;
    Common::eLoginState MemLoginState = Common::eLoginState::None;
    std::string MemSerTime = "+9";  // the server's time zone

    std::string MemID;  // of the account
    const std::string& GetAccountID() const { return MemID; }
    void SetAccountData(std::string id) { MemID = std::move(id); }
    int MemLoginAccessType = 0;

    bool connected() const { return false; }  // and logged in
    void SerchServerObj() { notBuiltYet("the link to the server"); }
    void SocketDisconnect() {}
    void ReConnectSocket() { notBuiltYet("reconnecting"); }
    void Logout() { m_LogOutPopup = false; }
    void HomeBtPushReq(const std::string&) { notBuiltYet("the report of the home key"); }
    void SendWarfareRewardReq(int /*victory*/, float /*perHp*/, int /*dieChar*/, int /*runAway*/, int /*star*/) {
        notBuiltYet("the end of a siege");
    }
    void SendArenaBattleEnd(std::int64_t /*defPK*/, int /*reward*/, int /*runAway*/, int /*star*/) {
        notBuiltYet("the end of an arena battle");
    }
};
