#pragma once
#include "engine/object.h"
#include "net/socket_client.h"
#include "protocol/frame.h"

// The connection to the game server. It is a component of the object "ServerManager", which exists through all scenes,
// and the routines that watch the connection run there too.
class CServerConverter : public Component {
public:
    SocketClient Client{std::string(endMarker)};

    void SocketConnect();  // to the chosen server
    void SocketDisconnect();

private:
    void update() override;
    void Client_OnConnect();
    void Client_OnClose();
    void closed();
    Routine giveUp();
    Running connecting;            // gives up if the server doesn't respond
    double connectStartedAt = -1;  // when connecting began, in real time
    std::unique_ptr<Component> clone() const override { return std::make_unique<CServerConverter>(); }
};

// The frame of the title scene, which connects and logs in. These functions tell it the result.
class ILoginFrame {
public:
    virtual ~ILoginFrame() = default;
    virtual void Connected() = 0;  // the player may log in
    virtual void LinkLost() = 0;   // connecting failed, or the connection broke
    virtual void Reconnect() = 0;  // closes the connection and connects to the chosen server
    // The server has refused the login or the player's data. A popup says why, and the player may try again.
    virtual void LoginFailed() = 0;
    // The player is back from the item market's login page. `checkAgain`: check once more whether they have an account
    // there; false: go on without one.
    virtual void MarketPageClosed(bool checkAgain) = 0;
    virtual void LoggedIn() = 0;  // the account has a player: save it, and load the data

    static ILoginFrame* current();  // null in all other scenes
};
