#pragma once
#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/object.h"
#include "engine/singleton.h"
#include "protocol/codec.h"
#include "protocol/errors.h"
#include "protocol/packet.h"

class CServerConverter;
namespace ServerNet::Protocol::Tcp {
struct SBurningCrusadeChar;
}

namespace Common {
enum class eLoginState {
    None,         // no connection: it broke, or connecting failed
    Connect,      // logged in, and the player's data is loaded
    Login_Ready,  // connecting, or connected and not logging in yet
    Login_ing,    // logging in, or reconnecting
    Login_End,    // logged in; the player's data follows
    Unwanted      // no connection is wanted: before the first one, or after a logout
};
enum class eUserType { NONE, Qarvo, Guest, FaceBook, Google, MAX };  // how an account logs in
}

// The game's communication with the server. Each feature has its own requests and response handlers in its folder.
class ServerManager : public CSingleton<ServerManager> {
public:
    using Keys = std::vector<std::int64_t>;  // of soldiers or items

    // Web addresses: first that of the test system, then that of the live one.
    int SelectWebServer = 0;
    std::string MemWebServer[2] = {"http://127.0.0.1:8080/in/", "http://127.0.0.1:8080/jp/"};
    std::string MemBazzoAdress[2], MemBazzoHome[2];  // the outside item market
    static std::string fresh();  // a query that makes an address unique, so that no cache responds: "?t=638..."
    std::string SERVER_IP_LIST() const;
    std::string SERVER_WEB() const;       // picture of the lobby's banner
    std::string SERVER_WEB_LINK() const;  // file with the link that a tap on the banner opens
    std::string BAZZO_ADRESS() const { return MemBazzoAdress[SelectWebServer]; }
    std::string BAZZO_HOME() const { return MemBazzoHome[SelectWebServer]; }
    std::string GetBazzoAccountID() const;  // as the publisher's web service expects it
    bool WEB_SENDING = false;               // a call to the market is under way

    // The chosen entry of the server list
    std::string MemSerList;  // the whole list, as received
    std::string MemSerName, MemSerIP, MemCDN;
    int MemSerPort = 0;      // 0: none is chosen
    bool MemPlug = false;    // never read
    bool MemClause = false;  // the player has to accept the terms
    bool MemGoogleLogin = false, MemFaceBookLogin = false, MemGuestLogin = false;
    int m_bazzoCheckFlag = 1;   // 1: the item market is available
    int m_bazzoHasAccount = 0;  // 1: the player has an account there

    // The account. Its id is enough to log in, so it must never be logged.
    std::string MemID;
    std::string MemLoginAccount;      // account of the last login: an id, an email address, or empty for a new guest
    std::string MemCountry, MemUUID;  // reported by the device
    // How the account logs in, and how it will log in after the requested link to another account (both eUserType).
    int MemLoginAccessType = 0, MemSaveLoginAccessType = 0;
    void SetAccountData(std::string id) { MemID = std::move(id); }
    const std::string& GetAccountID() const { return MemID; }

    // The connection
    Ref<CServerConverter> MemServer;
    Common::eLoginState MemLoginState = Common::eLoginState::Unwanted;
    double offerReconnectAt = 0;      // real time from which a lost connection may be reported
    bool m_PauseReconnect = false;    // an effect is playing: a lost connection is reported after it
    void holdScreen(bool on);         // on: neither the offer to reconnect nor the back key can interrupt an effect
    bool m_TryQarvoLogin = false;     // the platform is signing the player in: a response may take long
    bool MemDunEnterSendable = true;  // no request to enter a battle is under way

    void SerchServerObj();  // finds the connection on the object "ServerManager"
    void ConnectServer();
    void SocketDisconnect();
    void BreakLink();  // closes the connection as if the server had done so
    bool isConnected() const;
    bool isLoggedIn() const;  // connected, logged in, and the player's data has arrived

