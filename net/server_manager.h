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
    None,         // no link: it broke off, or did not come about
    Connect,      // logged in, and the player's data is there
    Login_Ready,  // connecting
    Login_ing,    // the login, or a reconnect, is under way
    Login_End,    // logged in; the data follows
    Unwanted      // nobody wants a link: not yet, or no more
};
enum class eUserType { NONE, Qarvo, Guest, FaceBook, Google, MAX };  // how an account logs in
}

// All talk with the game server. What a feature asks for, and what the answers do, stands in its own folder.
class ServerManager : public CSingleton<ServerManager> {
public:
    using Keys = std::vector<std::int64_t>;  // of soldiers or items

    // The web addresses: of the test system and of the live one.
    int SelectWebServer = 0;
    std::string MemWebServer[2] = {"http://127.0.0.1:8080/in/", "http://127.0.0.1:8080/jp/"};
    std::string MemBazzoAdress[2], MemBazzoHome[2];  // the outside item market
    static std::string fresh();                      // makes an address new, so that no cache answers for it
    std::string SERVER_IP_LIST() const;
    std::string SERVER_WEB() const;       // the lobby's banner
    std::string SERVER_WEB_LINK() const;  // what a tap on it opens
    std::string SERVER_WEB_TERMS1() const;
    std::string SERVER_WEB_TERMS2() const;
    std::string BAZZO_ADRESS() const { return MemBazzoAdress[SelectWebServer]; }
    std::string BAZZO_HOME() const { return MemBazzoHome[SelectWebServer]; }
    std::string GetBazzoAccountID() const;  // as the market writes it
    bool WEB_SENDING = false;               // a call to the market is under way

    // The chosen entry of the server list
    std::string MemSerList;  // the whole list, as it came
    std::string MemSerName, MemSerIP, MemCDN;
    int MemSerPort = 0;  // 0: none is chosen
    bool MemPlug = false, MemClause = false;
    bool MemGoogleLogin = false, MemFaceBookLogin = false, MemGuestLogin = false;
    int m_bazzoCheckFlag = 1;  // the title asks the item market after the login
    int m_bazzoHasAccount = 0;

    // The account. Its id is all that a login needs: it never goes into a log as it is.
    std::string MemID;
    std::string MemLoginAccount;      // whom the last login asked for: an id, an address, or nobody
    std::string MemCountry, MemUUID;  // as the device tells them
    int MemLoginAccessType = 0, MemSaveLoginAccessType = 0;  // of the account; of the link asked for (eUserType)
    void SetAccountData(std::string id) { MemID = std::move(id); }
    const std::string& GetAccountID() const { return MemID; }

    // The link
    Ref<CServerConverter> MemServer;
    Common::eLoginState MemLoginState = Common::eLoginState::Unwanted;
    double hearsFrom = 0;             // real time from which on the player hears that it is gone
    bool m_PauseReconnect = false;    // an effect plays that no popup may interrupt
    void holdScreen(bool on);         // an effect plays that neither a popup nor the back key may interrupt
    bool m_TryQarvoLogin = false;     // the platform signs the player in: no answer is expected in time
    bool MemDunEnterSendable = true;  // no request to enter a battle is under way

    void SerchServerObj();  // finds the link on the object "ServerManager"
    void ConnectServer();
    void SocketDisconnect();
    void BreakLink();  // it is of no use any more: as if the server had closed it
    bool linked() const;
    bool connected() const;  // linked, logged in, and the player's data is there

    void Login(const std::string& account, int type, int accessType);
    void SendAccountLoginReq(const std::string& account, int type, int accessType);
    void LoginFailed();  // the player has read why, and may try again
    void watchLink();    // once a frame: offers to bring it back, and logs in again

    // What popups about the link lead to
    void DisconnectBye();
    void PlaystoreURL();
    void GoLobby();
    void Logout();
    void AllCloseDelegate();

    // Tells the player why the server refused. `code` is an ERR_CODE.
    void ErrorPopup(int code);

    // Sends a record. Ask also covers the screen until the answer is there.
    template <class Record>
    void Send(const Record& record) {
        send(packetOf<Record>, encode(record));
    }
    template <class Record>
    bool Ask(const Record& record) {  // false: there is no link at all
        if (!showWait(packetOf<Record>)) return false;
        Send(record);
        return true;
    }
    void send(PACKET packet, const std::string& body);

    // Applies a message of the server: head and body.
    void RecivePacket(std::string_view packet);
    bool awaited = false;  // the player was kept waiting for the last one

    // Requests that wait for their answer: whole packets, the oldest first. One watch looks after each kind.
    struct Pending {
        std::deque<std::string> packets;
        Running watch;
    };
    std::map<PACKET, Pending> MemDisconnectCheck;
    void SendFailToGetAckReq();  // sends again what a battle still waits for
    bool battleAwaits() const;   // a paid entry is unanswered, and will lead into its battle
    // Answers to what was asked over the old link won't come. A reconnect keeps what can be sent again.
    void NewLink(bool newLogin);
    int MemUserDataType = 1;  // of the player's data that was asked for last
    std::shared_ptr<ServerNet::Protocol::Tcp::C2G_USER_DATA_ACK> MemUserDataAck;  // its parts that have come so far

    // What the shell itself asks for
    void SendPing();
    void SendAskServerTime();
    void HomeBtPushReq(const std::string& text);
    void SendClientReporting(const std::string& text);
    void SendEventReq();
    void SendUserDataReq();
    void SendDungeonUserDataReq(int type);  // again, from where the player is: 2 battle, 3 arena, 4 siege
    void SendTutorial(std::int64_t state);  // a bit for each lesson that is over
    std::int64_t MemTutorialSent = 0;       // these, since the login

private:
    bool showWait(PACKET request);  // false: there is no link at all
    void ServerReqTimeCheckOut(PACKET request, const std::string& packet);
    void watch(PACKET request);
    bool answered(PACKET answer);  // true: the player was kept waiting for it
    bool unanswered(PACKET request);
    void drop(PACKET request);
    void settleResults(PACKET entry);
    void armLastChance();
    bool mayOfferReconnect() const;

    // Offers to connect again, or to quit
    void ReConnectSocket();
    void ReconnectOkButtonDelegate();
    void ReconnectCancelButtonDelegate();

    std::set<PACKET> waits;  // requests that cover the screen until their answer is there
    Running lastChance;

    // The routines run on the link's object. They live longer than a manager may.
    static Routine CheckAckTimeout(PACKET packet);
    static Routine LastChanceToReconnect();
};
inline ServerManager& server() { return ServerManager::GetInst(); }
extern template class CSingleton<ServerManager>;