    // `type` says what `account` is: 1 an id, 2 an email address; 0: it is ignored, and the server creates a guest.
    // `accessType` is an eUserType; for an id, it is 0.
    void Login(const std::string& account, int type, int accessType);
    void SendAccountLoginReq(const std::string& account, int type, int accessType);
    void LoginFailed();  // lets the player try again; a popup already says why the login has failed
    void watchLink();    // called every frame: offers to reconnect, and logs in again

    // Called by the buttons of popups about the connection
    void DisconnectBye();     // quits the game
    void PlaystoreURL();      // opens the store's page and quits the game
    void GoLobby();           // closes the popup and returns to the lobby
    void Logout();            // returns to the title
    void AllCloseDelegate();  // closes all windows and popups

    // Shows the player why the server has refused a request. `code` is an ERR_CODE.
    void ErrorPopup(int code);

    // Send a request. Ask() also covers the screen until the response arrives.
    template <class Record>
    void Send(const Record& record) {
        send(packetOf<Record>, encode(record));
    }
    template <class Record>
    bool Ask(const Record& record) {  // false: MemServer is null; true even while disconnected
        if (!showWait(packetOf<Record>)) return false;
        Send(record);
        return true;
    }
    void send(PACKET packet, const std::string& body);

    // Applies a message from the server, which consists of its head and body.
    void RecivePacket(std::string_view packet);
    bool awaited = false;  // whether the last message was a response for which the screen was covered

    // Requests that wait for a response, by kind: whole packets, the oldest first, with one timeout for each kind.
    struct Pending {
        std::deque<std::string> packets;
        Running timeout;
    };
    std::map<PACKET, Pending> MemDisconnectCheck;
    void SendFailToGetAckReq();         // sends the requests again that a battle still waits for
    bool isBattleEntryPending() const;  // a battle was paid for, and begins with the response
    // Called for each new connection: responses to earlier requests won't come any more. A reconnect keeps the requests
    // that can be sent again.
    void NewLink(bool newLogin);
    int MemUserDataType = 1;  // type of the last SendDungeonUserDataReq
    std::shared_ptr<ServerNet::Protocol::Tcp::C2G_USER_DATA_ACK> MemUserDataAck;  // the parts received so far

    // Requests that don't belong to a feature
    void SendPing();
    void HomeBtPushReq(const std::string& text);
    void SendEventReq();
    void SendUserDataReq();
    // Loads the player's data. `type` tells from where: 2 a battle, 3 the arena, 4 a siege, 1 anywhere else.
    void SendDungeonUserDataReq(int type);
    void SendTutorial(std::int64_t state);  // a bit for each finished lesson
    std::int64_t MemTutorialSent = 0;       // the bits sent since the login

    // Not called by the game:
    std::string SERVER_WEB_TERMS1() const;  // pages with the terms and the privacy policy
    std::string SERVER_WEB_TERMS2() const;
    void SendAskServerTime();  // the response sets the clock
    void SendClientReporting(const std::string& text);

private:
    bool showWait(PACKET request);  // false: MemServer is null
    void ServerReqTimeCheckOut(PACKET request, const std::string& packet);
    void restartTimeout(PACKET request);
    bool settleRequest(PACKET answer);  // true: the screen was covered until this response
    bool handleTimeout(PACKET request);
    void forgetRequest(PACKET request);
    void settleResults(PACKET entry);
    void armLastChance();
    bool mayOfferReconnect() const;

    // The popup that offers to reconnect or to quit
    void ReConnectSocket();
    void ReconnectOkButtonDelegate();
    void ReconnectCancelButtonDelegate();

    std::set<PACKET> blockingRequests;  // requests that cover the screen until their response arrives
    Running lastChance;                 // LastChanceToReconnect

    // These run on the object of the connection, and can outlive this manager, which DestroyInst replaces.
    static Routine CheckAckTimeout(PACKET packet);
    // Runs while a battle's result is to be delivered. After 6 minutes without any message from the server, it shows a
    // popup that quits the game.
    static Routine LastChanceToReconnect();
};
inline ServerManager& server() { return ServerManager::GetInst(); }
extern template class CSingleton<ServerManager>;
